import type { Milestone } from '@/api/commons'
import { currentTime } from '@/utils/clock'

export const legend = { 未开始: '#CCCCCC', 正常: '#27e4fa', 提前: '#00ee00', 延期: '#FF8140', 超期: '#FF2A2A' }

type Time = Milestone['PlanEndDate']
interface Side {
  colour?: string
  state?: string
}
const onTime: Side = { colour: '#27e4fa', state: '正常' }
const early: Side = { colour: '#00ee00', state: '提前' }

/** Compares an actual date with the planned one. Returns an empty object if only one of them is known. */
function compare(actual: Time, planned: Time, late: Side): Side {
  if (!actual || !planned) return actual || planned ? {} : onTime
  if (actual === planned) return onTime
  return actual > planned ? late : early
}

function endOf({ PlanEndDate, ActualEndDate }: Milestone): Side {
  if (!PlanEndDate || ActualEndDate) return compare(ActualEndDate, PlanEndDate, { colour: '#fd0505', state: '超期' })
  return currentTime().isAfter(PlanEndDate) ? { colour: '#f99506', state: '延期' } : onTime
}

/** Returns the colours for both ends of a milestone's bar, and its state as text. */
export function standing(milestone: Milestone) {
  const end = endOf(milestone)
  const from = compare(milestone.ActualStartDate, milestone.PlanBeginDate, { colour: '#f99506' }).colour
  return { from, to: end.colour, state: end.state }
}
