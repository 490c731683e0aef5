/**
 * What is registered of a project of a business line: each project has one record of it. Other records of the project repeat some of
 * that, and read it here.
 */
import { lines as texts } from '@/entities/codecs'
import type { Fields, RequestContext } from '../area'
import { throwHttpError } from '../httpError'
import { type Project, projects } from '../people'
import { type AnyRow, type Row, type Table, table } from '../rows'

export interface BusinessContract extends Row {
  Name: string
  ContractCode?: string
  ContractAmount?: number
  /** Received before there were projects under it. */
  EarlierReceipts?: number
  /** The expenses so far, which are booked elsewhere. */
  Expenditure?: number
  AgentCharges?: string
}

const registrations: Partial<Record<number, string>> = {
  1: 'CostProjectInfo',
  2: 'BidProjectInfo',
  3: 'TenderProjectInfo',
  4: 'InvestPro/ProjectInfo',
  7: 'CostEditingProject',
  8: 'SuperPro/InfoExtend'
}

/** Where a line keeps what its projects are about: each has one record there. */
export function registrationsOf(line: number): Table | undefined {
  const entity = registrations[line]
  return entity ? table(entity) : undefined
}
export const registrationOf = ({ ID, ProjectType }: Project): AnyRow | undefined => registrationsOf(ProjectType)?.all(ID)[0]

/** The fields in which a registration names the organisation's contract: an ID, or a list that begins with it. */
const contractFields: Partial<Record<number, string>> = { 1: 'OrzBusinessContract_ID', 7: 'Contract_ID' }

/** The contract that a project is done under. */
export function contractOf(project: Project): BusinessContract | undefined {
  const field = contractFields[project.ProjectType]
  const [id] = field ? texts.read(registrationOf(project)?.[field]) : []
  return table<BusinessContract>('OrzBusinessContract').find(id)
}

/** What the records of a project repeat of it. */
function aboutProject(project: Project | undefined): Fields | undefined {
  if (!project) return undefined
  const { CommissionedUnit, Department, UserName } = registrationOf(project) ?? ({} as Partial<AnyRow>)
  const { Name: ContractName, ContractCode } = contractOf(project) ?? ({} as Partial<BusinessContract>)
  const { Name } = project
  return { Name, ProjectName: Name, CommissionedUnit, Department, UserName, ContractName, ContractCode }
}

/** Reads such fields from the project when a record is read. Those that the project doesn't know are the record's own. */
export const fromProject = (fields: string): Record<string, (row: Row, call: RequestContext) => unknown> =>
  Object.fromEntries(
    fields.split(' ').map(field => [field, (row, { scope }) => aboutProject(projects.find(scope))?.[field] ?? (row as AnyRow)[field]])
  )

/** A registration bears the name of its project: whoever changes it there renames the project. */
export const registrationRules = {
  relations: { ProjectInfo: projects },
  computed: fromProject('Name ProjectName ContractCode'),
  beforeSave(_: AnyRow, { body, scope }: RequestContext): undefined {
    const name = body.ProjectName ?? body.Name
    if (typeof name === 'string') projects.update(scope, { Name: name.trim() || throwHttpError('项目名称没有填写') })
  }
}
