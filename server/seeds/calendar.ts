/**
 * What is built where on the main site, and when, in days before today; negative numbers are in the future. Plans, reports and records
 * take their places and dates from here, so that they describe the same site on every day.
 */
import type { Name, Unit } from './people'

/** The number of days since the works began, and their planned duration. */
export const opened = 412
const duration = 860

/** Returns the share of a site's works that is built after some days: little at first, while the ground is prepared. */
export function builtAfter(days: number): number {
  const time = days / duration
  return time * time * (3 - 2 * time)
}

/** The days on which ceilings are poured, newest first. */
const ceilings = {
  东区车库三段: -22,
  裙房报告厅: -16,
  '2号楼六层': -3,
  东区车库二段: 1,
  '2号楼五层': 11,
  东区车库一段: 18,
  南侧连廊: 22,
  '2号楼四层': 25,
  '2号楼三层': 39,
  '1号楼四层': 49,
  '2号楼二层': 55,
  '3号楼三层': 62,
  '2号楼首层': 70,
  '1号楼三层': 76,
  裙房二层: 84,
  '3号楼二层': 90,
  '1号楼二层': 98,
  '3号楼首层': 106,
  裙房首层: 112,
  '1号楼首层': 118,
  '3号楼地下室': 131,
  '2号楼地下室': 138,
  '1号楼地下室': 146
}
/** The storeys of the office tower, which the viewer's model shows, with the day on which each begins. */
export const towerStoreys = Object.fromEntries([-1, 1, 2, 3, 4, 5, 6, 7, 8, 9].map((storey, level) => [`${storey}层`, 76 - level * 14]))
/** Returns the days on which a step of all ceilings begins, a number of days before their concrete is poured. */
const before = (days: number): Record<string, number> =>
  Object.fromEntries(Object.entries(ceilings).map(([place, poured]) => [place, poured + days]))

/** The places of each type of work, newest first, with the day on which it begins there. */
const places = {
  模板: before(9),
  钢筋: before(4),
  浇筑: before(0),
  拆模: before(-5),
  /** Concrete is tested after 28 days. */
  实体检测: before(-28),
  后浇带: { '3号楼与裙房之间': 16, '1号楼与裙房之间': 60 },
  高支模: { 裙房报告厅: 20, 南侧连廊: 60 },
  钢屋盖: { 大剧院第二榀桁架: 20, 大剧院第一榀桁架: 60 },
  支撑拆除: { 东区车库三段: 3, 东区车库二段: 24, 东区车库一段: 60 },
  沟槽支护: { 室外管沟西段: 10, 室外管沟中段: 30, 室外管沟东段: 60 },
  回填: { 室外管沟中段: 6, 室外管沟东段: 28, '2号楼北侧肥槽': 60 },
  屋面防水: { '3号楼屋面': 14, 裙房屋面: 60 },
  综合楼: Object.fromEntries(
    Object.entries(towerStoreys)
      .map(([storey, begun]): [string, number] => [`综合楼${storey}`, begun])
      .toReversed()
  ),
  砌体: { '2号楼二层': 12, '3号楼首层': 34, 裙房首层: 60 },
  机电: { '3号楼二层': 18, '1号楼首层': 60 }
} satisfies Record<string, Record<string, number>>
export type Work = keyof typeof places

/** Returns the places where this type of work has begun, newest first. */
export const placesOf = (work: Work, daysAgo = 0): string[] =>
  Object.entries(places[work]).flatMap(([place, begun]) => (begun >= daysAgo ? place : []))

/** Returns the place of this type of work on a day. Throws if there was none yet, as a record of that day would be wrong. */
export function placeOf(work: Work, daysAgo: number): string {
  const [place] = placesOf(work, daysAgo)
  if (!place) throw new Error(`server/seeds/calendar.ts: no ${work} ${daysAgo} days ago`)
  return place
}

/** The company that does this type of work. */
export const builderOf = (work?: Work): Unit => (work === '钢屋盖' ? '云岭钢结构工程有限公司' : '临溪建工集团有限公司')

/** The builders' people who are responsible for safety and for quality. */
export const responsible: Record<'安全' | '质量', Name[][]> = {
  安全: [['田家兴'], ['田家兴', '马超群']],
  质量: [['胡晓明'], ['胡晓明', '江海波']]
}

/**
 * Returns the number and the day of a weekly site meeting; the next one is in two days. The days of other meetings are counted from it. Sites
 * that began later have had fewer.
 */
export const siteMeeting = ({ begun }: { begun: number }, weeksAgo: number): { title: string; daysAgo: number } => ({
  title: `第 ${Math.floor(begun / 7) - 11 - weeksAgo} 次工地例会`,
  daysAgo: weeksAgo * 7 - 2
})

/** A phase with its parts, or with its start, its planned duration and the delay of its end, in days. */
export interface Phase {
  name: string
  begin?: number
  days?: number
  late?: number
  isMilestone?: true
  remark?: string
  works?: [title: string, person: Name][]
  parts?: Phase[]
}

