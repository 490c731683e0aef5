/** Opens the pages that belong to an approval: the amount of a payment, the record, and its project. */
import { shallowReactive } from 'vue'
import { GetDetailCommon, GetUserWorksAndNaves, TaskRead } from '@/api/ApprovalFormList'
import { GetProjectContractDetail } from '@/api/ContractNew'
import { projectInfo as getProjectMenu } from '@/api/menu'
import { filterUrl, filterUrlParmas, openEntry, openStage } from '@/common/menu'
import { lineTypes } from '@/common/menuTables'
import { $tip } from '@/common/tip'
import { approvalStates } from '@/entities/approvalStates'
import { contract } from '@/entities/contract'
import { parseRecord } from '@/entities/json'
import type { MenuEntry } from '@/entities/menu'
import type { Query } from '@/runtime/address'
import { openPage } from '@/runtime/stack'
import type { Approval } from './approval'

/** IDs of the tasks whose payment page the user has seen. Only these can be decided. */
export const seenPayments = shallowReactive(new Set<string | undefined>())
export const isSeen = ({ task }: Approval): boolean => seenPayments.has(task?.TaskID)

export async function openAmount({ InstanceID, PrimaryKeyValue, TaskForm, task }: Approval, ProjectID: string): Promise<void> {
  await $tip.withLoading(TaskRead({ ID: InstanceID }))
  openPage('/pages/WorkSpace/ConsultingAudit/ApprovalComments', { ProjectID, PrimaryKeyValue, title: TaskForm?.Name, TaskID: task?.TaskID })
}

/** The business lines whose approvals have a link to the project, with their names on the server. */
const lines: Record<number, string> = { [lineTypes.cost]: 'CostPro', [lineTypes.bid]: 'BidPro' }
export const hasProject = ({ ProjectType }: Approval): boolean => ProjectType in lines

/** Opens the page of the project that contains the record. */
export async function openProject(approval: Approval): Promise<void> {
  const { InstanceID, ProjectType, ProjectInfo_ID = '', ProjectInfoData, Organization_ID, NavToken } = approval
  const reading = TaskRead({ ID: InstanceID }).then(() => GetUserWorksAndNaves({ Pid: lines[ProjectType] ?? '', ProjectInfo_ID }))
  const menu = await $tip.withLoading(reading)
  const entry = menu.find(entry => entry.NavToken === NavToken)
  const project = parseRecord<{ Name: string }>(ProjectInfoData)
  if (entry) openStage({ ID: ProjectInfo_ID, Name: project?.Name, ProjectType, Organization_ID }, entry)
  else $tip.toast('没有查到相关菜单')
}

/** Returns the query for the pages of a project's record. They read the IDs from different parameters. */
export const recordQuery = (entry: MenuEntry, ID: string | undefined, project: string, projectName?: string): Query => ({
  ProjectInfo_ID: project,
  ProjectID: project,
  projectID: project,
  projectName,
  ID,
  Title: entry.Name,
  Name: entry.Name,
  NavToken: entry.Token || entry.NavToken
})
/** Opens a record of a project. `entry` is the menu entry of its type. */
export function openRecord(entry: MenuEntry, query: Query): void {
  // For meetings, the record's page is at the path of the list.
  const page = filterUrl(entry.Url, 'pages', entry.Name !== '会议管理')
  openEntry(page.includes('OtherUp') ? '/pages/WorkSpace/OtherUp/planDetail/toApproval/viewTask' : page, entry, query)
}

/** A rejected payment is applied for again instead. Tasks and report files can't be edited on phones. */
const uneditable = new Set(['ProjectContractPayRecords', 'ProjectOthers', 'ProjectReportFiles'])
const contractTables = new Set(['ProjectContracts', 'ProjectContractBalances'])
/**
 * Whether the approval of a project's record was rejected or returned, so that the user has to correct the record. After that, the record
 * has a newer approval.
 */
export async function isToCorrect(approval: Approval): Promise<boolean> {
  const { isOwn, InstanceID, InstanceAuditStatus, PrimaryKeyValue, ProjectType, ProjectInfo_ID, TableName } = approval
  const isRejected = isOwn && InstanceAuditStatus === approvalStates.rejected
  if (!isRejected || ProjectType || !ProjectInfo_ID || uneditable.has(TableName)) return false
  const latest = await GetDetailCommon({ ID: PrimaryKeyValue }, { quiet: true }).catch(() => undefined)
  return !latest || latest.InstanceID === InstanceID
}

/** Contracts can only be edited in the ledger of their type. Their approval may have been started in a read-only one. */
async function findLedger(menu: readonly MenuEntry[], ProjectInfo_ID: string, ID: string): Promise<MenuEntry | undefined> {
  const { DataType = 0 } = contract.read(await GetProjectContractDetail({ ProjectInfo_ID, ID }))
  return menu.find(entry => /\/ContractNew(\/|$)/.test(entry.Url ?? '') && Number(filterUrlParmas(entry)?.DataType ?? 0) === DataType)
}

async function findOwnEntry({ TableName, PrimaryKeyValue, ProjectInfo_ID = '', NavToken }: Approval): Promise<MenuEntry | undefined> {
  const { navList, workList } = await getProjectMenu({ type: 0, projectID: ProjectInfo_ID })
  const menu = [...navList, ...workList]
  const ledger = contractTables.has(TableName) ? await findLedger(menu, ProjectInfo_ID, PrimaryKeyValue) : undefined
  return ledger ?? menu.find(({ Token }) => Token === NavToken)
}

/** Opens the record of an approval where the user can edit it. */
export async function openOwnRecord(approval: Approval): Promise<void> {
  const { PrimaryKeyValue, ProjectInfo_ID = '', ProjectInfoData } = approval
  const entry = await $tip.withLoading(findOwnEntry(approval))
  const project = parseRecord<{ Name: string }>(ProjectInfoData)
  if (entry) openRecord(entry, { ...recordQuery(entry, PrimaryKeyValue, ProjectInfo_ID, project?.Name), isCorrection: 1 })
  else $tip.toast('没有查到相关菜单')
}
