/**
 * The present time. The server's times are Beijing's and have no zone, while a phone may stand in another zone, or be set wrong.
 */
import dayjs, { type Dayjs } from 'dayjs'

/** Below this, a difference comes from the line. */
const TOLERANCE = 30_000
const BEIJING_OFFSET = 8 * 60

/** How far the server's clock is ahead of the phone's, in milliseconds. */
let ahead = 0
/** Takes the `Date` header of a response. Servers of another origin may hide it. */
export function adjustClock(date: string | null): void {
  const difference = Date.parse(date ?? '') - Date.now()
  if (!Number.isNaN(difference)) ahead = Math.abs(difference) > TOLERANCE ? difference : 0
}

/** What clocks in Beijing show now, comparable with `dayjs(time)` of a time from the server. */
export const currentTime = (): Dayjs => {
  const here = new Date(Date.now() + ahead)
  return dayjs(here).add(BEIJING_OFFSET + here.getTimezoneOffset(), 'minute')
}
