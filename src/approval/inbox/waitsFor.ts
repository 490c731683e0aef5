import { auditStates } from '@/entities/entity'
import type { ApprovalRow } from '@/entities/workflow'

/** The names of the people who decide next, or of the last one who agreed. */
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
