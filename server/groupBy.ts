/** Groups rows by a value. The groups are in the order in which their values first appear. */
export function groupBy<T>(rows: readonly T[], keyOf: (row: T) => unknown): [key: string, rows: T[]][] {
  const groups = new Map<string, T[]>()
  for (const row of rows) {
    const key = String(keyOf(row) ?? '')
    const group = groups.get(key)
    if (group) group.push(row)
    else groups.set(key, [row])
  }
  return [...groups]
}

/** Counts rows by a value, in the same order. */
export const countBy = <T>(rows: readonly T[], keyOf: (row: T) => unknown): { Key: string; Count: number }[] =>
  groupBy(rows, keyOf).map(([Key, { length: Count }]) => ({ Key, Count }))

/**
 * Returns a function that finds the rows with a value in a list, such as the payments of a contract. It caches the groups by list, so it
 * needs one that never changes, such as those of `Table.all`.
 */
export function createIndex<T>(keyOf: (row: T) => unknown): (rows: readonly T[], key: string) => readonly T[] {
  const indexes = new WeakMap<readonly T[], Map<string, T[]>>()
  return (rows, key) => {
    const index = indexes.get(rows) ?? new Map(groupBy(rows, keyOf))
    indexes.set(rows, index)
    return index.get(key) ?? []
  }
}
