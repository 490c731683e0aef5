/** Lists and people as records carry them. */
import { changeJson } from '@/entities/json'
import type { Person } from '@/entities/user'

type Row = Record<string, unknown>
const field = (row: object, key: string): unknown => (row as Row)[key]
const text = (value: unknown): string => (value === undefined || value === null ? '' : String(value))

/** The list in a field, parsed if it is JSON text; nothing where it holds a plain text. */
function listed(value: unknown): Row[] | undefined {
  try {
    const read = changeJson<Row | Row[] | string | number>(value) ?? []
    return typeof read === 'object' ? [read].flat() : undefined
  } catch {
    return undefined
  }
}

/** The people or units of a field, whichever way it names them. Older records hold a plain name. */
export const processLabal = (value: unknown): Person[] =>
  (listed(value) ?? [{ Name: value, ID: value }]).map(({ UserName, Name, UserID, ID }: Row) => ({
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
