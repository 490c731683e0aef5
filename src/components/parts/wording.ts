import { type FunctionalComponent, h } from 'vue'

/** A name whose short parts in brackets stay on one line: "（第 48 号）". Such a part often tells it apart from other names. */
export const Wording: FunctionalComponent<{ text: string }> = ({ text }) => {
  const parts = text.split(/(（[^（）]{1,8}）)/)
  if (parts.length === 1) return text
  return h(
    'span',
    parts.map((part, i) => (i % 2 ? h('span', { class: 'whole-word' }, part) : part))
  )
}
