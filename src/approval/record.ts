/** The approval of a record: start it, open it, load its state. */
import { GetDetailCommon } from '@/api/ApprovalFormList'
import { onChange } from '@/common/changes'
import { createGoBack } from '@/common/pages'
import { $tip } from '@/common/tip'
import { type Loaded, useLoad } from '@/components/load'
import { isFree as isFreeState, isRunning } from '@/entities/approvalStates'
import { openPage } from '@/runtime/stack'
import { type Approval, readApproval } from './detail/approval'
import { type StartRequest, startApproval } from './start'

export interface Approvable {
  ID: string
  AuditStatus?: number
}

/** Whether a record can be sent into an approval; where money is concerned, only then can it be changed. */
export const isFree = ({ AuditStatus }: Pick<Approvable, 'AuditStatus'>): boolean => isFreeState(AuditStatus)

/** Whether its approvers are at it; the user is then told that the record has to stay as it is. */
export function refusesChange({ AuditStatus }: Pick<Approvable, 'AuditStatus'>): boolean {
  const isDeciding = isRunning(AuditStatus)
  if (isDeciding) $tip.toast('该数据正在审批中，不能修改或删除')
  return isDeciding
}

/** "发起审批": asks for the way, starts, and goes back to the page below; `stays` is for a record in a list. */
export async function sendRecord(record: Approvable, request: Omit<StartRequest, 'PrimaryKeyValue'>, stays = false): Promise<void> {
  if (!isFree(record)) return $tip.toast('该数据已发起审批！')
  const leave = createGoBack()
  if ((await startApproval({ ...request, PrimaryKeyValue: record.ID })) && !stays) leave()
}

/** "查看审批": opens the approval of a record that was sent into one; else the user is told so in the words of its page. */
export function followRecord(
  { ID, AuditStatus }: Approvable,
  place: Pick<StartRequest, 'ProjectID' | 'NavToken'>,
  unsent = '该条数据未提交审批！'
): void {
  if (!AuditStatus) $tip.toast(unsent)
  else openPage('/pages/WorkSpace/ContractNew/ContractAudit', { ...place, ID, apiType: 'ProSysUser' })
}

/** The approval of a record, as it is now; `null` while there is none. */
export function useRecordApproval(record: () => string): Loaded<Approval | null> {
  const loaded = useLoad(async () => {
    const instance = await GetDetailCommon({ ID: record() }, { quiet: true })
    return instance && readApproval(instance)
  })
  onChange(change => {
    if (change.kind === 'stale' && change.id === record()) void loaded.load()
  })
  return loaded
}
