/** Helpers for lists, and for people and units in the formats of the records. */
import { changeJson } from '@/entities/json'
import type { Person } from '@/entities/user'

type Row = Record<string, unknown>
const field = (row: object, key: string): unknown => (row as Row)[key]
const text = (value: unknown): string => (value === undefined || value === null ? '' : String(value))

/** Returns the rows of a field, which may be JSON text. Returns `undefined` if the field holds plain text. */
function parseRows(value: unknown): Row[] | undefined {
  try {
    const read = changeJson<Row | Row[] | string | number>(value) ?? []
    return typeof read === 'object' ? [read].flat() : undefined
  } catch {
    return undefined
  }
}

/** Returns the people or units of a field in one format. Older records contain only a name. */
export const processLabal = (value: unknown): Person[] =>
  (parseRows(value) ?? [{ Name: value, ID: value }]).map(({ UserName, Name, UserID, ID }: Row) => ({
    UserName: text(UserName || Name),
    UserID: text(UserID || ID)
  }))

/** Joins the values of a field of several rows with commas. */
export const getTextByJs = (list: readonly object[], key = 'Name'): string => list.map(row => text(field(row, key))).join(',')

/** Returns the first row for each value of a field. */
export function removeArrayRepeat<T extends object>(list: readonly T[], key = 'ID'): T[] {
  const firstRows = new Map<unknown, T>()
  for (const row of list) if (!firstRows.has(field(row, key))) firstRows.set(field(row, key), row)
  return [...firstRows.values()]
}

/** Adds an entry to a set, or removes it if the set contains it. */
export function toggleEntry<T>(set: Set<T>, entry: T): void {
  if (!set.delete(entry)) set.add(entry)
}

export const setStrLength = (value: string | undefined, length = 4): string | undefined =>
  value && value.length > length ? `${value.slice(0, length)}...` : value || undefined
