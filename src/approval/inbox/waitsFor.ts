import { auditStates } from '@/entities/entity'
import type { ApprovalRow } from '@/entities/workflow'

/** Who is to decide on an approval, or has agreed last. */
export function waitsFor({ InstanceAuditStatus, CurrentTasks, ProjectType }: ApprovalRow): string {
  const [task] = CurrentTasks ?? []
  if (!task) return ''
  switch (auditStates[InstanceAuditStatus]) {
    case '未审核':
    case '审核中': {
      const names = (task.WorkFlowInstanceTaskMembers ?? []).flatMap(({ UserName }) => UserName || []).join('、')
      return names || (ProjectType === 0 ? '所有人员' : '部门主管')
    }
    case '已审核':
      return task.EndUserName
    default:
      return ''
  }
}
