/** The approval of a record: start it, open it, load its state. */
import { GetDetailCommon } from '@/api/ApprovalFormList'
import { onChange } from '@/common/changes'
import { createGoBack } from '@/common/pages'
import { $tip } from '@/common/tip'
import { type Loaded, useLoad } from '@/components/load'
import { approvalStates, isFree as isFreeState, isRunning } from '@/entities/approvalStates'
import { onReturn } from '@/runtime/page'
import { openPage } from '@/runtime/stack'
import { type Approval, readApproval } from './detail/approval'
import { type StartRequest, startApproval } from './start'

export interface Approvable {
  ID: string
  AuditStatus?: number
  Revision?: unknown
}

/** Whether an approval can be started for a record. Records about money can only be edited in this state. */
export const isFree = ({ AuditStatus }: Pick<Approvable, 'AuditStatus'>): boolean => isFreeState(AuditStatus)

/** Returns why a record can't be changed while its approval is pending. */
export const pendingRefusal = ({ AuditStatus }: Pick<Approvable, 'AuditStatus'>): string | false =>
  isRunning(AuditStatus) && '该数据正在审批中，不能修改或删除'
/** Returns why a record can't be changed after its approval. */
export const finalRefusal = ({ AuditStatus }: Pick<Approvable, 'AuditStatus'>): string | false =>
  AuditStatus === approvalStates.agreed && '该数据已审核，不能修改或删除'

/** "发起审批": asks for template and approvers, starts the approval, and goes back to the previous page. `stays` is for a record in a list. */
export async function sendRecord(record: Approvable, request: Omit<StartRequest, 'PrimaryKeyValue'>, stays = false): Promise<void> {
  if (!isFree(record)) return $tip.toast('该数据已发起审批！')
  const leave = createGoBack()
  const { ID: PrimaryKeyValue, Revision: BaseRevision } = record
  if ((await startApproval({ ...request, PrimaryKeyValue, BaseRevision })) && !stays) leave()
}

/** "查看审批": opens the approval of a record, on the page of its project or of the office. */
export function followRecord(ID: string, { kind, ProjectID, NavToken }: Pick<StartRequest, 'kind' | 'ProjectID' | 'NavToken'>): void {
  const query = { ID, ProjectID, NavToken }
  if (kind === 'office' || kind === 'cost')
    openPage('/pagesOA/WebOA/ApprovalFormList/Detail', { ...query, apiType: 'OrzSysUser', pageType: 'record' })
  else openPage('/pages/WorkSpace/ContractNew/ContractAudit', { ...query, apiType: 'ProSysUser' })
}

/** Loads the approval of a record, and reloads it after changes. `null` if the record has none. */
export function useRecordApproval(record: () => string): Loaded<Approval | null> {
  const loaded = useLoad(async () => {
    const instance = await GetDetailCommon({ ID: record() }, { quiet: true })
    return instance && readApproval(instance)
  })
  onChange(change => {
    if (change.kind === 'stale' && change.id === record()) void loaded.load()
  })
  // Others may have decided meanwhile. The page fetches its record again then, too.
  onReturn(() => loaded.value.value && void loaded.load())
  return loaded
}
