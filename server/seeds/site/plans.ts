import type { Site } from '../fill'
import { at, day, stableId } from '../make'
import type { Name } from '../people'
import { people, userByName } from '../people'
import { tokenOf } from '../projectMenu'
import { store } from '../store'

/** The start in days before today (negative in the future), the duration, and the delay of the end, in days. */
export interface Item {
  name: string
  begin: number
  days: number
  late?: number
  isMilestone?: true
  remark?: string
  works?: [title: string, person: Name][]
  parts?: Item[]
}

export const schedule: Item[] = [
  {
    name: '施工准备',
    begin: 412,
    days: 45,
    late: -3,
    parts: [
      { name: '场地平整与临时设施', begin: 412, days: 30, late: -3 },
      { name: '施工组织设计审批', begin: 400, days: 25, late: 0, works: [['组织设计报审', '马超群']] },
      { name: '测量控制网复核', begin: 385, days: 10, late: 0 }
    ]
  },
  {
    name: '地下结构',
    begin: 367,
    days: 210,
    late: 4,
    isMilestone: true,
    remark: '含底板防水',
    parts: [
      { name: '桩基施工与检测', begin: 367, days: 75, late: 2, works: [['静载试验', '胡晓明']] },
      { name: '基坑开挖与支护', begin: 300, days: 90, late: 2, remark: '分层分段开挖' },
      { name: '底板混凝土浇筑', begin: 215, days: 30, late: 0, works: [['底板混凝土浇筑', '周立群']] },
      { name: '地下室外墙与顶板', begin: 186, days: 60, late: 4, works: [['钢筋隐蔽验收', '赵文博']] }
    ]
  },
  {
    name: '主体结构',
    begin: 130,
    days: 220,
    isMilestone: true,
    parts: [
      { name: '1号楼（大剧院）一至四层', begin: 130, days: 120 },
      { name: '2号楼（美术馆）一至六层', begin: 118, days: 135, works: [['六层模板验收', '江海波']] },
      { name: '3号楼（文化馆）一至三层', begin: 96, days: 90, late: -2 },
      { name: '大剧院钢屋盖', begin: 28, days: 85, remark: '专家论证已通过', works: [['第二榀桁架吊装', '彭刚']] }
    ]
  },
  {
    name: '二次结构与粗装修',
    begin: 40,
    days: 150,
    parts: [
      { name: '砌体工程', begin: 40, days: 90 },
      { name: '屋面防水', begin: 21, days: 45 },
      { name: '抹灰与地坪', begin: -20, days: 85 }
    ]
  },
  {
    name: '机电安装',
    begin: 60,
    days: 240,
    parts: [
      { name: '管线综合与支吊架', begin: 60, days: 90 },
      { name: '空调与消防系统', begin: 10, days: 160 },
      { name: '变配电与智能化', begin: -35, days: 140 }
    ]
  },
  {
    name: '幕墙与精装修',
    begin: -25,
    days: 230,
    parts: [
      { name: '幕墙样板与龙骨', begin: -25, days: 75 },
      { name: '石材与玻璃面板安装', begin: -90, days: 120 },
      { name: '观众厅声学装饰', begin: -120, days: 130 }
    ]
  },
  {
    name: '竣工验收',
    begin: -380,
    days: 68,
    isMilestone: true,
    parts: [
      { name: '消防与节能专项验收', begin: -380, days: 30 },
      { name: '联合验收与备案', begin: -415, days: 33 }
    ]
  }
]

const whole: Item[] = [
  { name: '立项与可行性研究', begin: 980, days: 160, late: 5, isMilestone: true },
  { name: '勘察与方案设计', begin: 810, days: 140, late: 0 },
  { name: '初步设计与概算批复', begin: 665, days: 110, late: 12, isMilestone: true },
  { name: '施工图设计与审查', begin: 555, days: 95, late: -4 },
  { name: '总承包招标', begin: 470, days: 55, late: 0, isMilestone: true },
  { name: '工程施工', begin: 412, days: 792, remark: '详见施工计划' },
  { name: '竣工验收与结算', begin: -380, days: 150, isMilestone: true },
  { name: '移交与试运行', begin: -530, days: 90 }
]

/** Returns planned and actual dates. Future events have no actual dates. */
const datesOf = ({ begin, days, late }: Item) => ({
  PlanBeginDate: day(begin),
  PlanEndDate: day(begin - days),
  ActualStartDate: begin > 0 ? day(begin) : null,
  ActualEndDate: late === undefined ? null : day(begin - days - late)
})

function storeItems(site: Site, entity: string, menu: string, items: Item[], extra: object, parent?: string): void {
  for (const [turn, item] of items.entries()) {
    const ID = stableId(site.project, entity, item.name)
    const common = { by: '王建国', at: at(200, '09:30'), NavToken: tokenOf(menu), ProjectState: 0 } as const
    store(entity, site.project, [
      {
        ...common,
        ...datesOf(item),
        ...extra,
        ID,
        Name: item.name,
        Parent_ID: parent ?? null,
        Sort: turn + 1,
        IsMilestone: Boolean(item.isMilestone),
        Remark: item.remark ?? ''
      }
    ])
    storeItems(site, entity, menu, item.parts ?? [], extra, ID)
    const { PlanBeginDate, PlanEndDate, ActualStartDate, ActualEndDate } = datesOf(item)
    store(
      'ProjectOther',
      site.project,
      (item.works ?? []).map(([Title, person], place) => ({
        ...common,
        ID: stableId(ID, 'work', place),
        ProjectPlan_ID: ID,
        Title,
        SysUser_ID: userByName(person).ID,
        SysUserInfo: people(person),
        StartDateTime: PlanBeginDate,
        EndDateTime: PlanEndDate,
        ActualStartDateTime: ActualStartDate,
        ActualEndDateTime: ActualEndDate,
        BasicTaskStatus: ActualEndDate ? 2 : 1,
        Completion: ActualEndDate ? 100 : 40,
        AnnexFile: '[]',
        Tags: '[]',
        Sort: place + 1
      }))
    )
  }
}

export default function plans(site: Site): void {
  storeItems(site, 'ProjectPlan', '施工计划', site.isMain ? schedule : schedule.slice(0, 2), {})
  const ProjectNewPlanClass_ID = stableId(site.project, '总控计划')
  store('ProjectNewPlanClass', site.project, [{ by: '王建国', at: at(300, '09:00'), ID: ProjectNewPlanClass_ID, Name: '总控计划' }])
  storeItems(site, 'ProjectNewPlan', '总控计划', whole, { ProjectNewPlanClass_ID })
}
