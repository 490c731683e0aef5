/*
 * Fills a cost project with what its stages leave behind, from the quality plan and the tasks to
 * opinions, agreed amounts, reports, missing documents, drafts and notices. All sums are derived
 * from the amount sent in, and they fall step by step towards the final cost. The work of the
 * compilers and the folders are left to `storeTasks` and `storeDocuments`. Apart from the quality
 * plan and the tasks, dates are counted back from today and not from the start of the project.
 */
import { attachmentsJson } from '../../files'
import { type LineProject, writer } from '../../line'
import { at, dateDaysAgo, list, pickCyclic, stableId } from '../../make'
import { phoneOf } from '../../office/customers'
import { compilers, professions, storeTasks } from './costTasks'
import { storeDocuments } from './documents'

/**
 * The place in this list sets the date: the first notice is 78 days old and each next one 12 days
 * younger, down to 30. The first and the fifth carry a file.
 */
const notices = [
  {
    InformationType: '项目通知',
    Publisher: '造价咨询部',
    Title: '送审资料补充通知',
    Content: '<p>请委托方于本周五前补齐签证单原件 4 份。</p>'
  },
  {
    InformationType: '项目通知',
    Publisher: '造价咨询部',
    Title: '现场踏勘安排',
    Content: '<p>周三 9:00 在项目部集合，重点核对<b>室外管网</b>与围墙。</p>'
  },
  {
    InformationType: '企业通知',
    Publisher: '总经理办公室',
    Title: '造价指标库更新（学校类）',
    Content: '<p>学校类项目指标已更新至本季度，请按新指标复核。</p>'
  },
  {
    InformationType: '企业通知',
    Publisher: '总经理办公室',
    Title: '造价指标库更新（装饰类）',
    Content: '<p>装饰类项目指标增加三种标准，旧指标停用。</p>'
  },
  {
    InformationType: '项目通知',
    Publisher: '造价咨询部',
    Title: '三方对数时间调整',
    Content: '<p>原定周四的对数改为下周一 14:00，地点不变。</p>'
  }
]

