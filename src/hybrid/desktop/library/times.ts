/** Formats times, and parts of the server's times such as "2018-10-10T10:10:10". */

import type { ConfigType } from 'dayjs'
import { dayText, momentOf, today } from '@/common/dates'
import { currentTime } from '@/utils/clock'

/** The letters of patterns such as "yyyy-MM-dd hh:mm:ss". */
const letters: Record<string, (time: Date) => number> = {
  y: time => time.getFullYear(),
  Y: time => time.getFullYear(),
  M: time => time.getMonth() + 1,
  d: time => time.getDate(),
  h: time => time.getHours(),
  m: time => time.getMinutes(),
  s: time => time.getSeconds(),
  q: time => Math.ceil((time.getMonth() + 1) / 3),
  S: time => time.getMilliseconds()
}
/** Formats a date by a pattern such as "yyyy-MM-dd hh:mm:ss". Returns an empty string for an invalid date. */
export function formatDate(time: Date, pattern: string): string {
  if (Number.isNaN(time.getTime())) return ''
  return pattern.replaceAll(/([yYMdhmsqS])\1*/g, (run, letter: string) => {
    const number = String(letters[letter]?.(time) ?? '')
    if (/y/i.test(letter)) return number.slice(-run.length)
    return run.length === 1 ? number : number.padStart(2, '0').slice(-2)
  })
}

/** Returns a formatter, which returns an empty string for an invalid time. */
const as =
  (pattern: string) =>
  (time: ConfigType): string => {
    const moment = momentOf(time)
    return moment.isValid() ? moment.format(pattern) : ''
  }
/** Formats a time as "2026-01-31". */
export const FormatTime = as('YYYY-MM-DD')
/** Formats a time as "2026-01-31 09:30:00". */
export const AllFormatTime = as('YYYY-MM-DD HH:mm:ss')
const forServer = as('YYYY-MM-DDTHH:mm:ss')

/** Returns a formatter, which returns `null` if the text is too short. */
const cut =
  (length: number, part: (time: string) => string) =>
  (time: unknown): string | null =>
    typeof time === 'string' && time.length >= length ? part(time) : null

/** Turns a text field into a date field. Leaves it as it is if its text isn't a date, because a date field would drop the text. */
function toDateField(field: HTMLInputElement): void {
  const { type, value } = field
  const [, year, month = '', day = ''] = /^(\d{4})\D(\d\d?)\D(\d\d?)(?!\d)/.exec(value) ?? []
  field.type = 'date'
  field.value = year ? `${year}-${month.padStart(2, '0')}-${day.padStart(2, '0')}` : ''
  if (value && !field.value) Object.assign(field, { type, value })
}

/** Times in the client's formats. */
export const AlDate = {
  /** Formats a time for the server: "2026-01-31T09:30:00". */
  XLT: (time: ConfigType): string | null => forServer(time) || null,
  /** Formats a time of the server as "2026-01-31 09:30:00". */
  XL: cut(19, time => `${time.slice(0, 10)} ${time.slice(11, 19)}`),
  /** Formats a time of the server as "2026-01-31 09:30". */
  LDate: cut(16, time => `${time.slice(0, 10)} ${time.slice(11, 16)}`),
  /** Formats a time of the server as "2026-01-31". */
  Date: dayText,
  /** Formats a time of the server as "01-31". */
  SDate: (time: unknown): string => dayText(time)?.slice(5) ?? '',
  /** Formats a time of the server as "09:30". */
  time: cut(16, time => time.slice(11, 16)),
  /** Returns today as "2026-01-31". */
  getNowFormatDate: today,
  /** Formats a time as "2026年01月31日". */
  getFormatDate: as('YYYY年MM月DD日'),
  /** Returns the current time as "2026-01-31 09:30:00". */
  getNowTime: (): string => AllFormatTime(currentTime().toDate()),
  /** Returns the date a number of days from now. */
  getDate: (days: number): Date => currentTime().add(days, 'day').toDate(),
  /** Turns the page's inputs of the class `form-date` into date fields. */
  init(): void {
    document.querySelectorAll<HTMLInputElement>('input.form-date').forEach(toDateField)
  }
}
