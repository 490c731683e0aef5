/** How many days somebody is away, by the organisation's working time: from 09:00 to 18:00, with a break from 12:00 to 14:00. */

const hour = 3_600_000
const day = 24 * hour
const [on, noon, afterNoon, off] = [9 * hour, 12 * hour, 14 * hour, 18 * hour] as const
export const hoursPerDay = 7

/** The hours worked between two times of a day. */
function worked(from: number, to: number): number {
  const within = (start: number, end: number) => Math.max(0, Math.min(to, end) - Math.max(from, start))
  return (within(on, noon) + within(afterNoon, off)) / hour
}

/** Whole days, then a half one; what is left counts by the hour, and less than an hour not at all. */
export function daysOf(hours: number): number {
  const whole = Math.floor(hours / hoursPerDay)
  const half = hours - whole * hoursPerDay >= hoursPerDay / 2 ? 0.5 : 0
  const rest = hours - (whole + half) * hoursPerDay
  return whole + half + (rest >= 1 ? Math.round((rest / hoursPerDay) * 10_000) / 10_000 : 0)
}

export interface Duration {
  TotalDays: number
  TotalHours: number
}

/**
 * Between two times, told as if the clocks stood at Greenwich. Of days that aren't worked nothing counts. The hours of the
 * first and the last day make days together.
 */
export function leaveOf(from: number, to: number, isWorked: (date: string) => boolean = () => true): Duration {
  const hours: number[] = []
  for (let midnight = from - (from % day); midnight < to; midnight += day) {
    const date = new Date(midnight).toISOString().slice(0, 10)
    hours.push(isWorked(date) ? worked(from - midnight, to - midnight) : 0)
  }
  const total = hours.reduce((sum, each) => sum + each, 0)
  const isMorning = hours.length === 1 && total === worked(on, noon) && from % day <= on
  const between = hours.slice(1, -1).filter(Boolean).length
  return { TotalDays: isMorning ? 0.5 : between + daysOf(total - between * hoursPerDay), TotalHours: total }
}
