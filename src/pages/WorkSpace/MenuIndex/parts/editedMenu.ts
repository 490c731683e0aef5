/** The project's home menu, as the editor loads and saves it. */
import { GetMenuValue, SetMenuValue } from '@/api/HomeMenu'
import { homeMenuKey, savedHomeMenu } from '@/common/menuTree'
import { createMergedEdit } from '@/entities/edit'
import { changeJson } from '@/entities/json'
import type { WorkMenuItem } from '@/entities/menu'
import { currentScope } from '@/store/currentScope'
import { homeMenu } from '@/store/keys'
import type { Revised } from '@/utils/request'

export interface EditedMenu extends Revised {
  ID: string
  menu: WorkMenuItem[]
}

/** Returns a menu without the tile that opens the editor. The home page adds it by itself, but saved menus may contain it. */
const editable = (menu: readonly WorkMenuItem[] = []) => menu.filter(({ ModuleKey }) => ModuleKey)

/** Returns the phone's copy of the menu, which may be days old. */
export const cachedMenu = (): EditedMenu => ({ ID: homeMenuKey(currentScope.project?.ID ?? ''), menu: editable(homeMenu.value) })

/** Fetches the menu, which colleagues may have changed. */
export async function fetchMenu({ ID } = cachedMenu()): Promise<EditedMenu> {
  const setting = changeJson<Revised>(await GetMenuValue({ key: ID }, { quiet: true }))
  return { ID, Revision: setting?.Revision, menu: editable(savedHomeMenu(setting) ?? homeMenu.value) }
}

/** Returns the function that saves the changes, which resolves to the stored menu. */
export const createMenuEdit = (opened: EditedMenu) =>
  createMergedEdit({
    opened,
    newest: () => fetchMenu(opened),
    valuesOf: ({ menu }) => ({ menu }),
    async send({ menu }) {
      await SetMenuValue({ key: opened.ID, value: JSON.stringify(menu) })
      return menu
    }
  })
