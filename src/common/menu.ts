/** Finds and opens the page of a menu entry, for the menus of projects, the office's menu and messages. */
import type { MenuEntry } from '@/entities/menu'
import type { Query } from '@/runtime/address'
import { isPage, noPageAt } from '@/runtime/pages'
import { openPage } from '@/runtime/stack'
import { currentScope } from '@/store/currentScope'
import { menuDetail, workMenu } from '@/store/keys'
import { linePages, lineTypes, recordPages } from './menuTables'
import { toast } from './pages'

export type Root = 'pages' | 'pagesOA'

/**
 * Converts an entry's `Url` to the route of its page: the file with the name of its folder. With `detail`, to the page of a record: usually
 * "Detail" in the same folder.
 */
export function filterUrl(Url: MenuEntry['Url'], root: Root = 'pages', detail = false): string {
  if (!Url || Url === '#') return '#'
  const [folder = ''] = Url.split('/{')
  const path = `/${root}${folder.includes('WorkSpace') ? '' : '/WorkSpace'}${folder}`
  const name = folder.split('/').at(-1) ?? ''
  return detail ? (recordPages[name] ?? `${path}/Detail`) : `${path}/${name}`
}

/** Returns the fixed parameters in an entry's `Url`, with the entry's own token and state. Throws if they are invalid JSON. */
export function filterUrlParmas({ Url, Token, NavToken, ProjectState }: MenuEntry): Query | undefined {
  const text = /\{.+\}/.exec(Url ?? '')?.[0]
  if (!text) return
  const fixed: Query = JSON.parse(text)
  return fixed.NavToken ? { ...fixed, NavToken: Token || NavToken, ProjectState } : fixed
}

const ofProject = ({ Name, Token }: MenuEntry): Query => ({ ID: currentScope.project?.ID, Name, NavToken: Token })

/** Opens a page for an entry. The parameters in the entry's `Url` override those of the query. */
export function openEntry(path: string, entry: MenuEntry, query: Query): void {
  try {
    if (!isPage(path)) throw new Error(noPageAt(path))
    openPage(path, { ...query, ...filterUrlParmas(entry) })
  } catch (error) {
    console.error(error)
    toast('功能未开放，敬请期待')
  }
}

/** Opens the page of an entry. Project pages read the last opened entry from `menuDetail`. */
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
 * Opens a page of a business line's project: a stage, or another entry of its menu. These pages need the project in their query, so use
 * this function wherever they are opened: on hubs and timelines, from messages and QR codes.
 */
export function openStage({ ID, Name, ProjectType = lineTypes.cost, Organization_ID }: StageProject, entry: MenuEntry): void {
  const linePage = linePages[ProjectType]?.find(([text]) => entry.Url?.includes(text))?.[1]
  openEntry(linePage ?? filterUrl(entry.Url, 'pagesOA'), entry, {
    ProjectInfo_ID: ID,
    projectName: Name,
    Organization_ID,
    Name: entry.Name,
    NavToken: entry.Token || entry.NavToken,
    // Several entries can share a page, which distinguishes them by their URL.
    url: linePage && entry.Url
  })
}

/** Returns the names from the menu group to an entry, which are the archive's folders. By default, for the entry opened last. */
export function GetPath(token = menuDetail.value?.Token, menu = workMenu.value ?? []): string {
  const opened = menuDetail.value
  for (const group of menu) {
    // Several groups can contain the opened entry. The user has opened it in the group with the same `NavType`.
    const isOpenedGroup = token !== opened?.Token || group.NavType === opened?.NavType
    const entry = isOpenedGroup && group.children?.find(({ Token }) => Token === token)
    if (!entry) continue
    // `ParentName` of an entry is often the name of its group.
    const names = [group.ParentName, group.Name, entry.ParentName, entry.Name]
    return names.filter((name, i) => name !== names[i - 1]).join('/')
  }
  return ''
}
