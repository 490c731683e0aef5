/** The approval of an area's records: start it, and open it. */
import { followRecord, isFree, sendRecord } from '@/approval/record'
import { $tip } from '@/common/tip'
import { officeEntry } from '@/components/frame/organisation'
import { summarize } from '@/entities/summary'
import { type Action, type Area, nameOf } from './area'
import { ownerOf } from './navigation'

/** Returns the token of the area's entry in the office's menu; empty if it has none. */
const officeToken = async ({ approval, pages }: Area): Promise<string> =>
  (await officeEntry(approval?.entry ?? pages.folder.split('/').at(-1) ?? ''))?.NavToken ?? ''

/** Returns 发起审批 and 查看审批. */
export function approvalActions(area: Area, stays = false): Action[] {
  const { approval, entity, api } = area
  // The empty array lets `standardActions` slice and spread the result without a check.
  if (!approval) return []
  // A `kind` in the area's approval wins; otherwise the api decides between office and project.
  const { kind = api.ofOrganisation ? 'office' : 'project', table, rows, title } = approval
  const start: Action = {
    text: '发起审批',
    when: isFree,
    async run(record, at) {
      // With the title "合同" and a record named "A", `InstanceName` is "合同-A"; an empty part is
      // dropped together with its hyphen. 附件 and `ID` follow the summary, so they replace entries
      // with the same keys. Only office approvals look up a token in the menu, which is an empty
      // string if no entry matches.
      const request = {
        kind,
        TableName: table,
        InstanceName: [typeof title === 'function' ? title(record) : title, nameOf(area, record)].filter(Boolean).join('-'),
        JsonData: { ...summarize(entity, record, rows), 附件: record.AnnexFile, ID: record.ID },
        ProjectID: ownerOf(area, at),
        Organization_ID: at.organisation,
        NavToken: kind === 'office' ? await $tip.withLoading(officeToken(area)) : at.token
      }
      return sendRecord(record, request, stays)
    }
  }
  const follow: Action = {
    text: '查看审批',
    duringApproval: true,
    when: ({ AuditStatus }) => AuditStatus,
    run: ({ ID }, at) => followRecord(ID, { kind, ProjectID: ownerOf(area, at), NavToken: at.token })
  }
  // The order matters: `standardActions` takes the first entry as `start`.
  return [start, follow]
}
