/** Parses the JSON text in which records contain people, files and lists. */

/**
 * Parses a JSON string. Returns other values unchanged, and `undefined` for an empty string or `null`. Throws a `SyntaxError` for invalid
 * JSON.
 */
export function changeJson<T>(value: unknown): T | undefined {
  if (typeof value === 'string') return value ? JSON.parse(value) : undefined
  return (value ?? undefined) as T | undefined
}

/**
 * Returns the list in a field, which may be JSON text. Anything else counts as an empty list, so that an invalid record doesn't break a
 * page.
 */
export function parseList<T>(value: unknown): T[] {
  try {
    const list = changeJson(value)
    return Array.isArray(list) ? list.filter(entry => entry !== null) : []
  } catch {
    return []
  }
}

/** Returns the object in a field, which may be JSON text. Returns `undefined` for anything else. */
export function parseRecord<T extends object = Record<string, unknown>>(value: unknown): T | undefined {
  try {
    const one = changeJson(value)
    return one instanceof Object && !Array.isArray(one) ? (one as T) : undefined
  } catch {
    return
  }
}
