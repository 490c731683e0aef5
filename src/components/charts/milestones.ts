import type { Milestone } from '@/api/commons'
import { dayText, today } from '@/common/dates'

/** The states of a milestone's start and end, with their colours. */
export const colours = {
  未开始: 'var(--line)',
  正常: 'var(--chart-8)',
  提前: 'var(--s3)',
  延期: 'var(--s2)',
  超期: 'var(--s4)'
}
export type State = keyof typeof colours

/** Compares an actual day with the planned one. Returns `undefined` if only one of them is known. */
function compare(actual: string | null, planned: string | null, late: State): State | undefined {
  if (!actual || !planned) return actual || planned ? undefined : '正常'
  if (actual === planned) return '正常'
  return actual > planned ? late : '提前'
}

/** Returns whether a milestone started and ended on time. It has until the end of its last planned day, also if its dates have a time. */
export function statesOf({ PlanBeginDate, PlanEndDate, ActualStartDate, ActualEndDate }: Milestone): { start?: State; end?: State } {
  const [due, done] = [dayText(PlanEndDate), dayText(ActualEndDate)]
  return {
    start: compare(dayText(ActualStartDate), dayText(PlanBeginDate), '延期'),
    end: due && !done ? (today() > due ? '延期' : '正常') : compare(done, due, '超期')
  }
}
