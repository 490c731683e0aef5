/** From a menu entry to its page. One rule serves the projects' menus, the office's and the messages. */
import type { MenuEntry } from '@/entities/menu'
import type { Query } from '@/runtime/address'
import { isPage, openPage } from '@/runtime/stack'
import { chosen } from '@/store/chosen'
import { menuDetail, workMenu } from '@/store/keys'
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

const ofProject = ({ Name, Token }: MenuEntry): Query => ({ ID: chosen.project?.ID, Name, NavToken: Token })

/**
 * Opens the page of an entry; the parameters in its `Url` go before those of the query.
 * Record pages read the project's entry opened last from `MenuDetail`.
 */
export function openMenuEntry(entry: MenuEntry, root: Root = 'pages', query = ofProject(entry)): void {
  if (root === 'pages') menuDetail.value = entry
  const path = filterUrl(entry.Url, root)
  try {
    if (!isPage(path)) throw new Error(`No page at ${path}`)
    openPage(path, { ...query, ...filterUrlParmas(entry) })
  } catch (error) {
    console.error(error)
    toast('功能未开放，敬请期待')
  }
}

/**
 * Opens a page of a business line: a stage or an entry of its menu, in one project. These pages know their project from
 * here alone, so hubs, timelines, messages and QR codes all come through this.
 */
export const openStage = (project: { ID: string; Name?: string }, entry: MenuEntry): void =>
  openMenuEntry(entry, 'pagesOA', {
    ProjectInfo_ID: project.ID,
    projectName: project.Name,
    Name: entry.Name,
    NavToken: entry.Token || entry.NavToken
  })

/** The way to an entry, the one opened last unless told, as the archive names its folders. */
export function GetPath(token = menuDetail.value?.Token): string {
  const opened = menuDetail.value
  for (const group of workMenu.value ?? []) {
    // Groups may share an entry; the user came through the one of its kind.
    const isMeant = token !== opened?.Token || group.NavType === opened?.NavType
    const entry = isMeant && group.children?.find(({ Token }) => Token === token)
    if (entry) return [group.ParentName, group.Name, entry.ParentName, entry.Name].join('/')
  }
  return ''
}
