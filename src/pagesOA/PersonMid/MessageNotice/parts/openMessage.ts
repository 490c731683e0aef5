/**
 * Opens the subject of a message: an approval, a stage, a task or a record. It belongs to the message's project, even if another one is
 * open.
 */
import { openRecord, recordQuery } from '@/approval/detail/relatedPages'
import { openEntry, openStage } from '@/common/menu'
import { lineTypes } from '@/common/menuTables'
import { parseRecord } from '@/entities/json'
import type { MenuEntry } from '@/entities/menu'
import { messageTypes, type SystemMessage } from '@/entities/message'
import type { Query } from '@/runtime/address'
import { loginUser, mode } from '@/store/keys'

interface Target {
  ID?: string
  InstanceID?: string
  /** Set if the record is in an approval. */
  HideData?: unknown
}

const office = '/pagesOA/WebOA/ApprovalFormList/Detail'
const project = '/pages/WorkSpace/ConsultingAudit/Detail'

/** Whether the record belongs to an organisation, not to a project. Its approval then offers the organisation's members. */
const isOfOffice = ({ ProjectInfo_ID }: SystemMessage) => loginUser.value?.Organizations?.some(({ ID }) => ID === ProjectInfo_ID)

/** Opens the message's subject. Returns whether it was an approval. */
export function openMessage(message: SystemMessage): boolean {
  const entry = parseRecord<MenuEntry & { ID?: string }>(message.Module)
  if (!entry) return false
  const target: Target = parseRecord(message.ModuleInfo) ?? {}
  const { ProjectInfo_ID, MessageType, Title } = message
  const projectName = isOfOffice(message) ? undefined : message.ProjectName
  const ProjectType = message.ProjectType ?? lineTypes.cost
  const NavToken = entry.Token || entry.NavToken

  const approval: Query = { ID: target.InstanceID, ProjectID: ProjectInfo_ID, projectName, NavToken, pageType: 'qzFlowOfWorkYWL' }
  if (MessageType === messageTypes.approval && target.InstanceID) {
    const ofOffice = isOfOffice(message) || ProjectType > 0
    const page = ofOffice || mode.value === 'OA' ? office : project
    openEntry(page, { Url: '' }, { ...approval, apiType: isOfOffice(message) ? 'OrzSysUser' : 'ProSysUser' })
    return true
  }
  if (ProjectType > 0) {
    const { ProjectName: Name, Organization_ID } = message
    openStage({ ID: ProjectInfo_ID, Name, ProjectType, Organization_ID }, entry)
    return false
  }

  const record = recordQuery({ ...entry, Name: entry.Name || Title }, target.ID || entry.ID, ProjectInfo_ID, projectName)
  const page = entry.Url?.includes('OtherUp') ? '/pages/WorkSpace/OtherUp/planDetail/toApproval/toApproval' : project
  if (target.HideData) openEntry(page, entry, { ...record, ...approval, apiType: 'ProSysUser' })
  else openRecord(entry, record)
  return false
}
