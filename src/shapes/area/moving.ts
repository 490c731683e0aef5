/** Records that stand in an order of the user's own, and the ways to change it from a detail. */
import { emitChange } from '@/common/changes'
import { createGoBack } from '@/common/pages'
import { $tip } from '@/common/tip'
import type { PageContext } from '../pageContext'
import type { Action } from './area'

/** The list below reads its records anew, the user is told what was done, and finds himself there. */
function goOn(entity: string, done: unknown, leave: () => void): void {
  emitChange({ kind: 'arranged', entity })
  if (typeof done === 'string' && done) $tip.toast(done)
  leave()
}

/** Goes back to the list once a dialog about it is saved. */
export async function whenSaved(entity: string, saved: Promise<boolean>, done: string): Promise<void> {
  const leave = createGoBack()
  if (await saved) goOn(entity, done, leave)
}

/** Does something to a record that concerns its whole list. Without `done` the user is told what the server answers. */
export async function act(entity: string, send: () => Promise<unknown>, done?: string): Promise<void> {
  const leave = createGoBack()
  const answer = await $tip.withLoading(send())
  goOn(entity, done ?? answer, leave)
}

/**
 * "上移" and "下移". `among` gives the neighbours of a record in the order of the list below; a record that it doesn't hold,
 * as after a reload of the page, is left to the server to judge.
 */
export function moves<R extends { ID: string }>(
  entity: string,
  among: (record: R) => readonly { ID: string }[],
  send: (record: R, at: PageContext, isUp: boolean) => Promise<unknown>
): [up: Action<R>, down: Action<R>] {
  const move = (text: string, isUp: boolean, refusal: string): Action<R> => ({
    text,
    async run(record, at) {
      if (among(record).at(isUp ? 0 : -1)?.ID === record.ID) $tip.toast(refusal)
      else await act(entity, () => send(record, at, isUp), `${text}成功！`)
    }
  })
  return [move('上移', true, '第一条数据，无法上移！'), move('下移', false, '最后一条数据，无法下移！')]
}
