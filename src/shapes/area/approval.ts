/** How a record of an area goes into an approval, and how the user follows it there. */

import { startApproval } from '@/approval/start'
import { wayBack } from '@/common/pages'
import { $tip } from '@/common/tip'
import { openPage } from '@/runtime/stack'
import { type Action, type AnyRow, type Area, nameOf } from './area'

/** Never sent, refused or revoked. */
const free = [0, 4, 5]

function summary({ entity, approval }: Area, record: AnyRow): Record<string, unknown> {
  const rows = approval?.rows.map(([caption, from]) => [caption, typeof from === 'function' ? from(record) : entity.show(record, from)])
  return { ...Object.fromEntries(rows ?? []), 附件: record.AnnexFile, ID: record.ID }
}

export function approvalActions(area: Area): Action[] {
  const { approval } = area
  if (!approval) return []
  const start: Action = {
    text: '发起审批',
    async run(record, { projectID, NavToken }) {
      if (!free.includes(record.AuditStatus ?? 0)) return $tip.toast('该数据已发起审批！')
      const leave = wayBack()
      const started = await startApproval({
        kind: approval.kind,
        TableName: approval.table,
        PrimaryKeyValue: record.ID,
        InstanceName: nameOf(area, record),
        JsonData: summary(area, record),
        ProjectID: projectID,
        NavToken
      })
      if (started) leave()
    }
  }
  const follow: Action = {
    text: '查看审批',
    run({ ID, AuditStatus }, { projectID, NavToken }) {
      if (!AuditStatus) return $tip.toast(approval.unsent ?? '该条数据未提交审批！')
      openPage('/pages/WorkSpace/ContractNew/ContractAudit', { ID, ProjectID: projectID, apiType: 'ProSysUser', NavToken })
    }
  }
  return [start, follow]
}
