import { auditStates } from '@/entities/entity'
import type { ApprovalRow } from '@/entities/workflow'
import { approverNames } from '../detail/approverNames'

/** Returns who decides next ("待李慧敏审核"), or who has decided last ("李慧敏审核"). Empty where that is the user. */
export function waitsFor({ InstanceAuditStatus, CurrentTasks, ProjectType }: ApprovalRow, user: string): string {
  const tasks = CurrentTasks ?? []
  const [task] = tasks
  const state = auditStates[InstanceAuditStatus]
  if (task && state === '已审核') return task.EndUserName && task.EndUserName !== '[]' ? `${task.EndUserName}审核` : ''
  if (!task || (state !== '未审核' && state !== '审核中')) return ''
  // Several steps can be open at once.
  const members = tasks.map(({ WorkFlowInstanceTaskMembers }) => WorkFlowInstanceTaskMembers ?? [])
  if (members.flat().some(({ UserID }) => UserID === user)) return ''
  const names = members.flatMap(step => approverNames(step, ProjectType))
  return `待${[...new Set(names)].join('、')}审核`
}
