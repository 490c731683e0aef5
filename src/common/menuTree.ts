/** Shapes the menu that the server sends for a project into what the home page and the work menu show. */
import { changeJson, parseList } from '@/entities/json'
import type { WorkMenuItem } from '@/entities/menu'
import { commonMenu, hasPhonePage, setspecialMenu } from './menuTables'
import { SpliceListMenu, treeClassList } from './trees'

/** Groups with their entries, and the entries that hang under groups by their `NavType`. */
export interface MenuAnswer {
  navList: WorkMenuItem[]
  workList: WorkMenuItem[]
}
interface ProjectMenu {
  workMenu: WorkMenuItem[]
  /** All entries in one list; only a project with special consulting has it. */
  kanbanList?: WorkMenuItem[]
}

/** The group of special consulting, by its token in every server's menu. */
const ZxToken = '33524848-1e42-4c8c-ad88-0118f7118a4e'

const tree = (list: readonly WorkMenuItem[]): WorkMenuItem[] => treeClassList(list, 'SysProjectNave_ID', 'SysProjectNave_Parent_ID')

/** Every entry, parents before what lies below them. */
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

/** The part of the stored menu that the phone offers: entries with a page, and the groups that still hold some. */
export const offeredMenu = (menu: readonly WorkMenuItem[]): WorkMenuItem[] =>
  menu
    .map(root => ({
      ...root,
      children: root.children?.filter(entry => hasPhonePage(entry) && setspecialMenu(entry.Name) < 0) ?? []
    }))
    .filter(root => root.children.length || !(root.SysProjectNave_Parent_ID || ['hover_showSubMenu', '#'].includes(root.Url)))

/** The entries of a group. A group without any is shown as an entry itself, and so is special consulting. */
export const entriesOf = (group: WorkMenuItem): readonly WorkMenuItem[] =>
  group.children?.length && group.Name !== '专项咨询' ? group.children : [group]

/** Where the server keeps the home menu that somebody saved for a project. */
export const homeMenuKey = (projectID: string): string => `${projectID}mobilemenus`

/** The home menu that somebody saved for the project, else the common modules, filled up with the project's first others. */
export function homeMenuOf(saved: unknown, { navList, workList }: MenuAnswer): WorkMenuItem[] {
  const value = changeJson<{ value?: unknown }>(saved)?.value
  if (value) return parseList(value)

  const entries = [...navList, ...workList]
  const common = commonMenu.flatMap(({ Name, ModuleKey }) => {
    const ofModule = entries.filter(entry => entry.ModuleKey === ModuleKey)
    return ofModule.find(entry => entry.Name === Name) ?? ofModule.slice(0, 1)
  })
  const others = entries.filter(entry => hasPhonePage(entry) && !common.includes(entry))
  return [...common, ...others].slice(0, commonMenu.length)
}
