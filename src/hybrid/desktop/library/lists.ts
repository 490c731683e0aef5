/** What tables do with their rows. */
import { showMessage } from '@/runtime/dialogs'

type Row = object
const field = (row: Row, key: string): unknown => Reflect.get(row, key)

/** Rows in whose field the word stands; the field may be a record of which another is searched. */
export const FuzzySearch = <T extends Row>(rows: readonly T[], word: string, key = 'Name', inner?: string): T[] =>
  rows.filter(row => {
    const value = field(row, key)
    const searched = inner ? value instanceof Object && field(value, inner) : value
    return typeof searched === 'string' && searched.includes(word)
  })

const compare = (one: unknown, other: unknown): number => {
  if (one === other) return 0
  return (one as number) < (other as number) ? -1 : 1
}
export const orderBy = <T extends Row>(rows: readonly T[], key: string): T[] =>
  rows.toSorted((one, other) => compare(field(one, key), field(other, key)))
export const orderByDescending = <T extends Row>(rows: readonly T[], key: string): T[] =>
  rows.toSorted((one, other) => compare(field(other, key), field(one, key)))

/** Rows that were loaded again keep their ticks. */
export const setChecked = <T extends Row>(rows: readonly T[], before: readonly Row[] = [], key = 'ID'): (T & { checked: boolean })[] =>
  rows.map(row => ({ ...row, checked: before.some(old => field(old, key) === field(row, key) && field(old, 'checked') === true) }))

const isChecked = (row: Row): boolean => field(row, 'checked') === true

/** What is ticked in a table. The user is told when that isn't what is needed. */
export const TableSelect = {
  one<T extends Row>(rows: readonly T[]): T | undefined {
    const [row, ...others] = rows.filter(isChecked)
    if (row && !others.length) return row
    showMessage({ text: row ? '只能选择一条' : '没有选中项', icon: 'error' })
  },
  more<T extends Row>(rows: readonly T[], text = '没有选中项'): T[] | undefined {
    const chosen = rows.filter(isChecked)
    if (chosen.length) return chosen
    showMessage({ text, icon: 'error' })
  }
}

interface Depart {
  ID: string
  Parent?: { ID: string } | null
}
/** Departments, each followed by those below it. */
export function Depart<T extends Depart>(departs: readonly T[], above?: string): T[] {
  const rest = departs.filter(({ Parent }) => Parent?.ID !== above)
  return departs.filter(({ Parent }) => Parent?.ID === above).flatMap(depart => [depart, ...Depart(rest, depart.ID)])
}
