/**
 * Returns the base URL for requests, without a trailing "/". Adds "http://" if there is no protocol. Returns `undefined` for an invalid
 * URL.
 */
export function serverAddress(typed: string): string | undefined {
  const text = typed.trim()
  try {
    const { protocol, origin, pathname } = new URL(/^[a-z]+:\/\//i.test(text) ? text : `http://${text}`)
    return /^https?:$/.test(protocol) ? origin + pathname.replace(/\/+$/, '') : undefined
  } catch {
    return undefined
  }
}
