/** The client's menus, and the user's rights in them. */
import { projectInfo } from '@/api/menu'
import type { WorkMenuItem } from '@/entities/menu'

/** A project's workspace, the projects of the business lines, and the office. */
export type Level =
  'qz_project' | 'zj_project' | 'zb_project' | 'tb_project' | 'tz_project' | 'custom_project' | 'desktop' | 'organize' | 'qzdesktop'

/** Perhaps with those that stand under it. */
export type Category = Omit<WorkMenuItem, 'children'> & { Children?: readonly Category[] }

export interface Menus {
  /** Where the user is. */
  sysLevel: Level
  NavList: Partial<Record<Level, readonly WorkMenuItem[]>>
  /** A workspace has a second menu for specialist consulting, which is divided into categories. */
  YQZD_WorkList?: readonly WorkMenuItem[]
  jsonNavList?: readonly Category[]
  /** The consulting line for which the user works. */
  nowNavType?: string
}

/** Fetches the menus of a project for `start`, where there is no client that knows them. */
export async function askMenus(projectID: string): Promise<Menus> {
  const { navList, workList } = await projectInfo({ type: 0, projectID })
  return { sysLevel: 'qz_project', NavList: { qz_project: navList }, YQZD_WorkList: workList, jsonNavList: navList }
}

/** Whoever has created the project or the organisation may all; others what is named. */
export interface Rights {
  IsCreater: boolean
  Data: readonly string[]
}
