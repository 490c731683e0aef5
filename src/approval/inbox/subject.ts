import { dayText } from '@/common/dates'
import { changeThreeMoney } from '@/common/money'
import { dateTime } from '@/entities/codecs'
import { parseRecord } from '@/entities/json'
import type { ApprovalRow } from '@/entities/workflow'
import { costOf, factsOf } from '../detail/summary'

/** Returns the amount that is decided on ("¥1,234.50"), or an empty text. */
export const amountOf = ({ JsonData }: ApprovalRow): string => changeThreeMoney(costOf(factsOf(JsonData))?.lines?.[0])

/** Returns the name of the record's project, if it belongs to one. */
export const projectOf = ({ ProjectInfoData }: ApprovalRow): string | undefined => parseRecord<{ Name: string }>(ProjectInfoData)?.Name

/** Returns the name of the record's project for a line below the title, unless the title already contains it. */
export function projectBeside(row: ApprovalRow): string {
  const name = projectOf(row) ?? ''
  return row.InstanceName?.includes(name) ? '' : name
}

/** Returns the kind of the record by its approval template, unless the title already names it ("王建国-请假申请"). */
export function kindOf({ WorkFlowTemplate, InstanceName }: ApprovalRow): string {
  const name = WorkFlowTemplate?.TemplateName ?? ''
  return InstanceName?.includes(name) ? '' : name
}

/**
 * Returns the first time in the summary, with its end if that follows: "2027-01-05 09:00 至 18:00". It distinguishes the requests of a user,
 * which have the same title. Empty where the amount or the kind already does.
 */
export function periodOf(row: ApprovalRow): string {
  if (kindOf(row) || amountOf(row)) return ''
  const times = factsOf(row.JsonData).map(({ lines = [] }) => dateTime.read(lines.join('，')))
  const isTime = (text: string) => /^\d{4}-\d\d-\d\d( \d\d:\d\d)?$/.test(text)
  const first = times.findIndex(isTime)
  const [from = '', to = ''] = first < 0 ? [] : times.slice(first, first + 2).filter(isTime)
  return [from, to === from ? '' : dayText(from) === dayText(to) ? to.slice(11) : to].filter(Boolean).join(' 至 ')
}
