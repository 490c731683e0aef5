/** Parses the fields of records that contain lists, other records and times as strings. */
import { changeJson } from '@/entities/json'

/** Returns the value of a JSON text, and an empty list for an empty text. Throws if the text is invalid. */
export const fromJson = (value: unknown): unknown => (value ? changeJson(value) : [])

/** Parses a JSON string. Returns an empty list if it is empty or invalid. */
function read(value: unknown): unknown {
  try {
    return fromJson(value) ?? []
  } catch {
    return []
  }
}

/**
 * Returns a copy of a record with some fields parsed as JSON and others as times. Missing times stay missing; a missing JSON field becomes
 * an empty list.
 */
function oneJson<T extends object>(record: T, lists: readonly string[], times: readonly string[] = []): T {
  const values = Object.entries(record).map(([name, value]) => [name, times.includes(name) && value ? new Date(value) : value])
  const parsed = lists.map(name => [name, read(Reflect.get(record, name))])
  return Object.fromEntries([...values, ...parsed])
}

/** Reads the fields of records that contain JSON text. */
export const OnJson = {
  /** Returns the value of a JSON text, and an empty list if it is empty or invalid. */
  fromJson: read,
  /** Returns a copy of a record, with the named fields parsed as JSON text and as times. */
  oneJson,
  /** Does the same as `oneJson` for several records. */
  eachJson: <T extends object>(records: readonly T[], lists: readonly string[], times?: readonly string[]): T[] =>
    records.map(record => oneJson(record, lists, times))
}
