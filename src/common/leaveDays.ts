/** Calculates the days and hours of a leave from the organisation's working hours. */

/** The milliseconds of an hour. */
export const MS_HOUR = 3_600_000
const day = 24 * MS_HOUR

export interface WorkingTime {
  /** Hours of work a day. */
  wh: number
  /** Start and end of work, and of the lunch break. */
  on: string
  off: string
  noonOn: string
  noonOff: string
}
/** The organisation's working hours. */
export const wt: WorkingTime = { wh: 7, on: '09:00', off: '18:00', noonOn: '12:00', noonOff: '14:00' }
export const hoursPerDay = wt.wh

const clock = (text: string): number => {
  const [hours = 0, minutes = 0] = text.split(':').map(Number)
  return (hours + minutes / 60) * MS_HOUR
}

/** Returns the working hours between two times of a day, both in milliseconds after midnight. */
function worked(from: number, to: number, { on, noonOn, noonOff, off }: WorkingTime): number {
  const within = (start: string, end: string) => Math.max(0, Math.min(to, clock(end)) - Math.max(from, clock(start)))
  return (within(on, noonOn) + within(noonOff, off)) / MS_HOUR
}

/** Converts hours to days: whole days, then half a day, then full hours. Less than an hour is dropped. */
export function daysOf(hours: number, perDay = hoursPerDay): number {
  if (hours <= 0) return 0
  const whole = Math.floor(hours / perDay)
  const half = hours - whole * perDay >= perDay / 2 ? 0.5 : 0
  const rest = hours - (whole + half) * perDay
  return Math.round((whole + half + (rest >= 1 ? rest / perDay : 0)) * 10_000) / 10_000
}

export interface Duration {
  TotalDays: number
  TotalHours: number
}

/**
 * Returns the leave between two timestamps, which hold local time as if it were UTC. Days off don't count. The hours of the first and
 * the last day are added up before they are converted to days.
 */
export function leaveOf(from: number, to: number, isWorked: (date: string) => boolean = () => true, time = wt): Duration {
  const hours: number[] = []
  for (let midnight = from - (from % day); midnight < to; midnight += day) {
    const date = new Date(midnight).toISOString().slice(0, 10)
    hours.push(isWorked(date) ? worked(from - midnight, to - midnight, time) : 0)
  }
  const total = hours.reduce((sum, each) => sum + each, 0)
  const isMorning = hours.length === 1 && total === worked(0, clock(time.noonOn), time) && from % day <= clock(time.on)
  const between = hours.slice(1, -1).filter(Boolean).length
  return { TotalDays: isMorning ? 0.5 : between + daysOf(total - between * time.wh, time.wh), TotalHours: total }
}
