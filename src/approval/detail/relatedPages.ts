/** Opens the pages that belong to an approval: the amount of a payment, and the record's project. */
import { shallowReactive } from 'vue'
import { GetUserWorksAndNaves, TaskRead } from '@/api/ApprovalFormList'
import { openStage } from '@/common/menu'
import { lineTypes } from '@/common/menuTables'
import { $tip } from '@/common/tip'
import { parseRecord } from '@/entities/json'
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
