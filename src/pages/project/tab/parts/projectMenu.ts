/** The chosen project's menu: fetched once, then kept on the phone until another project is chosen. */
import { ref } from 'vue'
import { GetMenuValue } from '@/api/HomeMenu'
import { projectInfo as getProjectMenu } from '@/api/menu'
import { homeMenuKey, homeMenuOf, type MenuAnswer, shapeMenu } from '@/common/menuTree'
import { currentScope } from '@/store/currentScope'
import { homeMenu, kanbanList, videoEntry, workMenu } from '@/store/keys'

/** Answers nothing when the user has gone on to another project meanwhile. */
async function ask<T>(request: (projectID: string) => Promise<T>): Promise<T | undefined> {
  const projectID = currentScope.project?.ID ?? ''
  const answer = await request(projectID)
  return currentScope.project?.ID === projectID ? answer : undefined
}

/** Whether the work menu could not be had when it was last asked for. */
export const menuFailed = ref(false)

/** Asks for the work menu, and keeps it. */
export async function refreshWorkMenu(): Promise<MenuAnswer | undefined> {
  menuFailed.value = false
  const answer = await ask(projectID => getProjectMenu({ type: 0, projectID })).catch(error => {
    menuFailed.value = true
    throw error
  })
  if (!answer) return
  const menu = shapeMenu(answer)
  workMenu.value = menu.workMenu
  if (menu.kanbanList) kanbanList.value = menu.kanbanList
  return answer
}

/** The menus of the home page: work menu, home menu and video entry, from the phone or from the server. */
export async function loadProjectMenu(): Promise<void> {
  if (workMenu.value && homeMenu.value) return
  const [answer, saved] = await Promise.all([
    refreshWorkMenu(),
    // Some servers answer nothing for a menu that was never saved.
    ask(async projectID => (await GetMenuValue({ key: homeMenuKey(projectID) })) ?? null)
  ])
  if (!answer) return
  videoEntry.value = [...answer.navList, ...answer.workList].find(entry => entry.ModuleKey === 'PROJECT_VIDEO')
  if (saved !== undefined) homeMenu.value = homeMenuOf(saved, answer)
}
