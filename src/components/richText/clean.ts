/**
 * Turns markup from records into elements that can do nothing: no code, no forms or frames, no look of their own beyond
 * alignment and stress, and no pictures from elsewhere, which would tell strangers who reads the record.
 */
import createPurifier from 'dompurify'
import { withoutStrayBrackets } from '@/entities/markup'
import { baseUrl } from '@/store/keys'

const tags = `a b blockquote br caption center code del dd div dl dt em figcaption figure h1 h2 h3 h4 h5 h6 hr i img ins li mark
  ol p pre s small span strong sub sup table tbody td tfoot th thead tr u ul`
const attributes = 'align alt colspan href rowspan src start style title'
const styles = ['text-align', 'font-weight', 'font-style', 'text-decoration']

const words = (text: string) => text.split(/\s+/)
const options = { ALLOWED_TAGS: words(tags), ALLOWED_ATTR: words(attributes), ALLOW_DATA_ATTR: false, ALLOW_ARIA_ATTR: false }

/** Addresses in records are relative to their server. */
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

export const clean = (html: string): Node | string =>
  purifier.sanitize(withoutStrayBrackets(html), { ...options, RETURN_DOM_FRAGMENT: true }) ?? ''
