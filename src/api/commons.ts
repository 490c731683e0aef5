/** Lookups that many areas share: roles, members, settings, workflows, codes. */
import type { FileRecord } from '@/entities/file'
import type { OrzMember, ProjectMember } from '@/entities/user'
import type { WorkflowTemplate } from '@/entities/workflow'
import { as, done, type Figure, get, listOf, named, paged, post, postAction, putAction, rows, settings } from './endpoint'

export const getProRole = get('/api/Pro/Gobal/{id}/Role', named)
export const getOrzRole = get('/api/Orz/Gobal/{id}/Role', named)

export const getDepartment = get('/api/Pro/Gobal/{projectID}/Depart', named)
export const getOrzDepart = get('/api/Orz/Gobal/{id}/Depart', named)

export const getSysUserInfo = get('/api/Pro/Gobal/{id}/Member', listOf<ProjectMember>())
export const getOrzMember = get('/api/Orz/Gobal/{id}/Member', listOf<OrzMember>())

/** `projectID` is the organisation's ID. */
export const getOrzSetting = get('/api/Orz/Gobal/{projectID}/OrzSetting', settings)
export const Setting = get.bare('/api/Pro/Gobal/{ProjectID}/Setting', settings)
export const GetDepartStamp = get('/api/Pro/Gobal/{ProjectID}/GetDepartStamp', named)
export const getFlowTemplate = get('/api/SystemWorkFlowTemplate/', listOf<WorkflowTemplate>())
/** `ProjectID` is the organisation's ID. */
export const getProject = get('/api/Orz/{ProjectID}/ProjectInfo/ProjectList', paged)

export const getSysSetting = get.bare('/api/SysSetting', settings)
export const GetSysOrganization = get('/api/SysOrganization', named)

export const getProjectType = get.bare('/api/Enum/ProjectType', as<Record<string, string>>())
/** `ProjectID` is the short code. */
export const getShortUrl = get.bare('/api/ShortUrl/{ProjectID}', as<{ LongUrl?: string }>())
export const GetTransferOrz = get('/api/CurrentUser/TransferOrz/{OrganizationsID}')
export const ImageWaterMark = post('/api/File/ImageWaterMark', as<FileRecord[]>())

/** Archives the attachments of a record in the documents. `Url` is the name of its record type ("ProjectSideStation"). */
export const AutoArchive = putAction.apart('/api/Pro/{ProjectID}/{Url}/{ID}/AutoArchive')
export const HandleArchive = postAction('/api/Pro/{ProjectID}/{Url}/{ID}/File/{selectID}', done)

export const getHazardSource = get.bare('/api/Pro/{projectID}/HazardSource/', named)
export const getProjectFileClass = get.bare('/api/Pro/{projectID}/ProjectFileClass', named)
export const getProjectFiles = get('/api/Pro/{projectID}/ProjectFiles', rows)

export const ProjectQSbyLevel = get('/api/{projectID}/Report/ProjectQSbyLevel', listOf<Figure>())
export const ProjectQSbySubProject = get('/api/{projectID}/Report/ProjectQSbySubProject', listOf<Figure>())

type Time = string | null
/** Planned and actual dates. */
export interface Milestone {
  Name: string
  PlanBeginDate?: Time
  PlanEndDate?: Time
  ActualStartDate?: Time
  ActualEndDate?: Time
}
export const GetMilestone = post('/api/ProjectReportV2/GetMilestone', listOf<Milestone>())

/** The amount of a contract, and the amounts that changes and agreements have added. */
export interface ContractAmounts {
  Name: string
  ContractAmount?: number
  AlterationAmount?: number
  AgreementAmount?: number
}
export const getContractPayment = get('/api/ProjectReportV2/NewContractPayment', listOf<ContractAmounts>())
export const getProjectDynamic = get('/api/{ProjectInfo_ID}/ProjectReport/ProjectDynamic', rows)
