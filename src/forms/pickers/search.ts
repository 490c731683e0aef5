import { isGuid } from '@/utils/where'

/** What a user may look for in a row: its texts and numbers, but not its identifiers, addresses and packed records. */
const readable = (value: unknown): boolean =>
  typeof value === 'number' || (typeof value === 'string' && !isGuid(value) && !/^[[{]|^https?:/.test(value))

/** All that can be found in a row, as one text. */
export const searchText = (row: object): string => Object.values(row).filter(readable).join('\n').toLowerCase()

/** The rows that hold the typed text, in whichever letter case. */
export function searchRows<T>(rows: readonly T[], texts: () => readonly string[], word = ''): readonly T[] {
  const wanted = word.trim().toLowerCase()
  if (!wanted) return rows
  const all = texts()
  return rows.filter((_, i) => all[i]?.includes(wanted))
}
