/** Records that belong to another one, such as the replies to an issue. They are deleted with it. */
import { homeOf } from './area'
import { createIndex } from './groupBy'
import type { AnyRow, Row, Table } from './rows'

export type AnyTable = Pick<Table<Row>, 'entity' | 'all' | 'find' | 'scopeOf' | 'remove'>

interface Child {
  rows: AnyTable
  row: Row
}

/** By the name of the field with the parent's ID. */
const indexes = new Map<string, ReturnType<typeof createIndex<Row>>>()
function indexBy(field: string) {
  const index = indexes.get(field) ?? createIndex<Row>(row => (row as AnyRow)[field])
  indexes.set(field, index)
  return index
}

/** Returns the children of a record on all levels. */
export const descendantsOf = (parents: AnyTable, { ID }: Row): Child[] =>
  (homeOf(parents)?.rules.children ?? []).flatMap(([rows, field]) => {
    const scope = homeOf(rows)?.rules.under ? ID : parents.scopeOf(ID)
    return indexBy(field)(rows.all(scope), ID).flatMap(row => [{ rows, row }, ...descendantsOf(rows, row)])
  })

export function removeWithChildren(rows: AnyTable, record: Row): void {
  for (const child of descendantsOf(rows, record)) child.rows.remove(child.row.ID)
  rows.remove(record.ID)
}
