import { isGuid } from '@/utils/where'

/** Whether a value can be searched: texts and numbers, but not IDs, URLs or JSON. */
const readable = (value: unknown): boolean =>
  typeof value === 'number' || (typeof value === 'string' && !isGuid(value) && !/^[[{]|^https?:/.test(value))

/** Returns the searchable values of a row as one text. */
export const searchText = (row: object): string => Object.values(row).filter(readable).join('\n').toLowerCase()

/** Returns the rows that contain the typed text, ignoring case. */
export function searchRows<T>(rows: readonly T[], texts: () => readonly string[], word = ''): readonly T[] {
  const wanted = word.trim().toLowerCase()
  if (!wanted) return rows
  const all = texts()
  return rows.filter((_, i) => all[i]?.includes(wanted))
}
