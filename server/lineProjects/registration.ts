/**
 * The registration of a business line's project: one record per project with its client, contract, leader and number. Other records
 * of the project don't store copies of these fields: `fromProject` computes them when a record is read.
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
  /** Payments from before the contract had projects. Later ones are the receipts of its projects. */
  EarlierReceipts?: number
  /** Expenses to date, maintained by the accounting department. */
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

/** Returns the table with the registrations of a business line. */
export function registrationsOf(line: number): Table | undefined {
  const entity = registrations[line]
  return entity ? table(entity) : undefined
}
export const registrationOf = ({ ID, ProjectType }: Project): AnyRow | undefined => registrationsOf(ProjectType)?.all(ID)[0]

/** The field with the contract's ID, by business line: an ID, or a list whose first item counts. */
const contractFields: Partial<Record<number, string>> = { 1: 'OrzBusinessContract_ID', 7: 'Contract_ID' }

/** Returns the organisation's contract for a project. */
export function contractOf(project: Project): BusinessContract | undefined {
  const field = contractFields[project.ProjectType]
  const [id] = field ? texts.read(registrationOf(project)?.[field]) : []
  return table<BusinessContract>('OrzBusinessContract').find(id, projects.scopeOf(project.ID))
}

/** The fields that other records of the project show. */
export function aboutProject(project: Project | undefined): Fields | undefined {
  if (!project) return undefined
  const { CommissionedUnit, Department, UserName } = registrationOf(project) ?? ({} as Partial<AnyRow>)
  const { Name: ContractName, ContractCode } = contractOf(project) ?? ({} as Partial<BusinessContract>)
  const { Name } = project
  return { Name, ProjectName: Name, CommissionedUnit, Department, UserName, ContractName, ContractCode }
}

/** Returns `computed` rules that read the named fields from the project. Where the project has no value, the stored one is used. */
export const fromProject = (fields: string): Record<string, (row: Row, call: RequestContext) => unknown> =>
  Object.fromEntries(
    fields.split(' ').map(field => [field, (row, { scope }) => aboutProject(projects.find(scope))?.[field] ?? (row as AnyRow)[field]])
  )

/** Rules of all registrations. The name is that of the project, so saving another name renames the project. */
export const registrationRules = {
  relations: { ProjectInfo: projects },
  computed: fromProject('Name ProjectName ContractCode'),
  beforeSave(_: AnyRow, { body, scope }: RequestContext): undefined {
    const name = body.ProjectName ?? body.Name
    if (typeof name === 'string') projects.update(scope, { Name: name.trim() || throwHttpError('项目名称没有填写') })
  }
}
