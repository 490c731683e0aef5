/** Records what a request changes, so that a retry with other values can undo it. */
import { db } from './database'
import { table } from './rows'
import { type RowBefore, recordWrites } from './transaction'

/** The change of a row, with the data to undo it. */
export interface Change extends RowBefore {
  /** The JSON text of the row after the change. Missing if the row was removed. */
  after?: string
}

const textOf = ({ entity, id }: Change): string | undefined => JSON.stringify(table(entity).find(id))

/** Runs `work`, and returns its result with the changes, which can be passed to `undo`. */
export function recordChanges<R>(work: () => R): { result: R; changes: Change[] } {
  const { result, rows } = recordWrites(work)
  return { result, changes: rows.map(row => ({ ...row, after: textOf(row) })) }
}

/** Restores all rows as they were. Returns `false`, and restores none, if one of them has been changed again since. */
export function undo(changes: readonly Change[]): boolean {
  if (changes.some(change => textOf(change) !== change.after)) return false
  for (const { entity, id, scope, before } of changes.toReversed()) {
    const rows = table(entity)
    const now = rows.find(id)
    if (!before) rows.remove(id)
    else if (!now) rows.insert(scope, before)
    else rows.update(id, { ...Object.fromEntries(Object.keys(now).map(field => [field, undefined])), ...before })
  }
  return true
}

/** Returns the records that have this ID in a field such as "Parent_ID". */
export const linksTo = (id: string): { entity: string; id: string }[] =>
  db
    .all('select entity, id from record where instr(body, ?) > 0', [`_ID":"${id}"`])
    .map(({ entity, id }) => ({ entity: String(entity), id: String(id) }))
