/** Saves an edit of a stored record without undoing what other users have saved since the form was opened. */
import { showMessage } from '@/runtime/dialogs'
import { errorText, isEditConflict } from '@/utils/request/error'
import type { RawRecord } from './codec'
import type { Entity, RecordOf } from './entity'
import { createMerge } from './merge'

interface Edit<F, A> {
  entity: Entity<F>
  /** The record as the form was opened with it. */
  opened: RecordOf<F>
  /** Fetches the record as it is stored now. Without a result, the last known version is used. */
  newest(): Promise<RecordOf<F> | undefined>
  /** Sends the whole record. */
  send(record: Record<string, unknown>, stored: RecordOf<F>): Promise<A>
  /** The values that the form shows of a record, where they differ from the record's own. */
  fill?(record: RecordOf<F>): Partial<RecordOf<F>>
  /** Completes the merged values before they are sent. */
  complete?(values: Partial<RecordOf<F>>, stored: RecordOf<F>): Partial<RecordOf<F>>
}

/** How often an edit is merged again when others save the same record at the same moment. */
const attempts = 5

/**
 * Returns the function that saves the form's values, which may be called again after a failure. A server that knows
 * revisions rejects an edit that was merged with an old version; then it is merged again, without asking the user.
 */
export function createEdit<F, A>({ entity, opened, newest, send, fill, complete }: Edit<F, A>) {
  const valuesOf = (record: RecordOf<F>) => entity.fromForm({ ...record, ...fill?.(record) }) as RawRecord
  const merged = createMerge(entity.fields, valuesOf(opened))
  let stored = opened
  return async (typed: Partial<RecordOf<F>>): Promise<A> => {
    for (let attempt = 1; ; attempt++) {
      stored = (await newest()) ?? stored
      const values = merged(typed as RawRecord, valuesOf(stored)) as Partial<RecordOf<F>>
      try {
        return await send(entity.edit(stored, complete?.(values, stored) ?? values), stored)
      } catch (error) {
        if (!isEditConflict(error)) throw error
        if (attempt < attempts) continue
        showMessage({ text: errorText(error) })
        throw error
      }
    }
  }
}
