/** Saves an edit of a stored record without undoing what other users have saved since the form was opened. */
import { showMessage } from '@/runtime/dialogs'
import { ApiError, editConflict, errorText, isEditConflict, mayBeStored } from '@/utils/request/error'
import { markOutdated } from '@/utils/request/outdated'
import { basedOn, type Revised } from '@/utils/request/revisions'
import type { Fields, RawRecord } from './codec'
import type { Entity, RecordOf } from './entity'
import { createMerge, isSame } from './merge'

/**
 * Checks the merged values if others have changed some of them (`theirs`). Resolves to `false` if they can't be saved: then the form has
 * taken `theirs` over, and shows the reason. `restored` names the lists in which an entry stays that the user has removed.
 */
export type Review<R, V> = (theirs: Partial<V>, restored: readonly string[], merged: V, stored: R) => Promise<boolean>
/** For forms without required lists and without rules between their fields: what two users have entered always fits together. */
export const acceptAll = async (): Promise<boolean> => true

interface MergedEdit<R, V, A> {
  /** The record as the form was opened with it. */
  opened: R
  /** Fetches the record as it is stored now. If it returns nothing, the last known version is used. */
  newest(): Promise<R | undefined>
  /** The form's values for a record. */
  valuesOf(record: R): V
  /** Sends the merged values. `stored` is the version that they were merged with: the request layer names its revision. */
  send(values: V, stored: R): Promise<A>
  fields?: Fields
}

/** How often an edit is merged again when others save the same record at the same moment. */
const attempts = 5

/**
 * Returns the function that saves the form's values, which may be called again after a failure. A server that knows
 * revisions rejects an edit that was merged with an old version; then it is merged again, without asking the user. Rejects with an
 * `ApiError` if `review` has refused the merged values.
 */
export function createMergedEdit<R, V extends object, A>({ opened, newest, valuesOf, send, fields = {} }: MergedEdit<R, V, A>) {
  let merged = createMerge(fields, valuesOf(opened) as RawRecord)
  let stored = opened
  let isDeleted = false
  async function fetchNewest(): Promise<R | undefined> {
    isDeleted = false
    try {
      const received = await newest()
      isDeleted = !received
      return received
    } catch (error) {
      // A server that knows revisions rejects an edit of an old version. Any other would replace what colleagues have saved.
      if ((stored as Revised).Revision || !mayBeStored(error)) return undefined
      showMessage({ text: errorText(error) })
      throw error
    }
  }
  return async (typed: V, review: Review<R, V>): Promise<A> => {
    for (let attempt = 1; ; attempt++) {
      stored = (await fetchNewest()) ?? stored
      const current = valuesOf(stored) as RawRecord
      const { restored, ...result } = merged(typed as RawRecord, current)
      const values = result.values as V
      const theirs = Object.entries(values).filter(([field, value]) => !isSame(value, (typed as RawRecord)[field]))
      if (theirs.length && !(await review(Object.fromEntries(theirs) as Partial<V>, restored, values, stored))) {
        // The form shows the merged values now.
        merged = createMerge(fields, current)
        throw new ApiError(editConflict)
      }
      try {
        return await basedOn(stored as Revised, () => send(values, stored), true)
      } catch (error) {
        if (!isEditConflict(error)) throw error
        // Deleting a part of a record changes the record's revision, so that an edit of the part is a conflict, too.
        const reason = isDeleted ? new ApiError('该数据不存在或已被删除', 404) : error
        if (!isDeleted && attempt < attempts) continue
        markOutdated()
        showMessage({ text: errorText(reason) })
        throw reason
      }
    }
  }
}

interface Edit<F, A> {
  entity: Entity<F>
  opened: RecordOf<F>
  newest(): Promise<RecordOf<F> | undefined>
  /** Sends the whole record. */
  send(record: Record<string, unknown>, stored: RecordOf<F>): Promise<A>
  /** The values that the form shows of a record, where they differ from the record's own. */
  fill?(record: RecordOf<F>): Partial<RecordOf<F>>
  /** Completes the merged values before they are sent. */
  complete?(values: Partial<RecordOf<F>>, stored: RecordOf<F>): Partial<RecordOf<F>>
}

/** The same for a form whose fields are those of an entity. */
export const createEdit = <F, A>({ entity, opened, newest, send, fill, complete }: Edit<F, A>) =>
  createMergedEdit({
    fields: entity.fields,
    opened,
    newest,
    valuesOf: record => entity.fromForm({ ...record, ...fill?.(record) }),
    send: (values, stored) => send(entity.edit(stored, complete?.(values, stored) ?? values), stored)
  })
