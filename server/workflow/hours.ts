/** The duration of leave and overtime requests. */
import { type Duration, daysOf, leaveOf } from '@/common/leaveDays'
import { moment } from '../clock'
import { throwHttpError } from '../httpError'

export { daysOf, hoursPerDay } from '@/common/leaveDays'

const hour = 3_600_000

function parse(text = ''): number {
  const time = Date.parse(`${moment(text.replace(' ', 'T'))}Z`)
  return Number.isNaN(time) ? throwHttpError('请选择开始时间和结束时间') : time
}

const longest = 10 * 366 * 24 * hour

/** Returns the duration without days off. Throws for very long periods, because checking each day blocks the server. */
export function leave(begin: string | undefined, end: string | undefined, isWorked: (date: string) => boolean): Duration {
  const [from, to] = [parse(begin), parse(end)]
  return to - from > longest ? throwHttpError('开始时间和结束时间相差过长') : leaveOf(from, to, isWorked)
}

export function overtime(begin: string | undefined, end: string | undefined): Duration {
  const TotalHours = Math.max(0, (parse(end) - parse(begin)) / hour)
  return { TotalDays: daysOf(TotalHours), TotalHours }
}
