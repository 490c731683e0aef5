/**
 * How a field of a record is read, written and shown. The server keeps people, files and lists as JSON text;
 * pages and forms work with the values themselves. What was read can be read again: a form gives back what it was given.
 */
export type Held = Record<string, unknown>

export interface Codec<T> {
  /** What its author is told of it. */
  name?: string
  /** From what the server holds; nothing and broken text give an empty value. `record` is all that the field stands in. */
  read(held: unknown, record?: Held): T
  /** To what the server holds. */
  write(value: T): unknown
  /** What the server holds of the value in other fields. */
  beside?(value: T): Held
  /** As one line of text, for rows and summaries. */
  show(value: T): string
}
export type Fields = Record<string, Codec<unknown>>
export type ValueOf<C> = C extends { read(held: unknown): infer T } ? T : never

export const codec = <T>(
  name: string,
  read: Codec<T>['read'],
  write: (value: T) => unknown,
  show: (value: T) => string,
  beside?: (value: T) => Held
): Codec<T> => ({ name, read, write, show, ...(beside && { beside }) })

export const same = <T>(value: T): T => value
export const json = (value: unknown): string => JSON.stringify(value)
export const isRecord = (value: unknown): value is Held => typeof value === 'object' && value !== null && !Array.isArray(value)

/** What a person, a record or an option is called, whoever names it. */
export const nameOf = ({ UserName, Name, valueName }: Held): unknown => UserName || Name || valueName
export const idOf = ({ UserID, ID, valueCode }: Held): unknown => UserID || ID || valueCode

/** Where a text is wanted, a thing stands for its name. */
export function plain(held: unknown): string {
  if (Array.isArray(held)) return held.map(plain).join(',')
  return String((isRecord(held) ? nameOf(held) : held) ?? '')
}

/** What the server holds as JSON text, or as the list itself. */
export function list(held: unknown): unknown[] {
  if (typeof held !== 'string') return [held ?? []].flat()
  try {
    return [(held && JSON.parse(held)) || []].flat()
  } catch {
    // A name that was typed before people were picked from a list.
    return [held]
  }
}

/** The fields of a record that have a codec, all of them; the others stay as they are. */
export function readFields(fields: Fields, held: unknown): Held {
  const raw = { ...(held as Held) }
  return { ...raw, ...Object.fromEntries(Object.entries(fields).map(([key, { read }]) => [key, read(raw[key], raw)])) }
}

/** What the server holds of those fields that are there. */
export function writeFields(fields: Fields, record: Held): Held {
  const written = { ...record }
  for (const [key, { read, write, beside }] of Object.entries(fields)) {
    if (!(key in record)) continue
    const value = read(record[key], record)
    Object.assign(written, beside?.(value), { [key]: write(value) })
  }
  return written
}
