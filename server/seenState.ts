/** Actions name the state in which the user saw the record, so that none of them applies to a record that has moved on since. */
import { throwHttpError } from './httpError'

export const throwChanged = (): never => throwHttpError('该数据已有变化，请核对后再操作', 409)

/** Rejects an action if the record is no longer in the state that the request names. A request without one is accepted. */
export function mustBeAsSeen(seen: unknown, now: string | number | null | undefined): void {
  if (seen !== undefined && String(seen ?? '') !== String(now ?? '')) throwChanged()
}
