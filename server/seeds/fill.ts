/** A building site: the authors, times, places and number of its records. */
import { homeOf } from '../area'
import { table } from '../rows'
import { placeOf, type Work } from './calendar'
import { at, list, pickCyclic } from './make'
import type { Name } from './people'
import { tokenOf } from './projectMenu'
import { mainProject } from './projects'
import { type Seed, store } from './store'

export interface Site {
  name: string
  project: string
  isMain: boolean
  client: string
  admin: Name
  /** The number of days since its start. */
  begun: number
  /** In square metres. */
  size: number
  /** In 万元. */
  investment: number
}

const supervisors: Name[] = ['王建国', '赵文博', '郑海涛', '王建国', '丁卫东', '吴振宇', '孙晓燕']
/** The number of records of one type on the smaller sites. */
const few = 4
const times = ['16:20', '09:42', '14:05', '11:18', '17:36', '08:30', '15:12']
const sections = ['一区', '二区', '三区', '四区']

/** Approval states of a list's records, newest first. */
export const auditStatus = (turn: number): number => pickCyclic([0, 2, 3, 1, 3, 4, 3, 3, 5, 3, 3, 3], turn)

interface Turn {
  /** 0 is the newest. */
  turn: number
  by: Name
  daysAgo: number
  at: string
  /**
   * Returns a part of the main site, such as "钢筋加工场", or the part of the place where a type of work is done on that day. Other sites
   * are divided into sections.
   */
  place(part: string, work?: Work): string
  /** Returns the text of this record. The smaller sites skip those about works that they haven't begun. */
  pick<T>(texts: readonly T[]): T
}
/** The arguments of `place`. */
export type Where = [part: string, work?: Work]

/** Works, and photos of them, that begin after the basement, which the smaller sites are still building. */
const laterWorks = /屋面|砌|幕墙|钢结构|桁架|外架|升降机|"(roof|brick|facade)"/
/** Returns the texts that suit a site. */
export const textsOf = <T>({ isMain }: Site, texts: readonly T[]): readonly T[] =>
  isMain ? texts : texts.filter(text => !laterWorks.test(JSON.stringify(text)))

/** Whether the site has a record with this index. */
export const has = ({ isMain }: Site, turn: number): boolean => isMain || turn < few

/** Author and time, and stored fields without a codec, which only filters, the server or other clients use. */
const otherFields = new Set([
  ...['by', 'at', 'Sort', 'ProjectState', 'QSType', 'DateType', 'Sponsor', 'ConstructionUnit', 'SupervisorID', 'AssessType'],
  ...['QSProblems_ID', 'ProjectSaveAssessDetailsID', 'ProjectHazardSourceIDs', 'ProjectInspectionPointQSProblems_ID']
])

/**
 * Adds records to a site's menu entry: all of them in the main project, only a few elsewhere. Throws if a record has a field that its area
 * doesn't know.
 */
export function seedSiteRecords(
  site: Site,
  entity: string,
  menu: string,
  count: number,
  seedOf: (turn: Turn) => Record<string, unknown>
): void {
  const area = homeOf(table(entity))
  if (!area) throw new Error(`Demo data of ${menu}: no file in server/areas serves "${entity}"`)
  const { fields } = area.rules
  const seeds = list(site.isMain ? count : few, (turn): Seed => {
    const by = site.isMain ? pickCyclic(supervisors, turn) : pickCyclic<Name>(['王建国', site.admin, '郑海涛'], turn)
    // Records of different types have different minutes.
    const shift = entity.length % times.length
    // The smaller sites don't send the same records at the same time.
    const daysAgo = Math.floor(turn * 1.6 + shift / 5) + Number(!site.isMain)
    const moment = at(daysAgo, pickCyclic(times, turn + shift + (site.isMain ? 0 : site.begun)))
    const place = (part: string, work?: Work) =>
      site.isMain ? (work ? placeOf(work, daysAgo) : '') + part : pickCyclic(sections, turn) + (work ? part : '')
    const pick = <T>(texts: readonly T[]): T => pickCyclic(textsOf(site, texts), turn)
    const seed = seedOf({ turn, by, daysAgo, at: moment, place, pick })
    const isKnown = (name: string) => !fields || name in fields || name.replace(/_ID$/, '') in fields || otherFields.has(name)
    const unknown = Object.keys(seed).find(name => !isKnown(name))
    if (unknown) throw new Error(`Demo data of ${menu}: "${entity}" has no field "${unknown}"`)
    return { by, at: moment, NavToken: tokenOf(menu), ...seed }
  })
  // The newest record is stored last.
  store(entity, site.project, seeds.reverse())
}

export const siteOf = ({ ID, ...site }: Omit<Site, 'project' | 'isMain'> & { ID: string }): Site => ({
  ...site,
  project: ID,
  isMain: ID === mainProject
})