/** The records of a project's stages, up to its reports. With `isReported`, all reports are approved. */
export function storeRecords(
  ID: string,
  { unit, contract, leader, category, begun }: LineProject,
  SentAmount: number,
  area: number,
  isReported: boolean
): void {
  const write = writer(ID, leader)
  const ContractCode = contract?.code
  // The final cost is 91.4% of the amount sent in, which matches the fixed reduction rate of 8.6
  // below, so the two must change together. For 10,000,000 the final cost is 9,140,000, the
  // solicited amount 9,176,000 and the difference -860,000.
  const FinalizeCost = Math.round(SentAmount * 0.914)
  const solicited = FinalizeCost + 36_000
  const amounts = { EstimatedCost: SentAmount, FinalizeCost, DiffAmount: FinalizeCost - SentAmount, NuclearReductionRate: 8.6 }
  write('CostProjectQuality', {
    ConsultationType: category,
    CommissionedUnit: unit,
    ContractCode,
    UserName: leader,
    BeginDate: dateDaysAgo(begun),
    EndDate: dateDaysAgo(begun - 120),
    AnnexFile: attachmentsJson(['monthlyReport', '项目质量控制计划'])
  })
  storeTasks(ID, SentAmount, begun)

  // Five rounds, from 38 to 26 days ago. The amount starts 74,400 above `solicited` and drops by
  // 18,600 each time, so the last round lands exactly on it.
  write(
    'CostOwnersOpinion',
    ...list(5, turn => ({
      AskingForAmount: solicited + (4 - turn) * 18_600,
      RecordDate: dateDaysAgo(38 - turn * 3),
      ConclusionCode: `征-${String(turn + 1).padStart(2, '0')}`,
      AuditStatus: pickCyclic([3, 3, 3, 4, 3], turn),
      Remark: pickCyclic(['<p>争议主要在<b>模板支模高度</b>和钢材调差。</p>', '', '<p>委托方要求补充签证 7 的影像。</p>'], turn),
      AnnexFile: attachmentsJson(['quantities', `征求意见稿（第 ${turn + 1} 稿）`])
    }))
  )
  // Four checks follow the last round, from 23 to 11 days ago. They start 28,200 above the final
  // cost, still below the solicited amount, and the last one equals the final cost.
  write(
    'CostProjectCheckAmount',
    ...list(4, turn => ({
      CheckAmount: FinalizeCost + (3 - turn) * 9_400,
      SolicitAmount: solicited,
      Date: dateDaysAgo(23 - turn * 4),
      CheckerName: pickCyclic(['许静怡', '蒋明哲'], turn),
      AuditStatus: 3,
      Remark: turn % 2 ? '' : '<p>双方签字确认。</p>',
      AnnexFile: attachmentsJson(['quantities', `对数核定表 ${turn + 1}`])
    }))
  )
  // One report per profession, each repeating the sums of the whole project. Unless all are
  // reported, the three get the statuses 3, 2 and 1, so that every state can be seen.
  write(
    'CostProjectIssueReport',
    ...professions.map((Professional, turn) => ({
      ConsultationType: `${Professional}${category}`,
      Professional,
      CommissionedUnit: unit,
      ContractCode,
      ConclusionCode: `岩造审字 ${120 + turn} 号`,
      UserName: leader,
      ...amounts,
      EstimatedArea: area,
      EstimatedSteelCount: Math.round(SentAmount / 41_000),
      Reviewer: '陈思远',
      Adjudicator: pickCyclic(compilers, turn),
      Cost: Math.round(FinalizeCost / (turn + 2)),
      Verifier: '石明远',
      ReportDate: dateDaysAgo(8 + turn),
      AuditStatus: isReported ? 3 : pickCyclic([3, 2, 1], turn),
      Remark: '<p>审定金额详见附表。</p>',
      AnnexFile: attachmentsJson(['testReport', `${Professional}审核报告`])
    }))
  )
  // Four kinds of documents in five forms make 20 rows, with the forms of one document next to
  // each other.
  const lacking = ['隐蔽工程影像', '材料认价单', '变更图纸', '开工报告'].flatMap(what =>
    ['原件', '盖章版', '电子版', '补充说明', '目录'].map(kind => `${what}（${kind}）`)
  )
  write(
    'CostProjectLackDocument',
    ...lacking.map((Content, turn) => ({
      ID: stableId(ID, 'lacking', turn),
      Content,
      CommissionedUnit: unit,
      InformedDate: dateDaysAgo(90 - turn * 2),
      Contact: phoneOf(unit),
      Receiver: '高一鸣',
      AnnexFile: turn % 3 ? '[]' : attachmentsJson(['pourOrder', '补件通知单']),
      Remark: turn % 2 ? '三日内补齐' : ''
    }))
  )
  // The first six missing documents have been supplied. Each link is computed again from the
  // index, so the slice must start at 0 for the IDs to match the rows above.
  write(
    'CostProjectSupplyDocument',
    ...lacking.slice(0, 6).map((Content, turn) => ({
      CostProjectLackDocument_ID: stableId(ID, 'lacking', turn),
      CostProjectLackDocument: { ID: stableId(ID, 'lacking', turn), Content },
      Content: `${Content} 2 份`,
      AnnexFile: attachmentsJson(['testReport', Content]),
      Remark: ''
    }))
  )
  // Professions and compilers both have three entries and turn together, so each profession stays
  // with one compiler across the 22 drafts.
  write(
    'CostProjectDraft',
    ...list(22, turn => ({
      Content: `${pickCyclic(professions, turn)}工程量计算底稿 ${turn + 1}`,
      InitiateUserName: pickCyclic(compilers, turn),
      InitiateDate: dateDaysAgo(74 - turn * 2),
      AnnexFile: attachmentsJson(['quantities', `计算底稿 ${turn + 1}`]),
      Remark: ''
    }))
  )
  write(
    'ProjectNotification',
    ...notices.map((notice, turn) => ({
      ...notice,
      at: at(78 - turn * 12, '14:20'),
      ReleaseDate: dateDaysAgo(78 - turn * 12),
      AnnexFile: turn % 4 ? '[]' : attachmentsJson(['quantities', '资料清单'])
    }))
  )
  storeDocuments('Cost', ID, leader)
}