/** The structure of a building, from its first formwork to its last ceiling. */
function structure(name: string, building: string, more?: Partial<Phase>): Phase {
  const poured = Object.entries(ceilings).flatMap(([place, day]) => (place.startsWith(building) && !place.endsWith('地下室') ? day : []))
  const begin = Math.max(...poured) + 9
  return { name, begin, days: begin - Math.min(...poured), ...more }
}

export const phases: Phase[] = [
  {
    name: '施工准备',
    parts: [
      { name: '场地平整与临时设施', begin: opened, days: 30, late: -3 },
      { name: '施工组织设计审批', begin: 400, days: 25, works: [['组织设计报审', '马超群']] },
      { name: '测量控制网复核', begin: 385, days: 10 }
    ]
  },
  {
    name: '地下结构',
    isMilestone: true,
    remark: '含底板防水',
    parts: [
      { name: '桩基施工与检测', begin: 367, days: 75, late: 2, works: [['静载试验', '胡晓明']] },
      { name: '基坑开挖与支护', begin: 300, days: 90, late: 2, remark: '分层分段开挖' },
      { name: '底板混凝土浇筑', begin: 215, days: 30, works: [['底板混凝土浇筑', '周立群']] },
      { name: '地下室外墙与顶板', begin: 186, days: 51, late: 4, works: [['钢筋隐蔽验收', '赵文博']] }
    ]
  },
  {
    name: '主体结构',
    isMilestone: true,
    parts: [
      structure('1号楼（大剧院）一至四层', '1号楼'),
      structure('2号楼（美术馆）一至六层', '2号楼', { works: [['六层模板验收', '江海波']] }),
      structure('3号楼（文化馆）一至三层', '3号楼', { late: -2 }),
      structure('裙房', '裙房'),
      { name: '综合楼（配套办公）', begin: 76, days: 150 },
      { name: '大剧院钢屋盖', begin: 60, days: 170, remark: '专家论证已通过', works: [['第二榀桁架吊装', '彭刚']] }
    ]
  },
  {
    name: '东区车库',
    parts: [
      { name: '车库土方开挖与支撑', begin: 150, days: 90, late: 3 },
      { name: '车库底板', begin: 95, days: 75 },
      structure('车库外墙与顶板', '东区车库', { works: [['二段顶板浇筑', '周立群']] })
    ]
  },
  {
    name: '二次结构与粗装修',
    parts: [
      { name: '砌体工程', begin: 60, days: 110 },
      { name: '屋面防水', begin: 60, days: 85 },
      { name: '抹灰与地坪', begin: -20, days: 85 }
    ]
  },
  {
    name: '机电安装',
    parts: [
      { name: '管线综合与支吊架', begin: 60, days: 90 },
      { name: '空调与消防系统', begin: 10, days: 160 },
      { name: '变配电与智能化', begin: -35, days: 140 }
    ]
  },
  {
    name: '室外工程',
    parts: [
      { name: '室外管沟与管网', begin: 75, days: 130 },
      { name: '道路与景观', begin: -150, days: 160 }
    ]
  },
  {
    name: '幕墙与精装修',
    parts: [
      { name: '幕墙样板与龙骨', begin: 50, days: 150 },
      { name: '综合楼单元幕墙', begin: 40, days: 130, remark: '随主体逐层安装' },
      { name: '石材与玻璃面板安装', begin: -90, days: 120 },
      { name: '观众厅声学装饰', begin: -120, days: 130 }
    ]
  },
  {
    name: '竣工验收',
    isMilestone: true,
    parts: [
      { name: '消防与节能专项验收', begin: -380, days: 30 },
      { name: '联合验收与备案', begin: -415, days: 33 }
    ]
  }
]

/** The plan of the whole project, from its approval to its use. */
export const projectPhases: Phase[] = [
  { name: '立项与可行性研究', begin: 980, days: 160, late: 5, isMilestone: true },
  { name: '勘察与方案设计', begin: 810, days: 140 },
  { name: '初步设计与概算批复', begin: 665, days: 110, late: 12, isMilestone: true },
  { name: '施工图设计与审查', begin: 555, days: 95, late: -4 },
  { name: '总承包招标', begin: 470, days: 55, isMilestone: true },
  { name: '工程施工', begin: opened, days: 792, remark: '详见施工计划' },
  { name: '竣工验收与结算', begin: -380, days: 150, isMilestone: true },
  { name: '移交与试运行', begin: -530, days: 90 }
]

/** Returns the first day of a phase, its planned last day, and its real one if it is over, in days before today. */
export function spanOf({ begin = 0, days = 0, late = 0, parts }: Phase): { begin: number; end: number; ended: number | undefined } {
  if (!parts) return { begin, end: begin - days, ended: begin - days - late > 0 ? begin - days - late : undefined }
  const spans = parts.map(spanOf)
  const ended = spans.map(span => span.ended ?? 0)
  return {
    begin: Math.max(...spans.map(span => span.begin)),
    end: Math.min(...spans.map(span => span.end)),
    ended: Math.min(...ended) || undefined
  }
}

/** Returns the names of the phases in which people were at work on some days. */
export const phasesOn = (from: number, until = from): string[] =>
  phases.flatMap(({ parts = [] }) =>
    parts.flatMap(part => {
      const { begin, ended = 0 } = spanOf(part)
      return begin >= until && begin > 0 && ended <= from ? part.name : []
    })
  )
