/** Records carry people, files and lists as JSON text. */

/** The value that a text denotes; what isn't text comes back as it is, and nothing for the empty text. Broken text throws. */
export function changeJson<T>(value: unknown): T | undefined {
  if (typeof value === 'string') return value ? JSON.parse(value) : undefined
  return (value ?? undefined) as T | undefined
}

/** The list that a field holds, as text or as it is. What is no list counts as empty, so that one bad record spoils no page. */
export function parseList<T>(value: unknown): T[] {
  try {
    const list = changeJson(value)
    return Array.isArray(list) ? list.filter(entry => entry !== null) : []
  } catch {
    return []
  }
}

/** The record that a field holds, as text or as it is; nothing where it holds none. */
export function parseRecord<T extends object = Record<string, unknown>>(value: unknown): T | undefined {
  try {
    const one = changeJson(value)
    return one instanceof Object && !Array.isArray(one) ? (one as T) : undefined
  } catch {
    return
  }
}
