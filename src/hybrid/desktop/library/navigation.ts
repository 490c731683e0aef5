/** From a page of the client to the entry of its menu: whose token its requests carry, and what stands above it. */
import { parseRecord } from '@/entities/json'
import type { WorkMenuItem } from '@/entities/menu'

/** Pages of dashboards that stand for an entry without being named in its address. */
const boardPages = [
  'ProjectSideStation',
  'ProjectSampleTestimony',
  'ProjectExitWitness',
  'ProjectVisitsg',
  'ProjectParallelTesting',
  'ProjectAcceptance'
]

const decoded = (address: string): string => {
  try {
    return decodeURIComponent(address)
  } catch {
    return address
  }
}
/** Parameters that stand in an address as a record. */
const fixed = (address: string): Record<string, unknown> => parseRecord(/\{.*\}/.exec(address)?.[0]) ?? {}
/** The work menu leaves out a number that the project's menu has. */
const plain = (address: string): string => decoded(address).replace(/\/\d?\//, '//')

/** `entries` is the menu in which the user moves. */
export function createNavigation(entries: readonly WorkMenuItem[], ProjectID: string) {
  function GetNavInfo(address = location.hash): WorkMenuItem | undefined {
    const [path = ''] = decoded(address).split('?')
    const page = path.includes('CustomKanBan/ConfigCenter/') && boardPages.find(name => path.includes(name))
    const wanted = plain(page ? `#!/app/Home/${ProjectID}//WorkSpace/${page}` : path.slice(Math.max(0, path.indexOf('#'))))
    return entries.find(({ Url }) => plain(Url) === wanted)
  }

  /** Names from the top down. */
  function GetPath(token: string): string {
    const names: string[] = []
    const passed = new Set<WorkMenuItem>()
    let entry = entries.find(({ Token }) => Token === token)
    while (entry && !passed.has(entry)) {
      passed.add(entry)
      names.unshift(entry.Name)
      const above = entry.SysProjectNave_Parent_ID
      entry = above ? entries.find(({ SysProjectNave_ID }) => SysProjectNave_ID === above) : undefined
    }
    return names.join('/')
  }

  return {
    GetNavInfo,
    /** What an address says itself goes before its entry. */
    Get(address = location.hash): string {
      const entry = GetNavInfo(address)
      return String(fixed(decoded(address)).NavToken ?? entry?.Token ?? entry?.NavToken ?? '')
    },
    GetNavName: (address?: string): string => GetNavInfo(address)?.Name ?? '',
    GetProjectState: (address: string): number => Number(fixed(decoded(address)).ProjectState ?? GetNavInfo(address)?.ProjectState ?? 0),
    HasQzModuleKey: (key: string): boolean => entries.some(({ ModuleKey }) => ModuleKey === key),
    GetPath
  }
}

/** What somebody may use: whoever has created the project or the organisation may all. */
export interface Rights {
  IsCreater: boolean
  Data: readonly string[]
}
/** Whether a user is kept from something. Without known rights he is; `onlyCreator` leaves it to the creator. */
export const IsHasLimit = (key: string, rights: Rights | undefined, onlyCreator = false): boolean =>
  !rights || !(rights.IsCreater || (!onlyCreator && rights.Data.includes(key)))
