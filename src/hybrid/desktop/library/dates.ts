/** Days as people say them, and how many lie between two. */

import dayjs, { type ConfigType } from 'dayjs'
import { momentOf } from '@/common/dates'
import { currentTime } from '@/utils/clock'

const weekdays = '一二三四五六日'
const near: Record<string, string> = { '-2': '前天', '-1': '昨天', 0: '今天', 1: '明天', 2: '后天' }
const midnight = (time: ConfigType) => momentOf(time).startOf('day')

/** Whole days from the second date to the first; from today by default. */
export const getDays = (date: ConfigType, from: ConfigType = currentTime()): number => midnight(date).diff(midnight(from), 'day')

/** The same; nothing while one of them is missing. */
export const getDays2 = (date: ConfigType, from: ConfigType): number | null => (date && from ? getDays(date, from) : null)

/** "昨天", "上周五", "02/5" or "2023/12/25"; nothing for what is no time. */
export function ifDate(date: ConfigType, now: ConfigType = currentTime()): string {
  const days = getDays(date, now)
  if (Number.isNaN(days)) return ''
  const name = near[days]
  if (name) return name
  const day = dayjs(date)
  /** From Monday of this week on. */
  const place = days + ((dayjs(now).day() + 6) % 7)
  const week = { '-1': '上周', 0: '周', 1: '下周' }[Math.floor(place / 7)]
  if (week) return week + weekdays[(day.day() + 6) % 7]
  return day.format(day.isSame(dayjs(now), 'year') ? 'MM/D' : 'YYYY/MM/D')
}

const units: Record<string, number> = { second: 1000, minute: 60_000, hour: 3_600_000, day: 86_400_000 }
/** The time between two, cut after the first decimal of the unit. */
export const GetDateDiff = (start: ConfigType, end: ConfigType, unit = ''): number =>
  Math.floor((momentOf(end).diff(momentOf(start)) / (units[unit.toLowerCase()] ?? 1)) * 10) / 10

export const getTotalDaysOfMonth = (date: ConfigType): number => momentOf(date).daysInMonth()
/** Both days count. */
export const getDaysOfPeriod = (start: ConfigType, end: ConfigType): number => getDays(end, start) + 1

/** Years to choose from. */
export const makeYear = (): number[] => Array.from({ length: 31 }, (_, place) => 2000 + place)
