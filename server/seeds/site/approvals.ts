import { attachmentsJson } from '../files'
import { type Site, seedSiteRecords } from '../fill'
import { day, pickCyclic, stableId } from '../make'
import { store } from '../store'

/** Permits of authorities, with the required documents. */
const approvals: [name: string, works: string[], remark: string][] = [
  ['夜间施工许可', ['夜间施工申请', '降噪措施说明', '周边居民公告'], '每次有效期 15 天'],
  ['钢结构屋盖超限审查', ['计算书', '专项方案', '专家意见回复'], ''],
  ['室外管网接入许可', ['接入方案', '管线综合图', '占道申请'], '与道路开挖同步办理'],
  ['幕墙光污染评估', ['反射率检测报告', '日照分析'], ''],
  ['消防设计变更审查', ['变更图纸', '消防水力计算', '原审查意见书'], ''],
  ['塔式起重机使用登记', ['检测报告', '司机证件', '安装告知书'], '三台同时办理'],
  ['施工许可证', ['中标通知书', '合同备案', '质监安监手续', '资金证明'], ''],
  ['建设工程规划许可证', ['总平面图', '方案批复', '土地证明'], ''],
  ['施工图审查合格书', ['建筑结构图', '节能计算书', '人防图纸'], ''],
  ['环境影响评价批复', ['环评报告书', '公众参与说明'], ''],
  ['建设用地规划许可证', ['用地红线', '项目选址意见'], ''],
  ['可行性研究批复', ['可研报告', '资金筹措方案', '专家评审意见'], ''],
  ['立项批复', ['项目建议书', '会议纪要'], '']
]

export default function reportApprovals(site: Site): void {
  const count = approvals.length * 2
  const named = (turn: number) => ({
    ID: stableId(site.project, 'report approval', turn),
    Name: pickCyclic(approvals, turn)[0] + (turn < approvals.length ? '' : '（二标段）')
  })
  seedSiteRecords(site, 'ProjectReportApproval', '报批报建', count, ({ turn, daysAgo }) => {
    const [, works, Remark] = pickCyclic(approvals, turn)
    const { ID, Name } = named(turn)
    const before = turn === count - 1 || !site.isMain ? undefined : named(turn + 1)
    const CirculationStatus = turn < 6 ? pickCyclic([0, 1, 1, 2, 2, 3], turn) : 3
    return {
      ID,
      Name,
      Remark,
      AnnexFile: turn % 3 ? '[]' : attachmentsJson(['contract', `${Name}申请表`]),
      CirculationStatus,
      ...(CirculationStatus && { CirculationDate: day(Math.floor(daysAgo / 2)) }),
      AuditStatus: turn < 6 ? pickCyclic([0, 0, 1, 2, 4, 5], turn) : 3,
      ProjectState: 0,
      Sort: count - turn,
      ProjectReportApprovalWorks: works.map((work, sort) => ({
        ID: stableId(ID, 'work', sort),
        Name: work,
        // The first document requires the previous permit.
        ReportApproval_ID: (!sort && before?.ID) || '',
        ReportApproval: (!sort && before?.Name) || '',
        AnnexFile: sort === 0 ? attachmentsJson('pourOrder') : '[]',
        Remark: '',
        Sort: sort,
        sort,
        CirculationStatus: turn < 6 ? 0 : 3
      }))
    }
  })
}

/** Shared templates by region. `Area` contains the city, and `City` the district. */
export function approvalTemplates(): void {
  const template = (turn: number) => {
    const [Name, works] = pickCyclic(approvals, turn)
    return { ID: stableId('approval template', turn), Name, Parent_ID: null, content: works.join(',') }
  }
  const regions = [
    ['余杭区房建项目', '余杭区', 6],
    ['滨江区房建项目', '滨江区', 8],
    ['西湖区市政项目', '西湖区', 7]
  ] as const
  store(
    'ReportApprovalVersion',
    '',
    regions.map(([Name, City, turn]) => ({
      by: '石明远',
      at: '2026-01-06T10:00:00',
      ID: stableId('approval version', Name),
      Name,
      Provinces: '浙江省',
      Area: '杭州市',
      City,
      ReportApprovalTemplates: [template(turn)]
    }))
  )
}
