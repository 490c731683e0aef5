/** Which actions a record has now, and running one of them. */
import { actOn } from '@/common/actOn'
import { $tip } from '@/common/tip'
import type { PageContext } from '../pageContext'
import type { Action } from './area'

/** Returns the actions that are meant for the record, whether they can be used now or not. */
export const applicableActions = <R>(actions: readonly Action<R>[] = [], record: R, at: PageContext): Action<R>[] =>
  actions.filter(({ when }) => !when || when(record, at))

/** Returns the actions that can be used now. */
export const usableActions = <R>(actions: readonly Action<R>[] | undefined, record: R, at: PageContext): Action<R>[] =>
  applicableActions(actions, record, at).filter(({ refuse }) => !refuse?.(record, at))

/**
 * Runs an action, or shows why it can't be used: the record may have changed since the action was offered. `seen` is the record that the
 * page showed when the user opened the menu with the action.
 */
export async function runAction<R extends { ID: string }>(
  { refuse, run }: Action<R>,
  record: R,
  at: PageContext,
  seen = record
): Promise<void> {
  const refusal = refuse?.(record, at)
  if (refusal) return $tip.toast(refusal)
  await actOn(seen, () => run(seen, at))
}
