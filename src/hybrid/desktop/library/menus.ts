/** The client's menus, and the user's rights. */
import { projectInfo } from '@/api/menu'
import type { WorkMenuItem } from '@/entities/menu'

/** The menu levels: a project's workspace, the projects of the business lines, and the office. */
export type Level =
  'qz_project' | 'zj_project' | 'zb_project' | 'tb_project' | 'tz_project' | 'custom_project' | 'desktop' | 'organize' | 'qzdesktop'

/** A menu entry with its children. */
export type Category = Omit<WorkMenuItem, 'children'> & { Children?: readonly Category[] }

export interface Menus {
  /** The current menu level. */
  sysLevel: Level
  NavList: Partial<Record<Level, readonly WorkMenuItem[]>>
  /** The second menu of a workspace, for specialist consulting, and its categories. */
  YQZD_WorkList?: readonly WorkMenuItem[]
  jsonNavList?: readonly Category[]
  /** The business line for which the user works. */
  nowNavType?: string
}

/** Fetches the menus of a project for `start`, where there is no client that knows them. */
export async function askMenus(projectID: string): Promise<Menus> {
  const { navList, workList } = await projectInfo({ type: 0, projectID })
  return { sysLevel: 'qz_project', NavList: { qz_project: navList }, YQZD_WorkList: workList, jsonNavList: navList }
}

/** The creator of the project or organisation has all rights; other users have those in the list, if there is one. */
export interface Rights {
  IsCreater: boolean
  Data?: readonly string[] | null
}
