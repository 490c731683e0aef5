/** Formats and compares dates. */

import dayjs, { type ConfigType } from 'dayjs'
import { momentOf } from '@/common/dates'
import { currentTime } from '@/utils/clock'

const weekdays = '一二三四五六日'
const near: Record<string, string> = { '-2': '前天', '-1': '昨天', 0: '今天', 1: '明天', 2: '后天' }
const midnight = (time: ConfigType) => momentOf(time).startOf('day')

/** Returns the whole days from the second date, by default today, to the first. */
export const getDays = (date: ConfigType, from: ConfigType = currentTime()): number => midnight(date).diff(midnight(from), 'day')

/** Does the same as `getDays`; `null` if a date is missing. */
export const getDays2 = (date: ConfigType, from: ConfigType): number | null => (date && from ? getDays(date, from) : null)

/** Formats a date relative to today: "昨天", "上周五", "02/5" or "2023/12/25". */
export function ifDate(date: ConfigType, now: ConfigType = currentTime()): string {
  const days = getDays(date, now)
  if (Number.isNaN(days)) return ''
  const name = near[days]
  if (name) return name
  const day = dayjs(date)
  /** Number of days since Monday of this week */
  const place = days + ((dayjs(now).day() + 6) % 7)
  const week = { '-1': '上周', 0: '周', 1: '下周' }[Math.floor(place / 7)]
  if (week) return week + weekdays[(day.day() + 6) % 7]
  return day.format(day.isSame(dayjs(now), 'year') ? 'MM/D' : 'YYYY/MM/D')
}

const units: Record<string, number> = { second: 1000, minute: 60_000, hour: 3_600_000, day: 86_400_000 }
/** Returns the time between two dates in milliseconds, or in the given unit with one decimal. */
export const GetDateDiff = (start: ConfigType, end: ConfigType, unit = ''): number =>
  Math.floor((momentOf(end).diff(momentOf(start)) / (units[unit.toLowerCase()] ?? 1)) * 10) / 10

/** Returns the number of days in a date's month. */
export const getTotalDaysOfMonth = (date: ConfigType): number => momentOf(date).daysInMonth()
/** Returns the days of a period, including the first and the last. Returns 0 if a date is invalid. */
export const getDaysOfPeriod = (start: ConfigType, end: ConfigType): number => midnight(end).diff(midnight(start), 'day') + 1 || 0

/** Returns the years from 2000 to 2030. */
export const makeYear = (): number[] => Array.from({ length: 31 }, (_, place) => 2000 + place)
