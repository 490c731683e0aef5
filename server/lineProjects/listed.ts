/** The list row of a business line's project, computed from its registration, its contract and its stages. */
import { now } from '../clock'
import { type Project, projects } from '../people'
import { finished, type Stage, stagesOf } from './menu'
import { contractOf, registrationOf } from './registration'

export interface ListedProject extends Project {
  ProjectInfo_ID?: string
  ProjectCode?: string
  DelegateTime?: string
  /** "已延迟", or an empty string while the project is on schedule. */
  IsDelay?: string
  /** The name of the current stage, and the person responsible for it. */
  WorkNav?: string
  CurrentWorker?: string
}

/** Returns the next free project number of cost consulting, such as "ZJ-2026-049". */
export function nextCode(organisation: string): string {
  const year = `ZJ-${now().slice(0, 4)}-`
  const codes = projects.all(organisation).map(project => String(registrationOf(project)?.ProjectCode ?? ''))
  const last = Math.max(0, ...codes.map(code => (code.startsWith(year) ? Number(code.slice(year.length)) || 0 : 0)))
  return year + String(last + 1).padStart(3, '0')
}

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

/** Fields of the registration record itself, which don't describe the project, and of the project, which its members don't set. */
const ofRecord =
  /^(ID|Name|ProjectInfo_ID|Organization_ID|Created.*|Updated.*|AuditStatus|NavToken|AnnexFile|Remark|ProjectType|CostStatus|LabourFees|PerAudit.*)$/

/** Returns the project with the fields of its registration and its progress. */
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
