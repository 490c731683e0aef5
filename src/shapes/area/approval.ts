/** How a record of an area goes into an approval, and how the user follows it there. */
import { followRecord, sendRecord } from '@/approval/record'
import { type Action, type AnyRow, type Area, nameOf } from './area'

function summary({ entity, approval }: Area, record: AnyRow): Record<string, unknown> {
  const rows = approval?.rows.map(([caption, from]) => [caption, typeof from === 'function' ? from(record) : entity.show(record, from)])
  return { ...Object.fromEntries(rows ?? []), 附件: record.AnnexFile, ID: record.ID }
}

export function approvalActions(area: Area): Action[] {
  const { approval } = area
  if (!approval) return []
  const { kind, table, unsent } = approval
  return [
    {
      text: '发起审批',
      run: (record, { projectID: ProjectID, NavToken }) =>
        sendRecord(record, {
          ...{ kind, TableName: table, ProjectID, NavToken },
          InstanceName: nameOf(area, record),
          JsonData: summary(area, record)
        })
    },
    { text: '查看审批', run: (record, { projectID: ProjectID, NavToken }) => followRecord(record, { ProjectID, NavToken }, unsent) }
  ]
}
