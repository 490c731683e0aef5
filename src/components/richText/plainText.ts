/** The text of some markup. The document in which it is parsed runs and loads nothing. */
export function plainText(html: string): string {
  const spaced = html.replaceAll(/<(br|\/(p|div|li|td|th|h\d))\b/gi, ' $&')
  return new DOMParser().parseFromString(spaced, 'text/html').body.textContent.replaceAll(/\s+/g, ' ').trim()
}
