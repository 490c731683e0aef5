import { auditStates } from '@/entities/entity'
import type { ApprovalRow } from '@/entities/workflow'
import { approverNames } from '../detail/approverNames'

/** Returns who decides next ("待李慧敏审核"), or who has decided last. Empty where that is the user. */
export function waitsFor({ InstanceAuditStatus, CurrentTasks, ProjectType }: ApprovalRow, user: string): string {
  const [task] = CurrentTasks ?? []
  const state = auditStates[InstanceAuditStatus]
  if (task && state === '已审核') return task.EndUserName
  if (!task || (state !== '未审核' && state !== '审核中')) return ''
  const members = task.WorkFlowInstanceTaskMembers
  return members?.some(({ UserID }) => UserID === user) ? '' : `待${approverNames(members, ProjectType).join('、')}审核`
}
