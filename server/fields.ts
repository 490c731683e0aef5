/** Reads the fields of a record by the names that filters and sort orders use. */
import { moment } from './clock'

export type Fields = Readonly<Record<string, unknown>>
export type Read<T> = (row: T) => unknown
/** Readers for computed fields, by their names in lower case. */
export interface FieldReaders<T> {
  get(name: string): Read<T> | undefined
  /** Whether the field exists. Without this function every field does. */
  knows?(name: string): boolean
}

/** Converts any value to text. Searches also find what an object contains. */
export const textOf = (value: unknown): string => (value instanceof Object ? JSON.stringify(value) : String(value ?? ''))

/** Returns a reader for a stored field. The name is case-insensitive. */
function field(name: string): Read<Fields> {
  const wanted = name.toLowerCase()
  let spelling = name
  return row => {
    if (Object.hasOwn(row, spelling)) return row[spelling]
    for (const key in row) {
      if (key.length === wanted.length && key.toLowerCase() === wanted) {
        spelling = key
        return row[key]
      }
    }
  }
}

const dateParts = new Map([
  ['year', [0, 4]],
  ['month', [5, 7]],
  ['day', [8, 10]]
])

function member(name: string): Read<unknown> {
  const ofRecord = field(name)
  const part = dateParts.get(name.toLowerCase())
  const same = name.toLowerCase() === 'value'
  return value => {
    if (value && typeof value === 'object') return ofRecord(value as Fields)
    if (same) return value
    return part && typeof value === 'string' ? Number(moment(value).slice(...part)) : undefined
  }
}

/** Returns a reader for a path: Name, Parent.ID of a related record, or StartTime.Value.Year of a date. */
export function path<T extends object>(names: string[], readers?: FieldReaders<T>): Read<T> {
  const [first = '', ...more] = names
  const start = readers?.get(first.toLowerCase()) ?? (field(first) as Read<object>)
  return more.map(member).reduce<Read<T>>((read, step) => row => step(read(row)), start)
}
