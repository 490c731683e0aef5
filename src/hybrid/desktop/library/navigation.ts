/** Finds the menu entry of a page, with its token and its parents. */
import { parseRecord } from '@/entities/json'
import type { WorkMenuItem } from '@/entities/menu'
import { fromHost } from './host'
import type { Category } from './menus'

/** Pages of dashboards that belong to an entry although its URL doesn't contain them. */
const boardPages = [
  'ProjectSideStation',
  'ProjectSampleTestimony',
  'ProjectExitWitness',
  'ProjectVisitsg',
  'ProjectParallelTesting',
  'ProjectAcceptance'
]

const menus = () => fromHost('menus')
const isWorkspace = (): boolean => menus()?.sysLevel === 'qz_project'
const navList = (): readonly WorkMenuItem[] => {
  const { NavList, sysLevel } = menus() ?? {}
  return (sysLevel && NavList?.[sysLevel]) ?? []
}
const workList = (): readonly WorkMenuItem[] => (isWorkspace() && menus()?.YQZD_WorkList) || []
const entries = (): WorkMenuItem[] => [...navList(), ...workList()]

const decoded = (address: string): string => {
  try {
    return decodeURIComponent(address)
  } catch {
    return address
  }
}
/** Returns the route of a URL, without origin, query and hash. */
function routeOf(address: string): string {
  const path = decoded(address)
  const page = path.includes('CustomKanBan/ConfigCenter/') && boardPages.find(name => path.includes(name))
  if (page) return `#!/app/Home/${fromHost('ProjectID')}//WorkSpace/${page}`
  return /#[^#?]*/.exec(path)?.[0] ?? path.replace(/\?.*/s, '')
}
/** Returns the parameters that a route contains as a JSON object. */
const fixed = (route: string): Record<string, unknown> => parseRecord(/\{.*?\}/.exec(route)?.[0]) ?? {}

function GetNavInfo(address = location.hash): WorkMenuItem | undefined {
  const route = routeOf(address)
  const at = (wanted: string) => (entry: WorkMenuItem) => decoded(entry.Url ?? '') === wanted
  // The URLs of the work menu lack a number that those of the project's menu have.
  return navList().find(at(route)) ?? workList().find(at(route.replace(/\/\d\//, '//')))
}

const tokenOf = ({ Token, NavToken }: WorkMenuItem): string => (isWorkspace() ? Token : (NavToken ?? Token))

/** Menu levels without project phases. */
const stateless = ['organize', 'qzdesktop', 'custom_project']

const get = (text: string): WorkMenuItem | undefined => entries().find(({ Url }) => Url?.includes(text))

/** Menu entries, and the tokens that group the records below them. */
export const Token = {
  /** Returns the first entry whose URL contains a text. */
  get,
  /** Returns the token of the first entry whose URL contains a text. */
  token: (text: string): string => get(text)?.Token ?? '',
  /** Returns the entry of a page, by default of the open one. */
  GetNavInfo,
  /** Returns the token for the requests of a page, by default of the open one. */
  Get(address = location.hash): string {
    const entry = GetNavInfo(address)
    return String(fixed(routeOf(address)).NavToken ?? (entry ? tokenOf(entry) : ''))
  },
  /** Returns the name of a page's entry. */
  GetNavName: (address?: string): string => GetNavInfo(address)?.Name ?? '',
  /** Returns the phase of the project to which a page belongs; −1 in menus without phases. */
  GetProjectState(address: string): number {
    const { ProjectState = GetNavInfo(address)?.ProjectState } = fixed(decoded(address))
    return Number(ProjectState ?? (stateless.includes(menus()?.sysLevel ?? '') ? -1 : 0))
  },
  /** Returns the token of an entry by its name. */
  GetToken: (list: readonly WorkMenuItem[], name: string): string | undefined => list.find(({ Name }) => Name === name)?.Token,
  /** Whether the user's menus contain a module. */
  HasQzModuleKey: (key: string): boolean => entries().some(({ ModuleKey }) => ModuleKey === key)
}

/** Returns all entries of a menu tree as one list. */
export const RecursiveNav = (list: readonly Category[]): Category[] => [
  ...list,
  ...list.flatMap(({ Children }) => RecursiveNav(Children ?? []))
]

/** Returns an entry with its parents, from the top. */
function wayTo(entry: Category, among: readonly Category[]): [top: Category, ...below: Category[]] {
  // Exclude visited entries, so that a cycle in the menu doesn't cause endless recursion.
  const rest = among.filter(other => other !== entry)
  const above = rest.find(({ SysProjectNave_ID }) => SysProjectNave_ID && SysProjectNave_ID === entry.SysProjectNave_Parent_ID)
  return above ? [...wayTo(above, rest), entry] : [entry]
}

/** Returns the names of a menu entry and those above it, such as "施工/质量"; by default for the open page. */
export function GetPath(token = Token.Get()): string {
  const { jsonNavList = [], nowNavType = '' } = menus() ?? {}
  const current = navList().find(entry => tokenOf(entry) === token)
  const entry = current ?? workList().find(({ Token }) => Token === token)
  if (!entry) return ''
  const [top, ...below] = wayTo(entry, current ? navList() : [...workList(), ...RecursiveNav(jsonNavList)])
  // Work in a category belongs to the business line for which it is done.
  const line = !current && nowNavType && jsonNavList.includes(top) && top.Children?.find(({ NavType }) => NavType?.includes(nowNavType))
  const names = [top, ...(line && line !== below[0] ? [line] : []), ...below].map(({ Name }) => Name)
  // The parent of the first entry may be missing in the menu.
  if (top.SysProjectNave_Parent_ID && top.ParentName) names.unshift(top.ParentName)
  return names.length > 1 ? names.join('/') : ''
}
