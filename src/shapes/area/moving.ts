/** Records that users sort by hand, and the actions of a detail that move them. */

import { emitChange } from '@/common/changes'
import { createGoBack } from '@/common/pages'
import { $tip } from '@/common/tip'
import type { PageContext } from '../pageContext'
import type { Action } from './area'

/** Reloads the list, shows the result as a toast, and navigates back. */
function goOn(entity: string, done: unknown, leave: () => void): void {
  emitChange({ kind: 'arranged', entity })
  if (typeof done === 'string' && done) $tip.toast(done)
  leave()
}

/** Navigates back to the list when a dialog that concerns it has been saved. */
export async function whenSaved(entity: string, saved: Promise<boolean>, done: string): Promise<void> {
  const leave = createGoBack()
  if (await saved) goOn(entity, done, leave)
}

/** Runs an action on a record that concerns its whole list. The toast shows `done`, or the server's response. */
export async function act(entity: string, send: () => Promise<unknown>, done?: string): Promise<void> {
  const leave = createGoBack()
  const answer = await $tip.withLoading(send())
  goOn(entity, done ?? answer, leave)
}

/**
 * "上移" and "下移". `among` returns the record with its neighbours, in the order of the list. `send` gets the ID of the neighbour to
 * move past. It is `undefined` if the list doesn't contain the record, as after a reload of the page: the server decides then.
 */
export function moves<R extends { ID: string }>(
  entity: string,
  among: (record: R) => readonly { ID: string }[],
  send: (record: R, at: PageContext, isUp: boolean, neighbour: string | undefined) => Promise<unknown>
): [up: Action<R>, down: Action<R>] {
  /** `null` at the end of the list. */
  function neighbourOf(record: R, isUp: boolean): string | null | undefined {
    const shown = among(record)
    const place = shown.findIndex(({ ID }) => ID === record.ID)
    return place < 0 ? undefined : (shown[place + (isUp ? -1 : 1)]?.ID ?? null)
  }
  const move = (text: string, isUp: boolean, refusal: string): Action<R> => ({
    text,
    duringApproval: true,
    refuse: record => neighbourOf(record, isUp) === null && refusal,
    run: (record, at) => act(entity, () => send(record, at, isUp, neighbourOf(record, isUp) ?? undefined), `${text}成功！`)
  })
  return [move('上移', true, '第一条数据，无法上移！'), move('下移', false, '最后一条数据，无法下移！')]
}
