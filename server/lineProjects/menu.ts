/** Menus and stages of business line projects. A stage is a menu entry with a schedule and a responsible person. */
import type { WorkMenuItem } from '@/entities/menu'
import { now, timeText } from '../clock'
import { projects, users } from '../people'
import { newID, table } from '../rows'
import { registrationOf } from './registration'

/** A menu entry that is also a stage of the project's plan. */
export interface Stage extends WorkMenuItem {
  Nave_ID: string
  Nave_Name: string
  AuditStatus: number
  /** The person responsible. */
  UserID: string
  UserName: string
  StartDate?: string | null
  PlanCompleteDate?: string | null
  EndDate?: string | null
  IsDelay: boolean
}

export const finished = 3
const isLate = ({ AuditStatus, PlanCompleteDate }: Stage): boolean =>
  AuditStatus !== finished && Boolean(PlanCompleteDate) && String(PlanCompleteDate).slice(0, 10) < now().slice(0, 10)

/** Returns the menu of a project. The project's leader is responsible for stages without a person. Delays are computed for today. */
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
  /** Stages only: days from the start of the project to the planned end. */
  Days?: number
}
/** Menu templates for new projects, by organisation. */
export const menuPatterns = table<MenuPattern & { ProjectType: number }>('ProjectMenuPattern')

export const costLine = 1

const dayAfter = (days: number): string => timeText(Date.now() + days * 86_400_000).slice(0, 10)

/** Creates the menu of a new cost consulting project. The first stage starts today. */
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

export const stagesOf = (project: string): Stage[] => (menuOf(project) as Stage[]).filter(({ Nave_ID }) => Nave_ID)
