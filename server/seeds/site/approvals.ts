/*
 * Creates the permit applications of a site, and the templates that list the documents for a
 * permit. Fixed permits and a series of night work permits are merged and sorted with the newest
 * first, so the turn of a record tells how recent it is. The first six turns get varied states and
 * the rest are finished. On the main site, the first document of a fixed permit also refers to the
 * permit before it.
 */
import { opened } from '../calendar'
import { attachmentsJson } from '../files'
import { type Site, seedSiteRecords } from '../fill'
import { at, dateDaysAgo, list, pickCyclic, stableId } from '../make'
import { store } from '../store'

/**
 * `granted` counts days back from today, so a larger number is an earlier permit.
 */
type Permit = [name: string, granted: number, works: string[], remark: string]

/** Permits of authorities, with the day on which they were granted, and the required documents. */
const permits: Permit[] = [
  ['消防设计变更审查', 5, ['变更图纸', '消防水力计算', '原审查意见书'], ''],
  ['正式用电接入', 9, ['用电申请', '变配电图纸'], ''],
  ['室外管网接入许可', 12, ['接入方案', '管线综合图', '占道申请'], '与道路开挖同步办理'],
  ['幕墙光污染评估', 14, ['反射率检测报告', '日照分析'], ''],
  ['钢结构屋盖超限审查', 95, ['计算书', '专项方案', '专家意见回复'], ''],
  ['塔式起重机使用登记', opened - 50, ['检测报告', '司机证件', '安装告知书'], '三台同时办理'],
  ['施工许可证', opened + 4, ['中标通知书', '合同备案', '质监安监手续', '资金证明'], ''],
  ['施工图审查合格书', opened + 52, ['建筑结构图', '节能计算书', '人防图纸'], ''],
  ['建设工程规划许可证', opened + 145, ['总平面图', '方案批复', '土地证明'], ''],
  ['环境影响评价批复', opened + 350, ['环评报告书', '公众参与说明'], ''],
  ['建设用地规划许可证', opened + 370, ['用地红线', '项目选址意见'], ''],
  ['可行性研究批复', opened + 405, ['可研报告', '资金筹措方案', '专家评审意见'], ''],
  ['立项批复', opened + 550, ['项目建议书', '会议纪要'], '']
]
const valid = 15
/**
 * Turn 0 is the 13th permit, granted today, and turn 12 is the first, granted 180 days ago. Each
 * one starts on the day on which the previous one expires.
 */
const atNight = list(
  13,
  (turn): Permit => [
    `夜间施工许可（第 ${13 - turn} 次）`,
    turn * valid,
    ['夜间施工申请', '降噪措施说明', '周边居民公告'],
    `有效期 ${valid} 天`
  ]
)
const all = [...permits, ...atNight].toSorted((a, b) => a[1] - b[1])

export default (site: Site): void =>
  seedSiteRecords(site, 'ProjectReportApproval', '报批报建', all.length, ({ turn }) => {
    const permit = pickCyclic(all, turn)
    const [Name, granted, works, Remark] = permit
    // The ID depends on the position in `all` and not on the turn, so a record and a reference to
    // it get the same one.
    const idOf = (one: Permit) => stableId(site.project, 'report approval', all.indexOf(one))
    const ID = idOf(permit)
    // `permits` is listed from the newest to the oldest, so the next element is the earlier
    // permit. The last one has none, and night permits are not chained.
    const before = site.isMain && permits.includes(permit) ? permits[permits.indexOf(permit) + 1] : undefined
    // With status 0, the spread below adds nothing, so the record has no `CirculationDate`.
    const CirculationStatus = turn < 6 ? pickCyclic([0, 1, 1, 2, 2, 3], turn) : 3
    return {
      at: at(granted + 7, '10:40'),
      ID,
      Name,
      Remark,
      AnnexFile: turn % 3 ? '[]' : attachmentsJson(['contract', `${Name}申请表`]),
      CirculationStatus,
      ...(CirculationStatus && { CirculationDate: dateDaysAgo(granted) }),
      AuditStatus: turn < 6 ? pickCyclic([0, 0, 1, 2, 4, 5], turn) : 3,
      ProjectState: 0,
      Sort: all.length - turn,
      ProjectReportApprovalWorks: works.map((work, sort) => ({
        ID: stableId(ID, 'work', sort),
        Name: work,
        // The first document requires the previous permit.
        ReportApproval_ID: !sort && before ? idOf(before) : '',
        ReportApproval: (!sort && before?.[0]) || '',
        AnnexFile: sort === 0 ? attachmentsJson(['pourOrder', work]) : '[]',
        Remark: '',
        Sort: sort,
        sort,
        CirculationStatus: turn < 6 ? 0 : 3
      }))
    }
  })

/** Shared templates by region. `Area` contains the city, and `City` the district. */
export function approvalTemplates(): void {
  const templateOf = (permit: string) =>
    permits.flatMap(([Name, , works], turn) =>
      Name === permit ? { ID: stableId('approval template', turn), Name, Parent_ID: null, content: works.join(',') } : []
    )
  const regions = [
    ['余杭区房建项目', '余杭区', '施工许可证'],
    ['滨江区房建项目', '滨江区', '施工图审查合格书'],
    ['西湖区市政项目', '西湖区', '建设工程规划许可证']
  ] as const
  // Stored under the scope '' because no project owns them. Each region gets the template of one
  // permit, with its documents joined by commas.
  store(
    'ReportApprovalVersion',
    '',
    regions.map(([Name, City, permit]) => ({
      by: '石明远',
      at: '2026-01-06T10:00:00',
      ID: stableId('approval version', Name),
      Name,
      Provinces: '浙江省',
      Area: '杭州市',
      City,
      ReportApprovalTemplates: templateOf(permit)
    }))
  )
}
