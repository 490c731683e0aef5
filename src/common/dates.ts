/** The server's times ("2021-08-01 09:30:00") as the pages show them. */

import dayjs, { type ConfigType, type Dayjs } from 'dayjs'
import { customRef, type Ref, ref, watch } from 'vue'
import { dateTime } from '@/entities/codecs'
import { currentTime } from '@/utils/clock'
import { between, combineFilters, type Where } from '@/utils/where'

const dayNow = () => currentTime().format('YYYY-MM-DD')
const currentDay = customRef<string>((track, trigger) => {
  let last = dayNow()
  setInterval(() => {
    if (last === dayNow()) return
    last = dayNow()
    trigger()
  }, 30_000)
  return {
    get() {
      track()
      return dayNow()
    },
    set: () => {}
  }
})
/** Reactive: a page that stays open follows midnight. */
export const today = (): string => currentDay.value

/** The day that a page shows: today, until its user chooses another. */
export function useDay(): Ref<string> {
  const day = ref(today())
  watch(today, (now, before) => {
    if (day.value === before) day.value = now
  })
  return day
}

export const tomorrow = (): string => currentTime().add(1, 'day').format('YYYY-MM-DD')

/** Invalid for a missing time, which dayjs would take for now. */
export const momentOf = (time: ConfigType): Dayjs => dayjs(time ?? null)

/** The day of a time, empty where there is none. */
export function cutTime(time: string | null | undefined): string {
  const day = dayjs(time || Number.NaN)
  return day.isValid() ? day.format('YYYY-MM-DD') : ''
}

/** The day as the text itself names it. */
export const dayText = (time: unknown): string | null => (typeof time === 'string' && time.length >= 10 ? time.slice(0, 10) : null)

const nearDays: Record<number, string> = { [-1]: '明天', 0: '今天', 1: '昨天', 2: '前天' }

/** "今天09:30" for times less than two days ago or one ahead, else the time as it is. */
export function getDateDiff(time: string | null | undefined): string | undefined {
  if (!time) return
  const then = dayjs(time)
  const passed = Math.floor(currentTime().diff(then, 'day', true))
  const name = nearDays[currentTime().startOf('day').diff(then.startOf('day'), 'day')]
  return Math.abs(passed) <= 1 && name ? name + then.format('HH:mm') : time
}

/** When something happened, as cards tell it: "今天09:30", and the date once that is some days ago. Midnight stands for a day without a time. */
export const formatRelativeTime = (time: unknown): string => (time ? (getDateDiff(dateTime.read(time)) ?? '').replace(/ ?00:00$/, '') : '')

/** Whole days from one day to another, as the text that forms hold; nothing while one is missing. */
export const daysBetween = (from?: string, to?: string): string | undefined =>
  from && to ? String(dayjs(to).diff(from, 'day')) : undefined

/** Whole days since a time: above 0 once it lies a day back, below for times to come. */
export const overdueDate = (time: string | null | undefined): number => (time ? currentTime().diff(dayjs(time), 'day') : 0)

/** Records created from one day to another; all of them unless both are given. */
export const DateTime = (from?: string, to?: string): Where => (from && to ? between('CreatedTime', from, to) : combineFilters())

/** Text with a date that doesn't wrap at its hyphens. */
export const unbroken = (date: string): string => date.replaceAll('-', '-\u2060')
