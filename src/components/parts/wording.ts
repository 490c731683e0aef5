import { type FunctionalComponent, h } from 'vue'

/** What belongs together: a short part in brackets, which often tells a name apart from others, a date, and a number with its unit. */
const units = /(（[^（）]{1,8}）|\d{4}-\d\d-\d\d|\d [^\s\d])/

/** A name or text whose parts such as "（第 48 号）", "2027-01-03" and "180 mm" stay on one line. */
export const Wording: FunctionalComponent<{ text?: string | null }> = ({ text }) => {
  const parts = text?.split(units) ?? []
  if (parts.length < 2) return text
  return h(
    'span',
    parts.map((part, i) => (i % 2 ? h('span', { class: 'whole-word' }, part) : part))
  )
}
