/** The address as calls need it: with "http://" unless it names another way, and without a closing "/". */
export function serverAddress(typed: string): string | undefined {
  const text = typed.trim()
  try {
    const { protocol, origin, pathname } = new URL(/^[a-z]+:\/\//i.test(text) ? text : `http://${text}`)
    return /^https?:$/.test(protocol) ? origin + pathname.replace(/\/+$/, '') : undefined
  } catch {
    return undefined
  }
}
