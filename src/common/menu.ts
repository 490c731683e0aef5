/** From a menu entry to its page. One rule serves the projects' menus, the office's and the messages. */
import type { MenuEntry, OfficeEntry } from '@/entities/menu'
import type { Query } from '@/runtime/address'
import { isPage, noPageAt } from '@/runtime/pages'
import { openPage } from '@/runtime/stack'
import { currentScope } from '@/store/currentScope'
import { menuDetail, userMenuKeys, workMenu } from '@/store/keys'
import { linePages, lineTypes } from './menuTables'
import { toast } from './pages'

export type Root = 'pages' | 'pagesOA'

/** The page of an entry's `Url`: the file in the folder that bears the folder's name, or the folder's "Detail". */
export function filterUrl(Url: string, root: Root = 'pages', detail = false): string {
  if (Url === '#') return Url
  const [folder = ''] = Url.split('/{')
  const path = `${folder}/${detail ? 'Detail' : folder.split('/').at(-1)}`
  return `/${root}${path.includes('WorkSpace') ? '' : '/WorkSpace'}${path}`
}

/** The fixed parameters in an entry's `Url`, with its own token and state in their places. Throws when they are broken. */
export function filterUrlParmas({ Url, Token, NavToken, ProjectState }: MenuEntry): Query | undefined {
  const text = /\{.+\}/.exec(Url)?.[0]
  if (!text) return
  const fixed: Query = JSON.parse(text)
  return fixed.NavToken ? { ...fixed, NavToken: Token || NavToken, ProjectState } : fixed
}

const ofProject = ({ Name, Token }: MenuEntry): Query => ({ ID: currentScope.project?.ID, Name, NavToken: Token })

/** Opens a page for an entry. The parameters in the entry's `Url` go before those of the query. */
export function openEntry(path: string, entry: MenuEntry, query: Query): void {
  try {
    if (!isPage(path)) throw new Error(noPageAt(path))
    openPage(path, { ...query, ...filterUrlParmas(entry) })
  } catch (error) {
    console.error(error)
    toast('功能未开放，敬请期待')
  }
}

/** Opens the page of an entry. Record pages read the project's entry opened last from `MenuDetail`. */
export function openMenuEntry(entry: MenuEntry, root: Root = 'pages', query = ofProject(entry)): void {
  if (root === 'pages') menuDetail.value = entry
  openEntry(filterUrl(entry.Url, root), entry, query)
}

/** The project that a page of a business line is opened for. */
export interface StageProject {
  ID: string
  Name?: string
  /** The business line; cost consulting by default. */
  ProjectType?: number
  Organization_ID?: string
}

/**
 * Opens a page of a business line: a stage or an entry of its menu, in one project. These pages know their project from
 * here alone, so hubs, timelines, messages and QR codes all come through this.
 */
export function openStage({ ID, Name, ProjectType = lineTypes.cost, Organization_ID }: StageProject, entry: MenuEntry): void {
  const linePage = linePages[ProjectType]?.find(([text]) => entry.Url.includes(text))?.[1]
  openEntry(linePage ?? filterUrl(entry.Url, 'pagesOA'), entry, {
    ProjectInfo_ID: ID,
    projectName: Name,
    Organization_ID,
    Name: entry.Name,
    NavToken: entry.Token || entry.NavToken,
    // One page may serve several entries, and tells them apart by the rest of the address.
    url: linePage && entry.Url
  })
}

/** The office's menu entry under whose address a kind of record stands. "CustomerOrders" and "Customer_old" aren't "Customer". */
export const officeEntry = (name: string): OfficeEntry | undefined =>
  userMenuKeys.value?.WorkNavList.findLast(({ Url }) => Url.includes(name) && !new RegExp(`${name}[_O]`).test(Url))

/** The way to an entry, the one opened last by default, as the archive names its folders. */
export function GetPath(token = menuDetail.value?.Token): string {
  const opened = menuDetail.value
  for (const group of workMenu.value ?? []) {
    // Groups may share an entry; the user came through the one of its kind.
    const isMeant = token !== opened?.Token || group.NavType === opened?.NavType
    const entry = isMeant && group.children?.find(({ Token }) => Token === token)
    if (!entry) continue
    // Entries name their group once more.
    const names = [group.ParentName, group.Name, entry.ParentName, entry.Name]
    return names.filter((name, i) => name !== names[i - 1]).join('/')
  }
  return ''
}
