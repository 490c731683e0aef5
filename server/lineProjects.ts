/**
 * Projects of the business lines. What lists show of one is kept elsewhere and put together here: its registration says what it is
 * about, and its stages say how far it is. Whether something is late depends on the day on which somebody asks.
 */
import { lines as texts } from '@/entities/codecs'
import type { WorkMenuItem } from '@/entities/menu'
import type { RequestContext } from './area'
import { now, timeText } from './clock'
import { type Project, projects, users } from './people'
import { type AnyRow, newID, type Row, type Table, table } from './rows'

/** An entry of a project's menu that is also a piece of work. */
export interface Stage extends WorkMenuItem {
  Nave_ID: string
  Nave_Name: string
  AuditStatus: number
  /** The person who works on it. */
  UserID: string
  UserName: string
  StartDate?: string | null
  PlanCompleteDate?: string | null
  EndDate?: string | null
  IsDelay: boolean
}

export interface BusinessContract extends Row {
  Name: string
  ContractCode?: string
  ContractAmount?: number
  /** Received before there were projects under it. */
  ReceivedAmount?: number
  /** The expenses so far, which are booked elsewhere. */
  Expenditure?: number
  AgentCharges?: string
}

export interface ListedProject extends Project {
  ProjectInfo_ID?: string
  ProjectCode?: string
  DelegateTime?: string
  /** A text, empty while the project is on time. */
  IsDelay?: string
  /** The stage that is worked on, and by whom. */
  WorkNav?: string
  CurrentWorker?: string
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
function aboutProject(project: Project | undefined): AnyRow | undefined {
  if (!project) return undefined
  const { CommissionedUnit, Department, UserName } = registrationOf(project) ?? ({} as Partial<AnyRow>)
  const { Name: ContractName, ContractCode } = contractOf(project) ?? ({} as Partial<BusinessContract>)
  return { ID: project.ID, ProjectName: project.Name, CommissionedUnit, Department, UserName, ContractName, ContractCode }
}

/** Reads such fields from the project when a record is read. Those that the project doesn't know are the record's own. */
export const fromProject = (fields: string): Record<string, (row: Row, call: RequestContext) => unknown> =>
  Object.fromEntries(
    fields.split(' ').map(field => [field, (row, { scope }) => aboutProject(projects.find(scope))?.[field] ?? (row as AnyRow)[field]])
  )

const finished = 3
const isLate = ({ AuditStatus, PlanCompleteDate }: Stage): boolean =>
  AuditStatus !== finished && Boolean(PlanCompleteDate) && String(PlanCompleteDate).slice(0, 10) < now().slice(0, 10)

/** The menu of a project. A stage that nobody was named for is done by whoever leads the project. */
export function menuOf(project: string): WorkMenuItem[] {
  const entries = table<Stage>('ProjectMenu').all(project)
  if (!entries.some(({ Nave_ID }) => Nave_ID)) return entries
  const owner = projects.find(project)
  const leader = users.find(String(owner && registrationOf(owner)?.SysUser_ID))
  return entries.map(entry => {
    if (!entry.Nave_ID) return entry
    const { UserID = leader?.ID, UserName = leader?.UserName } = entry
    return { ...entry, UserID, UserName, IsDelay: isLate(entry) }
  })
}

interface MenuPattern extends WorkMenuItem {
  /** Of a stage: the days after the beginning on which it is due. */
  Days?: number
}
/** The menus that an organisation gives to its new projects of a line, each entry below its organisation. */
export const menuPatterns = table<MenuPattern & { ProjectType: number }>('ProjectMenuPattern')

export const costLine = 1

const dayAfter = (days: number): string => timeText(Date.now() + days * 86_400_000).slice(0, 10)

/** Gives a new cost project its menu. Its first stage begins at once. */
export function addMenu(project: string, organisation: string): void {
  const entries = menuPatterns.all(organisation).filter(({ ProjectType }) => ProjectType === costLine)
  const first = entries.find(({ Days }) => Days)
  for (const entry of entries) {
    const { Days, ProjectType, ...item } = entry
    const stage = Days && {
      Nave_ID: newID(),
      Nave_Name: item.Name,
      CreatedTime: now(),
      AuditStatus: entry === first ? 1 : 0,
      StartDate: entry === first ? dayAfter(0) : null,
      PlanCompleteDate: dayAfter(Days),
      EndDate: null
    }
    table('ProjectMenu').insert(project, { ...item, ...stage, ID: newID() })
  }
}

/** The next number of a cost project: "ZJ-2026-049". */
export function nextCode(organisation: string): string {
  const year = `ZJ-${now().slice(0, 4)}-`
  const codes = projects.all(organisation).map(project => String(registrationOf(project)?.ProjectCode ?? ''))
  const last = Math.max(0, ...codes.map(code => (code.startsWith(year) ? Number(code.slice(year.length)) || 0 : 0)))
  return year + String(last + 1).padStart(3, '0')
}

export const stagesOf = (project: string): Stage[] => (menuOf(project) as Stage[]).filter(({ Nave_ID }) => Nave_ID)

const columnStates = { running: 1, late: 3, finished: 4 } as const

function columnState({ AuditStatus, IsDelay }: Stage): number {
  if (AuditStatus === finished) return columnStates.finished
  if (!AuditStatus) return 0
  return IsDelay ? columnStates.late : columnStates.running
}

function progress(project: string) {
  const stages = stagesOf(project)
  if (!stages.length) return undefined
  const current = stages.find(({ AuditStatus }) => AuditStatus !== finished)
  return {
    WorkNav: current?.Name ?? '',
    CurrentWorker: current?.UserName ?? '',
    IsDelay: stages.some(({ IsDelay }) => IsDelay) ? '已延迟' : '',
    ActualEndDate: current ? null : (stages.at(-1)?.EndDate ?? null),
    NavTable: stages.map(stage => ({
      ColumnName: stage.Name,
      NavState: columnState(stage),
      StartDate: stage.StartDate ?? null,
      EndDate: stage.EndDate ?? null
    }))
  }
}

/** Fields that a registration has of its own. */
const ofRecord = /^(ID|Name|ProjectInfo_ID|Organization_ID|Created.*|Updated.*|AuditStatus|NavToken|AnnexFile|Remark)$/

/** The project as lists show it. */
export function listed(project: Project): ListedProject {
  const registered = Object.entries(registrationOf(project) ?? {}).filter(
    ([name, value]) => !ofRecord.test(name) && !(value instanceof Object)
  )
  const contract = contractOf(project)
  return {
    ...project,
    ProjectInfo_ID: project.ID,
    ...Object.fromEntries(registered),
    ...(contract && { ContractCode: contract.ContractCode }),
    ...progress(project.ID)
  }
}
