/** Reading a record's fields by the names that filters and orders use. */
import { moment } from './clock'

export type Fields = Readonly<Record<string, unknown>>
export type Read<T> = (row: T) => unknown
/** Readers for fields that a record doesn't hold itself, by their names in lower case. */
export interface FieldReaders<T> {
  /** For those that a record doesn't hold but its area can tell. */
  get(name: string): Read<T> | undefined
  /** Whether there is such a field at all: always by default. */
  knows?(name: string): boolean
}

/** As one text. `String` throws for objects whose `toString` isn't a function, which a request can send. */
export const textOf = (value: unknown): string => (value instanceof Object ? JSON.stringify(value) : String(value ?? ''))

/** A record's own field, whatever its case. */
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

/** Name, or that of a related record: Parent.ID; of a date also StartTime.Value.Year. */
export function path<T extends object>(names: string[], readers?: FieldReaders<T>): Read<T> {
  const [first = '', ...more] = names
  const start = readers?.get(first.toLowerCase()) ?? (field(first) as Read<object>)
  return more.map(member).reduce<Read<T>>((read, step) => row => step(read(row)), start)
}
