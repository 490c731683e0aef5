/** Helpers for the rows of tables. */
import { getDepartment } from '@/api/commons'
import { ZM } from './messages'

type Row = object
const field = (row: Row, key: string): unknown => Reflect.get(row, key)
const isChecked = (row: Row): boolean => field(row, 'checked') === true

/** Returns the values of one field of several rows. */
export const select = <T extends Row, K extends keyof T>(rows: readonly T[], key: K): T[K][] => rows.map(row => row[key])
/** Removes a value from a list, once. */
export function remove<T>(values: T[], value: T): void {
  const place = values.indexOf(value)
  if (place >= 0) values.splice(place, 1)
}

const has =
  (key: string) =>
  (rows: readonly Row[] | null | undefined, value: string): boolean =>
    !!rows?.some(row => field(row, key) === value)
/** Whether a list contains a person with this name. */
export const isHasUser = has('Name')
/** Whether a list contains a person with this ID. */
export const isHasUserID = has('ID')
/** Whether a menu is in a list of rights. */
export const isHasRole = has('MenuName')

/** Returns the rows whose field contains a word. With `inner`, the field is a record whose own field is searched. */
export const FuzzySearch = <T extends Row>(rows: readonly T[], word: string, key = 'Name', inner?: string): T[] =>
  rows.filter(row => {
    const value = field(row, key)
    const searched = inner ? value instanceof Object && field(value, inner) : value
    return typeof searched === 'string' && searched.includes(word)
  })

/** Sorts missing values first. */
const compare = (one: unknown, other: unknown): number => {
  const missing = Number(one !== null && one !== undefined) - Number(other !== null && other !== undefined)
  return missing || Number((one as number) > (other as number)) - Number((one as number) < (other as number))
}
/** Returns rows in ascending order of a field. */
export const orderBy = <T extends Row>(rows: readonly T[], key: string): T[] =>
  rows.toSorted((one, other) => compare(field(one, key), field(other, key)))
/** Returns rows in descending order of a field. */
export const orderByDescending = <T extends Row>(rows: readonly T[], key: string): T[] =>
  rows.toSorted((one, other) => compare(field(other, key), field(one, key)))

/** Returns the row with the lowest value of a field. */
export const min = <T extends Row>(rows: readonly T[], key: string): T | undefined => orderBy(rows, key)[0]
/** Returns the row with the highest value of a field. */
export const max = <T extends Row>(rows: readonly T[], key: string): T | undefined => orderByDescending(rows, key)[0]

/** Returns reloaded rows with the ticks that they had before. */
export const setChecked = <T extends Row>(rows: readonly T[], before?: readonly Row[], key = 'ID'): (T & { checked: boolean })[] =>
  rows.map(row => {
    const old = before?.find(one => field(one, key) === field(row, key)) ?? row
    return { ...row, checked: before !== undefined && isChecked(old) }
  })
/** Ticks all rows, or none if `areChecked`. */
export function allChecked(rows: readonly { checked?: boolean }[], areChecked: boolean): void {
  for (const row of rows) row.checked = !areChecked
}

/** Returns the ticked rows of a table, and tells the user if the number is wrong. */
export const TableSelect = {
  /** Returns the only ticked row. */
  one<T extends Row>(rows: readonly T[], tells = true): T | undefined {
    const [row, ...others] = rows.filter(isChecked)
    if (row && !others.length) return row
    if (tells) ZM.danger(row ? '只能选择一条' : '没有选中项')
  },
  /** Returns all ticked rows, at least one. */
  more<T extends Row>(rows: readonly T[], tells = true, text = '没有选中项'): T[] | undefined {
    const chosen = rows.filter(isChecked)
    if (chosen.length) return chosen
    if (tells) ZM.danger(text)
  }
}

/** Returns a copy of a menu with the project's ID in place of "{ProjectID}". */
export const replaceAll = <T>(list: readonly T[], ProjectID: string): T[] =>
  JSON.parse(JSON.stringify(list).replaceAll('{ProjectID}', encodeURIComponent(ProjectID)))

interface Below {
  ID: string
  Parent?: { ID: string } | null
}
export type Tree<T> = T & { Children: Tree<T>[] }
/** Returns rows as a tree, by their `Parent`. Rows whose parent is missing are left out. */
export function toTree<T extends Below>(rows: readonly T[], above?: string): Tree<T>[] {
  const rest = rows.filter(({ Parent }) => Parent?.ID !== above)
  return rows.filter(({ Parent }) => Parent?.ID === above).map(row => ({ ...row, Children: toTree(rest, row.ID) }))
}

const flat = <T>(row: Tree<T>): Tree<T>[] => [row, ...row.Children.flatMap(flat<T>)]
/** Returns departments as one list, each followed by those below it. */
export const Depart = <T extends Below>(departs: readonly T[]): Tree<T>[] => toTree(departs).flatMap(flat<T>)
/** Fetches the departments of a project, each followed by those below it. */
export async function DepartData(projectID: string, withOwner = true) {
  const departs = await getDepartment({ projectID })
  return Depart(departs.filter(({ Name }) => withOwner || Name !== '建设单位'))
}
