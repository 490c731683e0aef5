/**
 * Returns the base URL for requests, without a trailing "/". Adds "http://" if there is no protocol, and corrects what keyboards and
 * copying add: full-width characters, spaces, a second protocol. Returns `undefined` for an invalid URL, such as a port alone.
 */
export function serverAddress(typed: string): string | undefined {
  const text = typed.normalize('NFKC').replaceAll(/\s/g, '')
  const [, protocol = 'http', rest = ''] = /^(?:(https?)(?::\/*|\/+))*(.*)$/i.exec(text) ?? []
  if (/^\d*$|:\/\//.test(rest)) return undefined
  try {
    const { origin, pathname } = new URL(`${protocol}://${rest}`)
    return origin + pathname.replace(/\/+$/, '')
  } catch {
    return undefined
  }
}
