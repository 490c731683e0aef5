/** Formats and compares the server's times, such as "2021-08-01 09:30:00". */

import dayjs, { type ConfigType, type Dayjs } from 'dayjs'
import { type Ref, ref, watch } from 'vue'
import { dateTime } from '@/entities/codecs'
import { currentTime } from '@/utils/clock'
import { between, combineFilters, type Where } from '@/utils/where'

const dayNow = () => currentTime().format('YYYY-MM-DD')
/** Changes at midnight, so that texts which depend on the day are rendered again. */
const midnights = ref(0)
let lastDay = dayNow()
setInterval(() => {
  if (lastDay === dayNow()) return
  lastDay = dayNow()
  midnights.value++
}, 30_000)

/** Returns the current time for texts such as "今天09:30", which an open page updates at midnight. */
function timeOfToday(): Dayjs {
  void midnights.value
  return currentTime()
}

/** Returns the current day. Reactive, so that an open page updates at midnight. */
export const today = (): string => timeOfToday().format('YYYY-MM-DD')

/** Returns the selected day of a page. It is today, also after midnight, until the user selects another day. */
export function useDay(): Ref<string> {
  const day = ref(today())
  watch(today, (now, before) => {
    if (day.value === before) day.value = now
  })
  return day
}

export const tomorrow = (): string => currentTime().add(1, 'day').format('YYYY-MM-DD')

/** Converts a time. A missing one becomes an invalid date; dayjs itself would return the current time. */
export const momentOf = (time: ConfigType): Dayjs => dayjs(time ?? null)

/** Returns the day of a time, or an empty string if the time is missing or invalid. */
export function cutTime(time: string | null | undefined): string {
  const day = dayjs(time || Number.NaN)
  return day.isValid() ? day.format('YYYY-MM-DD') : ''
}

/** Returns the first ten characters of a time, which are its day. Unlike `cutTime`, it ignores time zones. */
export const dayText = (time: unknown): string | null => (typeof time === 'string' && time.length >= 10 ? time.slice(0, 10) : null)

const nearDays: Record<number, string> = { [-1]: '明天', 0: '今天', 1: '昨天', 2: '前天' }

/** Returns "今天09:30" for a time that is less than two days ago or one day ahead, otherwise the time unchanged. */
export function getDateDiff(time: string | null | undefined): string | undefined {
  if (!time) return
  const then = dayjs(time)
  const now = timeOfToday()
  const passed = Math.floor(now.diff(then, 'day', true))
  const name = nearDays[now.startOf('day').diff(then.startOf('day'), 'day')]
  return Math.abs(passed) <= 1 && name ? name + then.format('HH:mm') : time
}

/** Formats a time for cards: "今天09:30", or the date if it isn't recent. Midnight is left out, because it means a day without a time. */
export const formatRelativeTime = (time: unknown): string => (time ? (getDateDiff(dateTime.read(time)) ?? '').replace(/ ?00:00$/, '') : '')

/** Returns the number of days between two days as text, for forms. Returns `undefined` if one of them is missing. */
export const daysBetween = (from?: string, to?: string): string | undefined =>
  from && to ? String(dayjs(to).diff(from, 'day')) : undefined

/** Returns the whole days that have passed since a time. Negative for a time in the future. */
export const overdueDate = (time: string | null | undefined): number => (time ? timeOfToday().diff(dayjs(time), 'day') : 0)

/** Returns a filter for records that were created in a period. Without both days, it matches all records. */
export const DateTime = (from?: string, to?: string): Where => (from && to ? between('CreatedTime', from, to) : combineFilters())
