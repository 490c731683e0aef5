/** The menu of a project of a business line, and the stages in it that somebody works through. */
import type { WorkMenuItem } from '@/entities/menu'
import { now, timeText } from '../clock'
import { projects, users } from '../people'
import { newID, table } from '../rows'
import { registrationOf } from './registration'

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

export const finished = 3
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

export const stagesOf = (project: string): Stage[] => (menuOf(project) as Stage[]).filter(({ Nave_ID }) => Nave_ID)
