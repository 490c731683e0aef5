/** Times as the client writes them, and parts of those that the server sends: "2018-10-10T10:10:10". */

import type { ConfigType } from 'dayjs'
import { dayText, momentOf, today } from '@/common/dates'
import { currentTime } from '@/utils/clock'

/** The letters of the client's patterns: "yyyy-MM-dd hh:mm:ss". */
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
/** A single letter stands for the number as it is, several for its last digits; of the year each letter is a digit. */
export const formatDate = (time: Date, pattern: string): string =>
  pattern.replaceAll(/([yYMdhmsqS])\1*/g, (run, letter: string) => {
    const number = String(letters[letter]?.(time) ?? '')
    if (/y/i.test(letter)) return number.slice(-run.length)
    return run.length === 1 ? number : number.padStart(2, '0').slice(-2)
  })

/** Nothing for what is no time. */
const as =
  (pattern: string) =>
  (time: ConfigType): string => {
    const moment = momentOf(time)
    return moment.isValid() ? moment.format(pattern) : ''
  }
export const FormatTime = as('YYYY-MM-DD')
export const AllFormatTime = as('YYYY-MM-DD HH:mm:ss')
const forServer = as('YYYY-MM-DDTHH:mm:ss')

/** Nothing of a text that is too short to have the part. */
const cut =
  (length: number, part: (time: string) => string) =>
  (time: unknown): string | null =>
    typeof time === 'string' && time.length >= length ? part(time) : null

export const AlDate = {
  /** As the server takes it. */
  XLT: (time: ConfigType): string | null => forServer(time) || null,
  XL: cut(19, time => `${time.slice(0, 10)} ${time.slice(11, 19)}`),
  LDate: cut(16, time => `${time.slice(0, 10)} ${time.slice(11, 16)}`),
  Date: dayText,
  SDate: (time: unknown): string => dayText(time)?.slice(5) ?? '',
  time: cut(16, time => time.slice(11, 16)),
  getNowFormatDate: today,
  getFormatDate: as('YYYY年MM月DD日'),
  getNowTime: (): string => AllFormatTime(currentTime().toDate()),
  /** So many days from now. */
  getDate: (days: number): Date => currentTime().add(days, 'day').toDate(),
  /** Lets people choose the day in the page's fields for one. */
  init(): void {
    for (const field of document.querySelectorAll<HTMLInputElement>('input.form-date')) field.type = 'date'
  }
}
