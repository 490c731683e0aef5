/** Helpers for the rows of tables. */
import { getDepartment } from '@/api/commons'
import { ZM } from './messages'

type Row = object
const field = (row: Row, key: string): unknown => Reflect.get(row, key)
const isChecked = (row: Row): boolean => field(row, 'checked') === true

export const select = <T extends Row, K extends keyof T>(rows: readonly T[], key: K): T[K][] => rows.map(row => row[key])
/** Takes a value out of the list itself, once. */
export function remove<T>(values: T[], value: T): void {
  const place = values.indexOf(value)
  if (place >= 0) values.splice(place, 1)
}

const has =
  (key: string) =>
  (rows: readonly Row[] | null | undefined, value: string): boolean =>
    !!rows?.some(row => field(row, key) === value)
export const isHasUser = has('Name')
export const isHasUserID = has('ID')
/** Whether a menu is among somebody's rights. */
export const isHasRole = has('MenuName')

/** Rows in whose field the word stands; the field may be a record of which another is searched. */
export const FuzzySearch = <T extends Row>(rows: readonly T[], word: string, key = 'Name', inner?: string): T[] =>
  rows.filter(row => {
    const value = field(row, key)
    const searched = inner ? value instanceof Object && field(value, inner) : value
    return typeof searched === 'string' && searched.includes(word)
  })

/** Missing values come first. */
const compare = (one: unknown, other: unknown): number => {
  const missing = Number(one !== null && one !== undefined) - Number(other !== null && other !== undefined)
  return missing || Number((one as number) > (other as number)) - Number((one as number) < (other as number))
}
export const orderBy = <T extends Row>(rows: readonly T[], key: string): T[] =>
  rows.toSorted((one, other) => compare(field(one, key), field(other, key)))
export const orderByDescending = <T extends Row>(rows: readonly T[], key: string): T[] =>
  rows.toSorted((one, other) => compare(field(other, key), field(one, key)))

export const min = <T extends Row>(rows: readonly T[], key: string): T | undefined => orderBy(rows, key)[0]
export const max = <T extends Row>(rows: readonly T[], key: string): T | undefined => orderByDescending(rows, key)[0]

/** Rows that were loaded again keep their ticks; without those of before none is ticked. */
export const setChecked = <T extends Row>(rows: readonly T[], before?: readonly Row[], key = 'ID'): (T & { checked: boolean })[] =>
  rows.map(row => {
    const old = before?.find(one => field(one, key) === field(row, key)) ?? row
    return { ...row, checked: before !== undefined && isChecked(old) }
  })
/** Ticks all rows, or none when all are ticked. */
export function allChecked(rows: readonly { checked?: boolean }[], areChecked: boolean): void {
  for (const row of rows) row.checked = !areChecked
}

/** The ticked rows of a table. The user is told when too few or too many are, unless the page does it. */
export const TableSelect = {
  one<T extends Row>(rows: readonly T[], tells = true): T | undefined {
    const [row, ...others] = rows.filter(isChecked)
    if (row && !others.length) return row
    if (tells) ZM.danger(row ? '只能选择一条' : '没有选中项')
  },
  more<T extends Row>(rows: readonly T[], tells = true, text = '没有选中项'): T[] | undefined {
    const chosen = rows.filter(isChecked)
    if (chosen.length) return chosen
    if (tells) ZM.danger(text)
  }
}

/** A copy of a menu whose addresses name the project in place of "{ProjectID}". */
export const replaceAll = <T>(list: readonly T[], ProjectID: string): T[] =>
  JSON.parse(JSON.stringify(list).replaceAll('{ProjectID}', encodeURIComponent(ProjectID)))

interface Below {
  ID: string
  Parent?: { ID: string } | null
}
export type Tree<T> = T & { Children: Tree<T>[] }
/** Rows with those below them. What hangs on no root is left out. */
export function toTree<T extends Below>(rows: readonly T[], above?: string): Tree<T>[] {
  const rest = rows.filter(({ Parent }) => Parent?.ID !== above)
  return rows.filter(({ Parent }) => Parent?.ID === above).map(row => ({ ...row, Children: toTree(rest, row.ID) }))
}

const flat = <T>(row: Tree<T>): Tree<T>[] => [row, ...row.Children.flatMap(flat<T>)]
/** Departments, each followed by those below it. */
export const Depart = <T extends Below>(departs: readonly T[]): Tree<T>[] => toTree(departs).flatMap(flat<T>)
/** Those of a project, perhaps without the one who builds. */
export async function DepartData(projectID: string, withOwner = true) {
  const departs = await getDepartment({ projectID })
  return Depart(departs.filter(({ Name }) => withOwner || Name !== '建设单位'))
}
