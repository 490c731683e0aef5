/** How approvals differ by kind of record: their templates, and the fields that place them. */
import { getSystemWorkFlowTemplate as getOfficeTemplates } from '@/api/OrzContractIndex'
import { getSystemWorkFlowTemplate } from '@/api/OtherUp'
import { GetNotNavToken } from '@/api/ReviewPro'
import { type WorkflowTemplate, workflowTypes } from '@/entities/workflow'
import { currentScope } from '@/store/currentScope'
import { menuDetail, userMenuKeys, workMenu } from '@/store/keys'
import { where } from '@/utils/where'
import type { StartRequest } from '../start'

/** Where a record belongs: to a project, a project's tender, the office, or a process cost project of the office. */
export type Kind = 'project' | 'tender' | 'office' | 'cost'

interface Settings {
  /** Loads the approval templates of the record's menu entry. */
  templates(request: StartRequest): Promise<WorkflowTemplate[]>
  /** The fields that contain the owner of the record. */
  place(request: StartRequest): Record<string, unknown>
}

const organisationOf = ({ Organization_ID = currentScope.organisation }: StartRequest) => Organization_ID
const token = ({ NavToken }: StartRequest) => NavToken ?? menuDetail.value?.Token ?? ''
/** Whether the records have no menu entry. The templates without one can be for any record type. */
const hasNoEntry = (request: StartRequest): boolean => request.kind === 'cost' || (request.kind === 'office' && !token(request))

async function templatesWithoutEntry(request: StartRequest): Promise<WorkflowTemplate[]> {
  const templates = await GetNotNavToken({ OrzID: organisationOf(request) })
  return templates.filter(({ WorkFlowType }) => !WorkFlowType || WorkFlowType === workflowTypes.record)
}

/** Returns the record's page in the desktop client, as JSON text. The server includes it in messages. */
function menuPage(request: StartRequest): string {
  const groups = workMenu.value ?? []
  const entries = [...groups.flatMap(({ children }) => children ?? []), ...(userMenuKeys.value?.WorkNavList ?? [])]
  const entry = entries.find(({ Token, NavToken }) => (Token || NavToken) === token(request))
  return JSON.stringify({ href: `#!/app/Home/${request.ProjectID}/${entry?.Url ?? ''}`, token: token(request) })
}

const project: Settings = {
  templates: request => getSystemWorkFlowTemplate({ id: token(request), ProjectID: request.ProjectID, where: where`Enabled=true` }),
  place: request => ({
    HideData: menuPage(request),
    Level: 0,
    NavToken: token(request),
    Organization_ID: organisationOf(request),
    ProjectInfo_ID: request.ProjectID,
    ProjectType: 0
  })
}

const office: Settings = {
  templates: request =>
    hasNoEntry(request) ? templatesWithoutEntry(request) : getOfficeTemplates({ id: token(request), ProjectID: request.ProjectID }),
  place: request => ({
    HideData: menuPage(request),
    Level: 1,
    NavToken: token(request) || request.ProjectID,
    Organization_ID: request.ProjectID,
    ProjectType: 20
  })
}

const cost: Settings = {
  templates: templatesWithoutEntry,
  place: request => ({
    HideData: JSON.stringify({ href: `#!/app/desktop/${organisationOf(request)}/ProcessCost/${request.ProjectID}/ProjectPayment` }),
    Level: 1,
    NavToken: organisationOf(request),
    Organization_ID: organisationOf(request),
    ProjectType: 20
  })
}

export const kinds: Record<Kind, Settings> = { project, tender: project, office, cost }

/** Loads the approval templates for a record. Contracts and their payments share a menu entry, but have different templates. */
export async function loadTemplates(request: StartRequest): Promise<WorkflowTemplate[]> {
  const all = await kinds[request.kind ?? 'project'].templates(request)
  return all.filter(({ TableNames }) => TableNames?.includes(request.TableName) ?? true)
}

/**
 * Returns the template that is selected at first. If the templates can be for any record type, and the server doesn't name the types, the
 * user has to select one.
 */
export function initialTemplate([first, ...others]: readonly WorkflowTemplate[], request: StartRequest): WorkflowTemplate | undefined {
  return hasNoEntry(request) && others.length && !first?.TableNames ? undefined : first
}
