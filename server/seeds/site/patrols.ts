/*
 * Seeds 26 patrol records for a site. A visit supplies the findings, and its list of refused
 * questions is turned into a full questionnaire, stored as JSON with one answer per question. The
 * main site names the work and its builder, whereas the other sites use their own name and ask for
 * a builder without naming a work.
 */
import { builderOf } from '../calendar'
import { attachmentsJson, type FileKey } from '../files'
import { auditStatus, type Site, seedSiteRecords, type Where } from '../fill'
import { units } from '../people'

/**
 * Visits refer to these questions by their index from 0, so a new order would silently change the
 * answers. A refused list of [1] gives 是, 否, 是, 是, and an empty list gives 是 four times.
 */
const questions = [
  '1.施工单位是否按工程设计文件、工程建设标准和批准的施工组织设计、（专项）施工方案施工。',
  '2.使用的工程材料、构配件和设备是否合格。',
  '3.施工现场管理人员，特别是施工质量管理人员是否到位。',
  '4.特种作业人员是否持证上岗。'
]

/** The works, the place, the findings, and the indexes of the questions with the answer "no". */
const visits: [work: string, where: Where, seen: string, refused: number[], photos: FileKey[]][] = [
  ['主体结构', ['', '拆模'], '拆模后养护，下一段支模。墙柱根部一处蜂窝，已开具问题单。', [], ['defect', 'props']],
  ['深基坑支护', ['', '支撑拆除'], '第二道支撑拆除完毕，监测数据稳定；坑边临时堆放钢管，要求当日清走。', [0], ['pit']],
  ['钢筋工程', ['顶板', '钢筋'], '顶板钢筋绑扎收尾，管线预埋同步。质量员临时外出，已通知返岗。', [2], ['deck']],
  ['钢筋加工场', ['钢筋加工场'], '新进钢筋分规格挂牌堆放，复试报告未到的一批已隔离。', [1], ['bars']],
  ['大剧院钢结构屋盖', ['', '钢屋盖'], '桁架地面拼装，吊装区域已设警戒，信号工到岗。', [], ['hero', 'facade']],
  ['屋面防水', ['', '屋面防水'], '卷材铺贴第一层，南侧临边防护缺一段，立即恢复后继续施工。', [0], ['roof']],
  ['临时用电', ['全场临时用电'], '三级箱门锁齐全，一台电焊机二次线过长，已更换。电工证件在有效期内。', [], ['aerial']],
  ['砌体工程', ['', '砌体'], '样板确认后大面积展开，皮数杆到位，顶部斜砌间隔时间符合要求。', [], ['brick']],
  [
    '塔式起重机',
    ['1 号、2 号塔式起重机'],
    '附着与限位正常，司机交接班记录完整，一名信号工证件过期，暂停作业。',
    [3],
    ['aerial', 'siteWalk']
  ]
]

/**
 * The time comes from the callback's own at, which is a value here and not the helper of that name
 * used by other seeds.
 */
export default (site: Site): void =>
  seedSiteRecords(site, 'ProjectVisitsg', '巡视', 26, ({ turn, at, place, pick }) => {
    // The second part of where is the work that selects the builder. Entries with a single part
    // have none, so even on the main site the builder is then looked up with undefined.
    const [work, where, seen, refused, photos] = pick(visits)
    return {
      Name: site.isMain ? work : site.name,
      TourEngineeringSite: place(...where),
      ConstructionUnit: units(site.project, builderOf(site.isMain ? where[1] : undefined)),
      TourTime: at,
      TourContent: JSON.stringify(questions.map((Content, question) => ({ type: refused.includes(question) ? '否' : '是', Content }))),
      SceneSituation: seen,
      AnnexFile: attachmentsJson(...photos),
      AuditStatus: auditStatus(turn + 4)
    }
  })
