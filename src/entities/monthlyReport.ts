import { number, text } from './codecs'
import { defineEntity, type RecordOf } from './entity'

/** A report of a day, a week or a month. */
export const monthlyReport = defineEntity('ProjectMonthly', {
  Name: text,
  /** A date in the period that the report covers. */
  RecordTime: text,
  RecordType: text,
  Weather: text,
  /** Its body, as markup. */
  FormData: text,
  /** 0 for a form, 1 for free text. */
  UIType: number
})
export type MonthlyReport = RecordOf<typeof monthlyReport.fields>
