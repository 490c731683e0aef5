/** Converts the server's menu of a project for the home page and the work menu. */
import { changeJson, parseList } from '@/entities/json'
import type { WorkMenuItem } from '@/entities/menu'
import { commonMenu, hasPhonePage, setspecialMenu } from './menuTables'
import { SpliceListMenu, treeClassList } from './trees'

/** `navList` has the groups with their entries, `workList` the entries that belong to the groups with the same `NavType`. */
export interface MenuAnswer {
  navList: WorkMenuItem[]
  workList: WorkMenuItem[]
}
interface ProjectMenu {
  workMenu: WorkMenuItem[]
  /** All entries in one list. Missing if the project has no special consulting. */
  kanbanList?: WorkMenuItem[]
}

/** The token of the group for special consulting (专项咨询), which is the same on all servers. */
const ZxToken = '33524848-1e42-4c8c-ad88-0118f7118a4e'

const tree = (list: readonly WorkMenuItem[]): WorkMenuItem[] => treeClassList(list, 'SysProjectNave_ID', 'SysProjectNave_Parent_ID')

/** Returns all entries of a tree in one list, parents before their children. */
const flat = (entries: readonly WorkMenuItem[] = []): WorkMenuItem[] =>
  entries.flatMap(({ children, ...entry }) => [entry, ...flat(children)])

export function shapeMenu({ navList, workList }: MenuAnswer): ProjectMenu {
  const roots = tree(navList)
  const special = roots.find(({ Token }) => Token === ZxToken)
  if (!special) return { workMenu: roots.map(SpliceListMenu) }

  const work = tree(workList)
  const kinds = special.children?.map(kind =>
    kind.children?.length ? kind : { ...kind, children: work.filter(({ NavType }) => NavType === kind.NavType) }
  )
  const workMenu = roots
    .flatMap(root => (root === special ? (kinds ?? []) : root))
    .map(root => ({ ...root, children: flat(root.children) }))
  return { workMenu, kanbanList: workMenu.flatMap(({ children }) => children) }
}

/** Returns the part of the stored menu that the app shows: entries with a page, and the groups that contain them. */
export const offeredMenu = (menu: readonly WorkMenuItem[]): WorkMenuItem[] =>
  menu
    .map(root => ({
      ...root,
      children: root.children?.filter(entry => hasPhonePage(entry) && setspecialMenu(entry.Name) < 0) ?? []
    }))
    .filter(root => root.children.length || !(root.SysProjectNave_Parent_ID || ['hover_showSubMenu', '#'].includes(root.Url ?? '#')))

/** The entries of a group. A group without any is shown as an entry itself, and so is special consulting. */
export const entriesOf = (group: WorkMenuItem): readonly WorkMenuItem[] =>
  group.children?.length && group.Name !== '专项咨询' ? group.children : [group]

/** Returns the key of the server setting with the home menu that was saved for a project. */
export const homeMenuKey = (projectID: string): string => `${projectID}mobilemenus`

/** Returns the home menu from the server's setting, or `undefined` if none was saved for the project. */
export function savedHomeMenu(setting: unknown): WorkMenuItem[] | undefined {
  const value = changeJson<{ value?: unknown }>(setting)?.value
  return value ? parseList(value) : undefined
}

/** Returns the saved home menu of a project, or the default modules, completed with further entries of the project. */
export function homeMenuOf(setting: unknown, { navList, workList }: MenuAnswer): WorkMenuItem[] {
  const saved = savedHomeMenu(setting)
  if (saved) return saved

  const entries = [...navList, ...workList]
  const common = commonMenu.flatMap(({ Name, ModuleKey }) => {
    const ofModule = entries.filter(entry => entry.ModuleKey === ModuleKey)
    return ofModule.find(entry => entry.Name === Name) ?? ofModule.slice(0, 1)
  })
  const others = entries.filter(entry => hasPhonePage(entry) && !common.includes(entry))
  return [...common, ...others].slice(0, commonMenu.length)
}
