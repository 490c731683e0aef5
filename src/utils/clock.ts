/**
 * The current time. The server sends Beijing time without a time zone, while a phone can be in another zone, or its clock can be wrong.
 */
import dayjs, { type Dayjs } from 'dayjs'

/** Smaller differences are network latency. In milliseconds. */
const TOLERANCE = 30_000
const BEIJING_OFFSET = 8 * 60

/** How far the server's clock is ahead of the phone's, in milliseconds. */
let ahead = 0
/** Adjusts the clock by the `Date` header of a response, which servers of another origin may hide. */
export function adjustClock(date: string | null): void {
  const difference = Date.parse(date ?? '') - Date.now()
  if (!Number.isNaN(difference)) ahead = Math.abs(difference) > TOLERANCE ? difference : 0
}

/** Returns the current Beijing time, which can be compared with `dayjs(time)` of a time from the server. */
export const currentTime = (): Dayjs => {
  const here = new Date(Date.now() + ahead)
  return dayjs(here).add(BEIJING_OFFSET + here.getTimezoneOffset(), 'minute')
}
