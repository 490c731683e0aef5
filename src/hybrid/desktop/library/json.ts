/** Records carry lists, other records and times as text. */
import { changeJson } from '@/entities/json'

/** The value of a JSON text; an empty list where there is none. Broken text throws. */
export const fromJson = (value: unknown): unknown => (value ? changeJson(value) : [])

/** Broken text counts as an empty list too. */
function read(value: unknown): unknown {
  try {
    return fromJson(value)
  } catch {
    return []
  }
}

/** A copy of a record whose fields have been read: those with JSON text, and those with a time. A time that is missing stays so. */
function oneJson<T extends object>(record: T, lists: readonly string[], times: readonly string[] = []): T {
  const values = Object.entries(record).map(([name, value]) => {
    if (lists.includes(name)) return [name, read(value)]
    return [name, times.includes(name) && value ? new Date(value) : value]
  })
  return Object.fromEntries(values)
}

export const OnJson = {
  fromJson: read,
  oneJson,
  eachJson: <T extends object>(records: readonly T[], lists: readonly string[], times?: readonly string[]): T[] =>
    records.map(record => oneJson(record, lists, times))
}
