/** Feasibility studies and reviews. */
import { attachmentsJson } from '../files'
import {
  commissioned,
  type Entry,
  type Line,
  type LineProject,
  type Stage,
  stageDays,
  storeLineMenu,
  storeLineProject,
  writer
} from '../line'
import { dateDaysAgo } from '../make'
import { phoneOf } from '../office/customers'
import { storeDocuments } from './parts/documents'
import { storeReceivables } from './parts/money'

const line: Line = { type: 4, code: 'TZ', group: '投资咨询' }

const entries: Entry[] = [
  ['项目收款', '/ProjectPayment', 'PROJECT_SUMMARY'],
  ['项目资料', '/ProjectDocument']
]
/**
 * The number of rows counts as well as their order. A project is over when its `done` equals this
 * length, and the archive date is reckoned from it, so a sixth stage would also need `done: 6` on
 * the finished project.
 */
const stages: Stage[] = [
  ['收件登记', '/ReceiptRegister', '秦可欣'],
  ['报告编制', '/ReportCompiled', '潘书航'],
  ['专家评审', '/ExpertReview', '潘书航'],
  ['出版审批', '/IssueApproval', '李慧敏'],
  ['工程归档', '/TzWorkSpace/ProjectArchive', '冯雨晴']
]

/**
 * `satisfies` checks the rows against `LineProject` but keeps their own narrower type. That is why
 * `contract.amount` can be read below without the `?.` that code taking a plain `LineProject`
 * uses.
 */
const projects = [
  {
    ...{ name: '临溪档案馆新馆可行性研究', ...commissioned('临溪档案馆新馆', '可行性研究报告编制'), leader: '潘书航' },
    ...{ category: '可行性研究', begun: 160, done: 5, scale: '28,600 ㎡' }
  },
  {
    ...{ name: '青禾镇中心小学后评价', ...commissioned('青禾镇中心小学迁建', '项目后评价'), leader: '秦可欣' },
    ...{ category: '后评价', begun: 62, done: 1, scale: '24,800 ㎡' }
  }
] satisfies LineProject[]

const experts = [
  ['顾维民', '教授级高级工程师', '省城乡规划研究会', '规划', '建议补充停车需求分析。'],
  ['骆秋萍', '研究员', '临溪大学经济学院', '技术经济', '请细化运营成本。'],
  ['纪伯文', '高级工程师', '望山建筑设计研究院', '建筑', '建设规模合理，库房面积可再核减。'],
  ['宁远舟', '注册咨询工程师', '明衡施工图审查有限公司', '结构', '库房楼面荷载应按密集架复核。']
] as const

export default function investmentConsulting(): void {
  for (const [turn, project] of projects.entries()) {
    const { unit, leader, contract, category, begun, done, scale } = project
    const isOver = done === stages.length
    const common = { Remark: '<p>按委托书要求办理。</p>', AnnexFile: attachmentsJson(['monthlyReport', `${category}报告`]) }
    // The returned ID ties all later rows to this project, so this call has to come first.
    const ID = storeLineProject(line, project, turn, {
      stages,
      registered: {
        ...common,
        TenderMethod: '直接委托',
        ConsultationNature: category,
        FiledOn: dateDaysAgo(begun),
        OwnerUnit: unit,
        ContactDetail: phoneOf(unit),
        TradingVenues: '不进场交易',
        ProjectScale: scale,
        ContractsType: '固定费用',
        IsEbidding: false,
        Department: '投资咨询部'
      }
    })
    storeLineMenu(line, project, entries, stages)
    // Receivables and documents are stored in the tables of bid agency.
    storeReceivables('Bid', project, ID, contract.amount)
    storeDocuments('Bid', ID, leader)
    const write = writer(ID, leader)
    // A finished project gets all three drafts with status 3, one in progress only the first draft
    // with status 1. The second project has `done: 1`, so it shows a single draft.
    write(
      'InvestPro/Compiling',
      ...['初稿，附投资估算。', '修改投资估算与资金筹措。', '补充专家评审意见的答复。'].slice(0, isOver ? 3 : 1).map((text, place) => ({
        ...common,
        UserName: leader,
        Producer: '秦可欣',
        AuditStatus: isOver ? 3 : 1,
        Remark: `<p>第 ${place + 1} 稿，${text}</p>`
      }))
    )
    // Review, manuscript and archive exist only for a project that has passed every stage.
    if (!isOver) continue
    write(
      'InvestPro/ExpertReview',
      ...experts.map(([Name, JobTitle, JobUnit, Professional, opinion]) => ({
        Name,
        JobTitle,
        JobUnit,
        Professional,
        Remark: `<p>${opinion}</p>`
      }))
    )
    write('InvestPro/Manuscript', { ...common, IsIssued: true, Content: '<p>报告内容完整，同意出版。</p>' })
    // `begun` is a number of days ago, so taking off the length of all stages gives the day the
    // last one ended. The project begun 160 days ago is archived as `TZ-D-160`, at 160 minus five
    // times `stageDays` days ago.
    write('InvestPro/ProjectArchive', {
      ...common,
      Code: `TZ-D-${begun}`,
      ArchiveDate: dateDaysAgo(begun - stages.length * stageDays),
      ArchiveUserName: '冯雨晴',
      ArchiveAdminName: '白晓峰'
    })
  }
}
