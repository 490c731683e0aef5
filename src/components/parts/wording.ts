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

/** Returns where a short name breaks. Most Chinese words have two characters, so six are split into four and two. */
export const middleOf = ({ length }: string): number => (length % 2 ? (length + 1) / 2 : 2 * Math.ceil(length / 4))

const segmenter = 'Segmenter' in Intl ? new Intl.Segmenter('zh', { granularity: 'word' }) : undefined
/** The segmenter doesn't know words such as 通知单: their last character belongs to the word before it. */
const joinLast = (words: string[]): string[] => (words.at(-1)?.length === 1 ? [...words.slice(0, -2), words.slice(-2).join('')] : words)
/** A part in brackets, such as "(元/吨)", counts as a word. The oldest web views know no words, and get two halves. */
const wordsOf = (text: string): string[] =>
  segmenter
    ? joinLast(
        text
          .split(/([（(][^（()）]*[）)])/)
          .flatMap((part, i) => (i % 2 ? part : Array.from(segmenter.segment(part), ({ segment }) => segment)))
          .filter(Boolean)
      )
    : [text.slice(0, middleOf(text)), text.slice(middleOf(text))]

/** Cached, because lists show the same labels on each card, and finding words takes time. */
const wordsByLabel = new Map<string, string[]>()
/** A label, or the name of a menu entry. If it needs two lines, it breaks between its words: "安全质量 / 问题". */
export const Caption: FunctionalComponent<{ text?: string }> = ({ text = '' }) => {
  const words = wordsByLabel.get(text) ?? (text.length > 3 ? wordsOf(text) : [text])
  wordsByLabel.set(text, words)
  return words.flatMap((word, i) => (i ? [h('wbr'), word] : word))
}
