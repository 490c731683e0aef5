/** Pages that have to do with an approval, and the way there. */
import { shallowReactive } from 'vue'
import { GetUserWorksAndNaves, TaskRead } from '@/api/ApprovalFormList'
import { $tip } from '@/common/tip'
import { isPage, openPage } from '@/runtime/stack'
import type { Approval } from './approval'

/** Tasks whose amount has been looked at on its own page; only then can they be decided. */
const seen = shallowReactive(new Set<string>())
export const isSeen = ({ task }: Approval): boolean => seen.has(task?.TaskID ?? '')

export async function openAmount({ InstanceID, PrimaryKeyValue, TaskForm, task }: Approval, ProjectID: string): Promise<void> {
  await TaskRead({ ID: InstanceID })
  seen.add(task?.TaskID ?? '')
  openPage('/pages/WorkSpace/ConsultingAudit/ApprovalComments', { ProjectID, PrimaryKeyValue, title: TaskForm?.Name })
}

/** The office's lines of business whose projects have a menu of their own, by `ProjectType`, and where its pages lie. */
const lines: Record<number, { Pid: string; folders: string[] }> = {
  1: { Pid: 'CostPro', folders: ['WorkSpace'] },
  2: { Pid: 'BidPro', folders: ['ZbWorkSpace', 'WorkSpace'] }
}
export const hasProject = ({ ProjectType }: Approval): boolean => ProjectType in lines

/** Opens the part of the project that the record stands in. */
export async function openProject({ InstanceID, ProjectType, ProjectInfo_ID = '', NavToken }: Approval): Promise<void> {
  const { Pid = '', folders = [] } = lines[ProjectType] ?? {}
  await TaskRead({ ID: InstanceID })
  const entry = (await GetUserWorksAndNaves({ Pid, ProjectInfo_ID })).find(entry => entry.NavToken === NavToken)
  // The page bears the name of its folder.
  const path = folders.map(folder => `/pagesOA/${folder}${entry?.Url}/${entry?.Url.split('/').at(-1)}`).find(isPage)
  if (entry && path) openPage(path, { Name: entry.Name, ProjectInfo_ID })
  else $tip.toast('没有查到相关菜单')
}
