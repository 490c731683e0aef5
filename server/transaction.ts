/** Transactions: several writes are stored together or not at all. */
import { commit, db } from './database'
import type { AnyRow } from './rows'

/** For each table that the current transaction has written to, a function that clears its cache. */
let written: Set<() => void> | undefined

/** Runs `work` in a database transaction, and rolls back if it throws. `work` must be synchronous. */
export function runInTransaction<R>(work: () => R): R {
  if (written) return work()
  written = new Set()
  try {
    const result = work()
    if (result instanceof Promise) throw new TypeError('Work that waits can not be stored as one')
    if (written.size) commit()
    return result
  } catch (error) {
    for (const forget of written) forget()
    // After a full disk, the database has already rolled back the transaction.
    if (db.inTransaction) db.exec('rollback')
    throw error
  } finally {
    written = undefined
  }
}

/** Clears a cache if the current transaction is rolled back. Before its first write, caches only contain what is committed. */
export function onRollback(forget: () => void): void {
  if (db.inTransaction) written?.add(forget)
}

/** A row as it was before a write. */
export interface RowBefore {
  entity: string
  id: string
  scope: string
  /** Missing for a new row. */
  before?: AnyRow
}
let recording: Map<string, RowBefore> | undefined

/** Runs `work`, and returns its result with the rows that it has written, as they were before. */
export function recordWrites<R>(work: () => R): { result: R; rows: RowBefore[] } {
  const rows = new Map<string, RowBefore>()
  recording = rows
  try {
    return { result: work(), rows: [...rows.values()] }
  } finally {
    recording = undefined
  }
}

/** Must be called before each write. `forget` clears the table's cache. */
export function beginWrite(row: RowBefore, forget: () => void): void {
  const key = `${row.entity} ${row.id}`
  if (recording && !recording.has(key)) recording.set(key, row)
  if (written?.size === 0) db.exec('begin')
  written?.add(forget)
}
