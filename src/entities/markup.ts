/** Rich text is stored as markup. Users type plain text into it, which is escaped: "<C30" stays what it is. */

/** Matches a "<" that doesn't start a tag. Older texts were stored without escaping, and a browser would drop everything after it. */
const strayBracket = /<(?!\/?[a-z][\w:-]*(?:[\s/](?:[^<>"']|"[^"]*"|'[^']*')*)?>|!--|!doctype)/gi
export const withoutStrayBrackets = (markup: string): string => markup.replaceAll(strayBracket, '&lt;')

/** Whether the text contains no element. Then its line breaks count; in markup, they only separate the lines of its source. */
export const isPlainNote = (markup: string): boolean => !/<\w/.test(markup)

const entities: Record<string, string> = { '&': '&amp;', '<': '&lt;', '>': '&gt;', '\n': '<br>' }
export const toMarkup = (text: string): string => text.replaceAll(/[&<>\n]/g, character => entities[character] ?? character)

/** The local server has no `DOMParser`. */
const withoutTags = (markup: string): string =>
  Object.entries({ ...entities, ' ': '&nbsp;' })
    .toReversed()
    .reduce(
      (text, [character, entity]) => text.replaceAll(entity, character),
      markup.replaceAll(/<(script|style)\b.*?<\/\1>|<[^>]*>/gis, '')
    )

/** Removes the line breaks that a browser doesn't show. */
const joinSourceLines = (markup: string): string =>
  isPlainNote(markup) ? markup : markup.replaceAll(/(>?)\s*\n\s*(?=(<?))/g, (_, end: string, start: string) => end || (start ? '' : ' '))

/** Converts markup to text with line breaks, for editing. Safe for any markup: `DOMParser` runs no scripts and loads no images. */
export function toText(markup: string): string {
  const broken = joinSourceLines(withoutStrayBrackets(markup)).replaceAll(/<br\b[^>]*>|(?=<\/(?:p|div|li|tr|h\d)>)/gi, '\n')
  if (!globalThis.DOMParser) return withoutTags(broken).trimEnd()
  const { body } = new DOMParser().parseFromString(broken, 'text/html')
  for (const code of body.querySelectorAll('script, style')) code.remove()
  return body.textContent.trimEnd()
}

/** Returns the text in one line. */
export const toLine = (markup: string): string =>
  toText(markup.replaceAll(/(?=<\/t[dh]>)/gi, ' '))
    .replaceAll(/\s+/g, ' ')
    .trim()
