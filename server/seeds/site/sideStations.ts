/*
 * Seeds the records of supervised work on a site. The callback picks a task from a fixed table,
 * copies its texts into the row and derives the rest from the turn, the age in days and the site.
 * The task's kind of work links the parts: it goes to place() for the name, to builderOf() for the
 * company on the main site, and into the title of the pouring order. All times of a row fall on
 * the same day, from the start at 07:30 to the record itself at 17:40.
 */
import { builderOf, type Work } from '../calendar'
import { type Attachment, attachmentsJson, type FileKey } from '../files'
import { auditStatus, type Site, seedSiteRecords } from '../fill'
import { at, pickCyclic } from '../make'
import { peopleJson, units } from '../people'

interface Task {
  name: string
  /**
   * Typed as a Work of the calendar and not as free text, because place() and builderOf() both
   * receive it.
   */
  work: Work
  operation: string
  situation: string
  problem: string
  labels: string[]
  /**
   * The key 'pourOrder' is treated apart: it is attached together with a title that names the
   * place, while other keys are passed on as they are.
   */
  photos: FileKey[]
}

const tasks: Task[] = [
  {
    name: '顶板混凝土浇筑',
    work: '浇筑',
    operation: 'C35 梁板混凝土浇筑，汽车泵两台，分两班连续作业',
    situation: '泵送浇筑，分层振捣，实测坍落度 180 mm，留置标养试块 2 组、同条件试块 1 组。',
    problem: '后台等料约 25 分钟，已督促搅拌站加派车辆，未形成冷缝。',
    labels: ['主体结构', '混凝土'],
    photos: ['pour', 'deck', 'pourOrder']
  },
  {
    name: '防水卷材铺贴',
    work: '屋面防水',
    operation: '基层处理、附加层及 4 mm 厚改性沥青卷材热熔满粘',
    situation: '基层干燥，阴阳角已做圆弧，搭接宽度 100 mm，封边严密。',
    problem: '两处管根附加层宽度不足，当场返工并复查合格。',
    labels: ['防水', '隐蔽工程'],
    photos: ['roof']
  },
  {
    name: '土钉注浆',
    work: '沟槽支护',
    operation: '土钉成孔、置筋及水泥浆二次注浆',
    situation: '水灰比 0.5，注浆压力 0.5 MPa，孔口返浆后稳压 3 分钟。',
    problem: '无。',
    labels: ['基坑'],
    photos: ['pit', 'pitPlan']
  },
  {
    name: '后浇带混凝土浇筑',
    work: '后浇带',
    operation: 'C40 微膨胀混凝土浇筑，两侧凿毛并安装止水钢板',
    situation: '接缝冲洗干净、无积水，振捣密实，浇筑后即覆盖保湿养护。',
    problem: '局部止水钢板焊缝不连续，补焊后同意浇筑。',
    labels: ['主体结构', '防水'],
    photos: ['pour', 'rebar']
  },
  {
    name: '高强螺栓终拧',
    work: '钢屋盖',
    operation: 'M24 大六角头高强度螺栓初拧、复拧和终拧',
    situation: '扳手已标定，终拧扭矩 760 N·m，抽查 12 个节点全部合格。',
    problem: '一处螺栓外露丝扣不足两扣，已更换。',
    labels: ['钢结构', '高处作业'],
    photos: ['facade', 'hero']
  },
  {
    name: '回填土分层夯实',
    work: '回填',
    operation: '素土分层回填，每层虚铺 250 mm，蛙式打夯机夯实',
    situation: '含水率接近最优，环刀取样 6 组，压实系数均不小于 0.94。',
    problem: '第三层局部虚铺过厚，翻松后重新夯实。',
    labels: ['地基基础'],
    photos: ['pit']
  },
  {
    name: '梁柱节点混凝土浇筑',
    work: '浇筑',
    operation: 'C50 柱头与 C35 梁板交接处先高后低浇筑',
    situation: '柱头四周 500 mm 设收口网，高标号混凝土初凝前完成梁板浇筑。',
    problem: '无。',
    labels: ['主体结构', '混凝土'],
    photos: ['deck', 'pour', 'voiceNote']
  },
  {
    name: '高支模架体预压',
    work: '高支模',
    operation: '架体搭设完成后分三级堆载预压，全程监测沉降',
    situation: '最大沉降 6 mm，连续 24 小时增量小于 1 mm，判定稳定。',
    problem: '两根立杆垫板悬空，垫实后继续加载。',
    labels: ['危大工程', '模板支撑'],
    photos: ['props', 'siteWalk']
  },
  {
    name: '抗浮锚杆张拉锁定',
    work: '支撑拆除',
    operation: '锚杆分级张拉至 1.1 倍设计值后锁定',
    situation: '张拉力与伸长值双控，实测偏差在 6 % 以内，锁定后无滑移。',
    problem: '一根锚杆伸长值偏大，补张拉后合格。',
    labels: ['地基基础', '隐蔽工程'],
    photos: ['rebar']
  }
]

/**
 * The supervisors rotate by turn through three groups: turn 0 has two people, turn 1 has 赵文博
 * alone, turn 2 has two again, and turn 3 starts over. Codes count down from PZ-127.
 */
export default (site: Site): void =>
  seedSiteRecords(site, 'ProjectSideStation', '旁站', 27, ({ turn, daysAgo, place, pick }) => {
    // One pick serves the whole row, so that operation, situation, problem, labels and photos tell
    // the same story.
    const task = pick(tasks)
    // The title takes its place from the task's work, with an empty first argument because no
    // particular area is meant. It is used only for a 'pourOrder' photo, which becomes a pair of
    // key and title.
    const order = `混凝土浇筑令（${place('', task.work)}）`
    return {
      at: at(daysAgo, '17:40'),
      Name: place(task.name, task.work),
      Code: `PZ-${String(127 - turn)}`,
      ConstructionUnit: units(site.project, builderOf(site.isMain ? task.work : undefined)),
      StartTime: at(daysAgo, '07:30'),
      EndTime: at(daysAgo, '17:30'),
      Supervisor: peopleJson(...pickCyclic([['王建国', '郑海涛'], ['赵文博'], ['丁卫东', '郑海涛']] as const, turn)),
      SupervisorID: '',
      Label: JSON.stringify(task.labels),
      SiteOperation: task.operation,
      SiteOperationSituation: task.situation,
      ProblemAndHandling: task.problem,
      AnnexFile: attachmentsJson(...task.photos.map((photo): Attachment => (photo === 'pourOrder' ? [photo, order] : photo))),
      AuditStatus: auditStatus(turn)
    }
  })
