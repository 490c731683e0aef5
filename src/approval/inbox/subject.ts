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
  const times = factsOf(row.JsonData).map(({ label, lines = [] }) => ({ label, time: dateTime.read(lines.join('，')) }))
  const first = times.findIndex(({ time }) => /^\d{4}-\d\d-\d\d( \d\d:\d\d)?$/.test(time))
  const [start, next] = first < 0 ? [] : times.slice(first)
  if (!start) return ''
  // Another date may follow, which has nothing to do with the first one.
  const end = next?.label === start.label.replace('开始', '结束') && next.time > start.time ? next.time : ''
  return [start.time, dayText(start.time) === dayText(end) ? end.slice(11) : end].filter(Boolean).join(' 至 ')
}
