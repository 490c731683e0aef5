import type { Milestone } from '@/api/commons'
import { currentTime } from '@/utils/clock'

/** The states of a milestone's start and end, with their colours. */
export const colours = {
  未开始: 'var(--line)',
  正常: 'var(--chart-8)',
  提前: 'var(--s3)',
  延期: 'var(--s2)',
  超期: 'var(--s4)'
}
export type State = keyof typeof colours
type Time = Milestone['PlanEndDate']

/** Compares an actual date with the planned one. Returns `undefined` if only one of them is known. */
function compare(actual: Time, planned: Time, late: State): State | undefined {
  if (!actual || !planned) return actual || planned ? undefined : '正常'
  if (actual === planned) return '正常'
  return actual > planned ? late : '提前'
}

/** Returns whether a milestone started and ended on time. */
export function statesOf({ PlanBeginDate, PlanEndDate, ActualStartDate, ActualEndDate }: Milestone): { start?: State; end?: State } {
  const isOpen = PlanEndDate && !ActualEndDate
  return {
    start: compare(ActualStartDate, PlanBeginDate, '延期'),
    end: isOpen ? (currentTime().isAfter(PlanEndDate) ? '延期' : '正常') : compare(ActualEndDate, PlanEndDate, '超期')
  }
}
