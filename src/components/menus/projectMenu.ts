/** The menu of the selected project. It is fetched once, and stored until the user selects another project. */
import { GetMenuValue } from '@/api/HomeMenu'
import { projectInfo as getProjectMenu } from '@/api/menu'
import { hasPhonePage } from '@/common/menuTables'
import { homeMenuKey, homeMenuOf, type MenuAnswer, savedHomeMenu, shapeMenu } from '@/common/menuTree'
import type { WorkMenuItem } from '@/entities/menu'
import { currentScope } from '@/store/currentScope'
import { homeMenu, kanbanList, videoEntry, workMenu } from '@/store/keys'
import { isMissing } from '@/utils/request'
import { type Loaded, useLoad } from '../load'

/** Sends a request for the selected project. Resolves to `undefined` if the user has selected another one meanwhile. */
async function fetchForProject<T>(request: (projectID: string) => Promise<T>): Promise<T | undefined> {
  const projectID = currentScope.project?.ID ?? ''
  const response = await request(projectID)
  return currentScope.project?.ID === projectID ? response : undefined
}

/** Logs the entries that the menu omits, for developers who miss theirs. */
function reportHidden(entries: readonly WorkMenuItem[]): void {
  const hidden = entries.filter(entry => entry.SysProjectNave_Parent_ID && entry.Url && entry.Url !== '#' && !hasPhonePage(entry))
  if (hidden.length)
    console.info(
      'Not in the menu, because FinishMenuKeyList lacks the module:',
      ...hidden.map(({ Name, ModuleKey }) => `${Name} (${ModuleKey})`)
    )
}

/** Fetches the work menu and stores it. */
export async function refreshWorkMenu(): Promise<MenuAnswer | undefined> {
  const answer = await fetchForProject(projectID => getProjectMenu({ type: 0, projectID }))
  if (!answer) return
  if (import.meta.env.DEV) reportHidden([...answer.navList, ...answer.workList])
  const menu = shapeMenu(answer)
  workMenu.value = menu.workMenu
  if (menu.kanbanList) kanbanList.value = menu.kanbanList
  return answer
}

/** Returns the work menu of any project: messages and approvals open records of projects that the user hasn't selected. */
export async function workMenuOf(projectID: string): Promise<WorkMenuItem[]> {
  const cached = currentScope.project?.ID === projectID ? workMenu.value : undefined
  return cached?.length ? cached : shapeMenu(await getProjectMenu({ type: 0, projectID })).workMenu
}

/** Returns `null` for a menu that was never saved. Some servers have an empty response for it, others a 404. */
async function getSavedMenu(projectID: string): Promise<unknown> {
  try {
    return (await GetMenuValue({ key: homeMenuKey(projectID) }, { quiet: true })) ?? null
  } catch (error) {
    if (isMissing(error)) return null
    throw error
  }
}

async function fetchMenus(): Promise<void> {
  const [answer, saved] = await Promise.all([refreshWorkMenu(), fetchForProject(getSavedMenu)])
  if (!answer) return
  videoEntry.value = [...answer.navList, ...answer.workList].find(entry => entry.ModuleKey === 'PROJECT_VIDEO')
  if (saved !== undefined) homeMenu.value = homeMenuOf(saved, answer)
}

/**
 * Loads the project's menus for a page that shows one, unless the phone has them: its work menu, home menu and video entry. Any of these
 * pages may be the first one of a project, opened by a link. The menu of a new project can still be empty, and is then loaded each time.
 */
export const useProjectMenu = (): Pick<Loaded<true>, 'failed' | 'load'> =>
  useLoad(async () => {
    if (!workMenu.value?.length || !homeMenu.value?.length) await fetchMenus()
    return true
  })

/** Fetches what colleagues have changed in the phone's home menu. */
export async function refreshHomeMenu(): Promise<true> {
  const shown = homeMenu.value
  const saved = shown && savedHomeMenu(await fetchForProject(getSavedMenu))
  // The user may have saved the menu meanwhile.
  if (saved && homeMenu.value === shown) homeMenu.value = saved
  return true
}
