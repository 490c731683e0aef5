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
