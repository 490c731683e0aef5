/**
 * Converts markup from records into safe elements: without scripts, forms, frames and images from other servers, which could track the
 * reader. Of the styles, only alignment and emphasis remain.
 */
import createPurifier from 'dompurify'
import { isPlainNote, withoutStrayBrackets } from '@/entities/markup'
import { baseUrl } from '@/store/keys'

const tags = `a b blockquote br caption center code del dd div dl dt em figcaption figure h1 h2 h3 h4 h5 h6 hr i img ins li mark
  ol p pre s small span strong sub sup table tbody td tfoot th thead tr u ul`
const attributes = 'align alt colspan href rowspan src start style title'
const styles = ['text-align', 'font-weight', 'font-style', 'text-decoration']

const words = (text: string) => text.split(/\s+/)
const options = { ALLOWED_TAGS: words(tags), ALLOWED_ATTR: words(attributes), ALLOW_DATA_ATTR: false, ALLOW_ARIA_ATTR: false }

/** Resolves URLs, which may be relative to the server. */
function atServer(address: string): URL | undefined {
  try {
    return new URL(address, baseUrl.value || location.origin)
  } catch {
    return undefined
  }
}

function keepStress({ style }: HTMLElement): void {
  style.cssText = styles.map(name => `${name}:${style.getPropertyValue(name)}`).join(';')
}

const purifier = createPurifier(window)
purifier.addHook('afterSanitizeAttributes', node => {
  const element = node as HTMLElement
  if (element.hasAttribute('style')) keepStress(element)
  if (element instanceof HTMLTableRowElement && element.cells.length > 4) element.className = 'many'
  const source = element.getAttribute('src')
  if (source !== null && !source.startsWith('data:')) {
    const address = atServer(source)
    if (address && address.origin === atServer('')?.origin) element.setAttribute('src', address.href)
    else element.removeAttribute('src')
  }
  const link = element.getAttribute('href')
  if (link !== null) {
    element.setAttribute('href', atServer(link)?.href ?? '')
    element.setAttribute('target', '_blank')
    element.setAttribute('rel', 'noopener noreferrer')
  }
})

const withLineBreaks = (markup: string) => (isPlainNote(markup) ? markup.replaceAll('\n', '<br>') : markup)

/** Keeps each number on one line with its unit, as in "180 mm". */
function joinUnits(content: Node): Node {
  const texts = document.createNodeIterator(content, NodeFilter.SHOW_TEXT)
  for (let node = texts.nextNode(); node; node = texts.nextNode())
    node.nodeValue = node.nodeValue?.replaceAll(/(\d) (?=[^\s\d])/g, '$1\u00A0') ?? ''
  return content
}

export function clean(html: string): Node | string {
  const content = purifier.sanitize(withLineBreaks(withoutStrayBrackets(html)), { ...options, RETURN_DOM_FRAGMENT: true })
  return content ? joinUnits(content) : ''
}
