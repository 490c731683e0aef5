import { number, text } from './codecs'
import { defineEntity, type RecordOf } from './entity'

/** A report of a day, a week or a month. */
export const monthlyReport = defineEntity('ProjectMonthly', {
  Name: text,
  /** In the day, week or month that it covers. */
  RecordTime: text,
  RecordType: text,
  Weather: text,
  /** Its body, as markup. */
  FormData: text,
  /** 0 was filled in as a form, 1 written freely. */
  UIType: number
})
export type MonthlyReport = RecordOf<typeof monthlyReport.fields>
