/**
 * How a field of a record is read, written and shown. The server keeps people, files and lists as JSON text;
 * pages and forms work with the values themselves. What was read can be read again: a form gives back what it was given.
 */
export type RawRecord = Record<string, unknown>

export interface Codec<T> {
  /** For the messages to developers. */
  name?: string
  /** From what the server holds; nothing and broken text give an empty value. `record` is all that the field stands in. */
  read(raw: unknown, record?: RawRecord): T
  /** To what the server holds. */
  write(value: T): unknown
  /** The other fields in which the server keeps parts of the value. */
  beside?(value: T): RawRecord
  /** As one line of text, for rows and summaries. */
  show(value: T): string
  /** The value is a list with a single entry at most: an edit replaces it, and never merges it with another user's. */
  isSingle?: boolean
  /** The fields of the records that the value lists. */
  fields?: Fields
}
export type Fields = Record<string, Codec<unknown>>
export type ValueOf<C> = C extends { read(raw: unknown): infer T } ? T : never

export const codec = <T>(
  name: string,
  read: Codec<T>['read'],
  write: (value: T) => unknown,
  show: (value: T) => string,
  beside?: (value: T) => RawRecord
): Codec<T> => ({ name, read, write, show, ...(beside && { beside }) })

export const same = <T>(value: T): T => value
export const json = (value: unknown): string => JSON.stringify(value)
export const isRecord = (value: unknown): value is RawRecord => typeof value === 'object' && value !== null && !Array.isArray(value)

/** The name of a person, a record or an option: each keeps it under another key. */
export const nameOf = ({ UserName, Name, valueName }: RawRecord): unknown => UserName || Name || valueName
export const idOf = ({ UserID, ID, valueCode }: RawRecord): unknown => UserID || ID || valueCode

/** Where a text is wanted, a thing stands for its name. */
export function plain(raw: unknown): string {
  if (Array.isArray(raw)) return raw.map(plain).join(',')
  return String((isRecord(raw) ? nameOf(raw) : raw) ?? '')
}

/** A list that the server sends as JSON text, or as it is. */
export function list(raw: unknown): unknown[] {
  if (typeof raw !== 'string') return [raw ?? []].flat()
  try {
    return [(raw && JSON.parse(raw)) || []].flat()
  } catch {
    // A name that was typed before people were picked from a list.
    return [raw]
  }
}

/** The fields of a record that have a codec, all of them; the others stay as they are. */
export function readFields(fields: Fields, raw: unknown): RawRecord {
  const record = { ...(raw as RawRecord) }
  return { ...record, ...Object.fromEntries(Object.entries(fields).map(([key, { read }]) => [key, read(record[key], record)])) }
}

/** The given fields as the server stores them. */
export function writeFields(fields: Fields, record: RawRecord): RawRecord {
  const written = { ...record }
  for (const [key, { read, write, beside }] of Object.entries(fields)) {
    if (!(key in record)) continue
    const value = read(record[key], record)
    Object.assign(written, beside?.(value), { [key]: write(value) })
  }
  return written
}
