/*
 * Stores the buildings of a site, their parts, and a progress text for each of the last months.
 * The texts are derived from the calendar: daysSince turns a month into a number of days, and
 * progressOf or phasesOn turns that number into words. Buildings and parts form a tree of two
 * levels, linked by Parent_ID. A site that is not the main one gets a single building without
 * parts, whose progress is the name of a phase.
 */
import { opened, phasesOn, placesOf, type Work } from '../calendar'
import type { Site } from '../fill'
import { at, dateDaysAgo, list, month, stableId } from '../make'
import { type Seed, store } from '../store'

/** The works on each building, and how the places of these works begin. */
const buildings: [name: string, places: RegExp, parts: [name: string, work: Work, verb: string][]][] = [
  [
    '1号楼（大剧院）',
    /^(1号楼|大剧院)/,
    [
      ['主体结构', '浇筑', '浇筑'],
      ['钢屋盖', '钢屋盖', '拼装']
    ]
  ],
  [
    '2号楼（美术馆）',
    /^2号楼/,
    [
      ['主体结构', '浇筑', '浇筑'],
      ['二次结构', '砌体', '砌筑']
    ]
  ],
  [
    '3号楼（文化馆）',
    /^3号楼/,
    [
      ['主体结构', '浇筑', '浇筑'],
      ['屋面工程', '屋面防水', '卷材铺贴']
    ]
  ],
  ['综合楼', /^综合楼/, [['主体与幕墙', '综合楼', '施工']]],
  ['裙房及连廊', /^(裙房|南侧(?=连廊))/, [['主体结构', '浇筑', '浇筑']]],
  ['东区车库', /^东区车库/, [['主体结构', '浇筑', '顶板浇筑']]],
  ['室外工程', /^室外/, [['管网与道路', '回填', '回填']]]
]

/** Returns the number of days since the end of a month. The current month ends today. */
const daysSince = (monthsAgo: number): number =>
  monthsAgo ? (Date.parse(dateDaysAgo(0)) - Date.parse(`${month(monthsAgo - 1)}-01`)) / 86_400_000 + 1 : 0

/**
 * Takes the first place of this building that the calendar lists for the day, cuts off the
 * building's own prefix and adds the verb. A place that begins with 2号楼 thus keeps just the rest
 * of its name, as the building is known from the record.
 */
function progressOf(places: RegExp, work: Work, verb: string, daysAgo: number): string {
  const ofBuilding = (days: number) => placesOf(work, days).filter(place => places.test(place))
  const [newest] = ofBuilding(daysAgo)
  // The empty text marks a month without work here, and the filter on Value below drops that
  // month.
  if (!newest) return ''
  // The last ceiling was poured in an earlier month.
  const isTopped = work === '浇筑' && newest === ofBuilding(-Infinity)[0] && newest === ofBuilding(daysAgo + 30)[0]
  // The place must be the first one both without a limit of days and 30 days earlier. Otherwise a
  // last ceiling that is still being poured would already count as topped out.
  return isTopped ? '结构封顶' : newest.replace(places, '') + verb
}

export default function buildingProgress(site: Site): void {
  const common = { by: '马超群', at: at(120, '09:40') } as const
  const building = (Name: string, Sort: number, parent: string | null): Seed => ({
    ...common,
    ID: stableId(site.project, 'building', Name, parent ?? ''),
    Name,
    Parent_ID: parent,
    Sort,
    StandardSegmentIdentifier: '[]',
    Remark: ''
  })
  for (const [place, [name, places, parts]] of buildings.slice(0, site.isMain ? undefined : 1).entries()) {
    const whole = building(site.isMain ? name : '一区', place + 1, null)
    // The parent's ID goes into the ID of each part. Without it, the 主体结构 of several buildings
    // would share one ID.
    const below = (site.isMain ? parts : []).map(([part], sort) => building(part, sort + 1, String(whole.ID)))
    store('ProjectBuilding', site.project, [whole, ...below])
    // A building has the progress of its main part.
    for (const [turn, { ID }] of [whole, ...below].entries()) {
      // Turn 0 is the building and turn 1 its first part, so both use parts[0]; turn 2 uses
      // parts[1].
      const [, work, verb] = parts[Math.max(turn - 1, 0)] ?? []
      if (!work || !verb) continue
      // For other sites the day is shifted so that their own start, site.begun days ago, falls on
      // opened. They go through the same phases from their own beginning.
      const valueAt = (daysAgo: number) =>
        site.isMain ? progressOf(places, work, verb, daysAgo) : phasesOn(daysAgo + opened - site.begun).at(-1)
      // On the 10th of a month, daysSince(1) is 9 + 1 = 10, which leads back to the last day of
      // the previous month.
      const months = list(6, ago => ({ ago, Value: valueAt(daysSince(ago)) })).filter(({ Value }) => Value)
      store(
        'ProjectBuildingProgress',
        site.project,
        months.map(({ ago, Value }) => ({
          ...common,
          ID: stableId(String(ID), ago),
          ProjectBuilding_ID: ID,
          Year: Number(month(ago).slice(0, 4)),
          Month: Number(month(ago).slice(5)),
          Value,
          DataType: 0
        }))
      )
    }
  }
}
