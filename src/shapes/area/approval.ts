/** How a record of an area goes into an approval, and how the user follows it there. */
import { followRecord, sendRecord } from '@/approval/record'
import { summary } from '../blocks/blocks'
import { type Action, type Area, nameOf } from './area'
import { ownerOf } from './ways'

export function approvalActions(area: Area, stays = false): Action[] {
  const { approval, entity, api } = area
  if (!approval) return []
  const { kind = api.ofOrganisation ? 'office' : 'project', table, rows, title, token, unsent } = approval
  const start: Action = {
    text: '发起审批',
    run(record, at) {
      const request = {
        kind,
        TableName: table,
        InstanceName: title ?? nameOf(area, record),
        JsonData: { ...summary(record, rows, entity.fields), 附件: record.AnnexFile, ID: record.ID },
        ProjectID: ownerOf(area, at),
        NavToken: token ? (token() ?? '') : at.token
      }
      return sendRecord(record, request, stays)
    }
  }
  const follow: Action = {
    text: '查看审批',
    run: (record, at) => followRecord(record, { ProjectID: ownerOf(area, at), NavToken: at.token }, unsent)
  }
  return [start, follow]
}
