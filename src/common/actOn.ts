/**
 * Runs what a button does to a stored record, from its question to the request:
 *
 *   async function remove({ ID, Title }: Note) {
 *     if (await confirmDeletion(Title)) await deleteNote({ ProjectID, ID })
 *   }
 *   <button @click="actOn(note, remove)">
 *
 * The requests name the state that the user saw at the tap, even if the page has loaded a newer one below an open dialog. If the server
 * rejects them, open pages fetch the record again. Rethrows every error.
 */
import { basedOn, isRejected, type Revised } from '@/utils/request'
import { emitChange } from './changes'

export async function actOn<R extends Revised & { ID: string }, T>(record: R, work: (record: R) => T | Promise<T>): Promise<T> {
  try {
    return await basedOn(record, () => work(record))
  } catch (error) {
    if (isRejected(error)) emitChange({ kind: 'stale', id: record.ID })
    throw error
  }
}
