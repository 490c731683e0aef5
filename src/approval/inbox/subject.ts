import { changeThreeMoney } from '@/common/money'
import { parseRecord } from '@/entities/json'
import type { ApprovalRow } from '@/entities/workflow'
import { costOf, factsOf } from '../detail/summary'

/** Returns the amount that is decided on ("¥1,234.50"), or an empty text. */
export const amountOf = ({ JsonData }: ApprovalRow): string => changeThreeMoney(costOf(factsOf(JsonData))?.lines?.[0])

/** Returns the name of the record's project, if it belongs to one. */
export const projectOf = ({ ProjectInfoData }: ApprovalRow): string | undefined => parseRecord<{ Name: string }>(ProjectInfoData)?.Name

/** Returns the kind of the record by its approval template, unless the title already names it ("王建国-请假申请"). */
export function kindOf({ WorkFlowTemplate, InstanceName }: ApprovalRow): string {
  const name = WorkFlowTemplate?.TemplateName ?? ''
  return InstanceName?.includes(name) ? '' : name
}
