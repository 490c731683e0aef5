/**
 * Codecs read, write and format one field of a record. The server stores people, files and lists as JSON text; pages and forms work with
 * the parsed values. `read` also accepts values that it has returned, because forms pass them back.
 */
export type RawRecord = Record<string, unknown>

export interface Codec<T> {
  /** For error messages to developers. */
  name?: string
  /** Converts the stored value. Missing and invalid values become an empty one. `record` is the whole record of the field. */
  read(raw: unknown, record?: RawRecord): T
  /** Converts the value to the format that the server stores. */
  write(value: T): unknown
  /** Returns other fields of the record in which the server stores parts of the value. */
  beside?(value: T): RawRecord
  /** Formats the value as one line of text. */
  show(value: T): string
  /** The value is a list with a single entry at most: an edit replaces it, and never merges it with another user's. */
  isSingle?: boolean
  /** The value follows from others, or from the place of its row. A user who changes only those hasn't changed it. */
  isDerived?: boolean
  /** Another field of the record that decides about this one: an edit merges both as one value if the other one has changed. */
  follows?: string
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

/** Returns the name of a person, a record or an option, which have it in different fields. */
export const nameOf = ({ UserName, Name, valueName }: RawRecord): unknown => UserName || Name || valueName
export const idOf = ({ UserID, ID, valueCode }: RawRecord): unknown => UserID || ID || valueCode

/** Converts any value to text. A record is replaced by its name. */
export function plain(raw: unknown): string {
  if (Array.isArray(raw)) return raw.map(plain).join(',')
  return String((isRecord(raw) ? nameOf(raw) : raw) ?? '')
}

/** Returns a list that the server sends as JSON text or as a list. */
export function list(raw: unknown): unknown[] {
  if (typeof raw !== 'string') return [raw ?? []].flat()
  try {
    return [(raw && JSON.parse(raw)) || []].flat()
  } catch {
    // Older records contain a typed name instead of a list of people.
    return [raw]
  }
}

/** Reads all fields that have a codec, also those that the record lacks. Other fields stay unchanged. */
export function readFields(fields: Fields, raw: unknown): RawRecord {
  const record = { ...(raw as RawRecord) }
  return { ...record, ...Object.fromEntries(Object.entries(fields).map(([key, { read }]) => [key, read(record[key], record)])) }
}

/** Converts the fields of a record to the format that the server stores. Unlike `readFields`, it adds no missing ones. */
export function writeFields(fields: Fields, record: RawRecord): RawRecord {
  const written = { ...record }
  for (const [key, { read, write, beside }] of Object.entries(fields)) {
    if (!(key in record)) continue
    const value = read(record[key], record)
    Object.assign(written, beside?.(value), { [key]: write(value) })
  }
  return written
}
