import { attachmentsJson } from '../../files'
import { type LineProject, writer } from '../../line'
import { at, dateDaysAgo, list, pickCyclic, stableId } from '../../make'
import { clientContracts, codeOf, contractID } from '../../office/contracts'
import { phoneOf } from '../../office/customers'
import { companyID, peopleJson, userByName } from '../../people'
import { buildingProjects } from '../../projects'
import { store } from '../../store'
import { compilers, professions, storeTasks } from './costTasks'
import { storeDocuments } from './documents'

/** Documents that were received or sent. The first one is the parent of the others. */
const listing = (project: string, version: string, names: string[]) =>
  names.map((Name, turn) => ({
    ID: stableId(project, version, Name),
    Parent_ID: turn ? stableId(project, version, names[0] ?? '') : null,
    Name,
    Number: 1 + (turn % 2),
    Pages: 12 + turn * 9,
    UserID: userByName('唐佳颖').ID,
    UserName: '唐佳颖',
    Remark: turn ? '' : '原件'
  }))

/** The registration of a project, when its documents were received. */
export function receipt(ID: string, { name, unit, begun }: LineProject, SentAmount: number, ProjectScale: string): object {
  const contract = clientContracts[unit]
  return {
    ...(unit.startsWith('青禾') && { CustomerArea: '德清县' }),
    SourceBusiness: '公开招标',
    ConstructionProjectName: buildingProjects.find(building => name.startsWith(building.name))?.name ?? name,
    ProjectScale,
    Construction: unit,
    DesignUnit: '望山建筑设计研究院',
    SupervisionUnit: '岩帆工程咨询有限公司',
    AuditUnit: '岩帆工程咨询有限公司',
    ConstructionUnit: '临溪建工集团有限公司',
    PreparationUnit: '临溪建工集团有限公司',
    OrzBusinessContract_ID: JSON.stringify(contract ? [contractID(companyID, contract)] : []),
    CollectionContractType: '单价合同',
    BeginDate: dateDaysAgo(begun),
    EndDate: dateDaysAgo(begun - 120),
    Department: '造价咨询部',
    Professional: ['安装', '幕墙'].find(kind => name.includes(kind)) ?? '土建',
    SentAmount,
    WorkTime: '120 天',
    Remark: '送审资料齐全，签证 12 份需补充影像。',
    AnnexFile: attachmentsJson(['contract', '送审资料移交单'], ['quantities', '送审结算书']),
    CostProjectListingVersions: [
      { Name: '第一次收件', CostListings: listing(ID, '第一次收件', ['竣工图纸', '建筑竣工图', '结构竣工图']) },
      { Name: '补充收件', CostListings: listing(ID, '补充收件', ['签证单', '材料认价单']) }
    ]
  }
}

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
    Title: '造价指标库更新',
    Content: '<p>学校类项目指标已更新至本季度，请按新指标复核。</p>'
  },
  {
    InformationType: '项目通知',
    Publisher: '造价咨询部',
    Title: '三方对数时间调整',
    Content: '<p>原定周四的对数改为下周一 14:00，地点不变。</p>'
  }
]

export function storeRecords(ID: string, { unit, leader, category, begun }: LineProject, SentAmount: number, area: number): void {
  const write = writer(ID, leader)
  const ContractCode = codeOf(clientContracts[unit] ?? 0)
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

  write(
    'CostOwnersOpinion',
    ...list(5, turn => ({
      AskingForAmount: solicited + (4 - turn) * 18_600,
      RecordDate: dateDaysAgo(38 - turn * 3),
      ConclusionCode: `征-${String(turn + 1).padStart(2, '0')}`,
      AuditStatus: turn === 4 ? 2 : pickCyclic([3, 3, 3, 4], turn),
      Remark: pickCyclic(['<p>争议主要在<b>模板支模高度</b>和钢材调差。</p>', '', '<p>委托方要求补充签证 7 的影像。</p>'], turn),
      AnnexFile: attachmentsJson(['quantities', `征求意见稿（第 ${turn + 1} 稿）`])
    }))
  )
  write(
    'CostProjectCheckAmount',
    ...list(4, turn => ({
      CheckAmount: FinalizeCost + (3 - turn) * 9_400,
      SolicitAmount: solicited,
      Date: dateDaysAgo(23 - turn * 4),
      CheckerName: pickCyclic(['许静怡', '蒋明哲'], turn),
      AuditStatus: turn === 3 ? 1 : 3,
      Remark: turn % 2 ? '' : '<p>双方签字确认。</p>',
      AnnexFile: attachmentsJson(['quantities', `对数核定表 ${turn + 1}`])
    }))
  )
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
      EstimatedSteelCount: 1_264,
      Reviewer: '陈思远',
      Adjudicator: pickCyclic(compilers, turn),
      Cost: Math.round(FinalizeCost / (turn + 2)),
      Verifier: '石明远',
      ReportDate: dateDaysAgo(8 + turn),
      AuditStatus: pickCyclic([3, 2, 1], turn),
      Remark: '<p>审定金额详见附表。</p>',
      AnnexFile: attachmentsJson(['testReport', `${Professional}审核报告`])
    }))
  )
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
  write('CostProjectFeedback', {
    AnnexFile: attachmentsJson(['monthlyReport', '委托方意见反馈表']),
    Remark: '<p>委托方对时效表示满意，建议增加中期沟通。</p>'
  })
  write(
    'ProjectNotification',
    ...list(26, turn => ({
      ...pickCyclic(notices, turn),
      ReleaseDate: dateDaysAgo(78 - turn * 3),
      AnnexFile: turn % 4 ? '[]' : attachmentsJson(['quantities', '资料清单'])
    }))
  )
  storeDocuments('Cost', ID, leader)
}

/** The archive of a finished project. */
export function storeArchive(ID: string, { leader, category, begun }: LineProject): void {
  writer(ID, leader)('CostProjectArchive', {
    ArchiveCode: `ZJ-D-${begun}`,
    FileLocation: 'B 区 3 柜 2 层',
    ArchiveType: category,
    ArchiveName: '冯雨晴',
    ArchiveAdministrator: '白晓峰',
    ArchiveCategory: '["纸质","电子"]',
    SourceBusiness: '唐佳颖',
    ArchiveDate: dateDaysAgo(3),
    CostProjectArchiveListings: listing(ID, '归档', ['审核报告', '工程量计算书', '往来函件']).map(row => ({
      ...row,
      UserName: peopleJson('冯雨晴')
    })),
    AnnexFile: attachmentsJson(['testReport', '审核报告（盖章版）'], ['quantities', '审定明细表'])
  })
}

/** Questions about items of the bill of quantities. */
const questions: [item: string, question: string, opinion: string, consensus: string][] = [
  ['010505001 有梁板', '梁板交接处混凝土强度不同，体积如何划分？', '按图纸收口网位置划分。', '柱头外 500 mm 以内按高强度等级计算。'],
  ['011702014 有梁板模板', '支模高度超过 3.6 m 部分是否另计增加费？', '按实际支模高度分段计算。', '按 4.5 m 计取一个增加层。'],
  ['010515001 现浇构件钢筋', '措施钢筋是否计入工程量？', '马凳筋按批准的施工方案计算。', '按方案计入，定位筋不另计。'],
  ['010904001 卷材防水', '附加层和搭接是否另计？', '附加层和搭接已含在综合单价内。', '不另计，按展开面积计算。']
]

/** Questions that all parties have agreed on. */
export function settledProblems(ProjectInfo_ID: string): void {
  const file = attachmentsJson(['pourOrder', '计量问题会议纪要'])
  store(
    'OrzProblemHandling',
    companyID,
    list(24, turn => {
      const [Name, QuestionContent, AdvisoryOpinion, Consensus] = pickCyclic(questions, turn)
      return {
        by: '许静怡' as const,
        at: at(turn * 2, '10:10'),
        ProjectInfo_ID,
        Name,
        Remark: '已形成会议纪要',
        OrzProblemContents: [
          {
            QuestionContent,
            QuestionFile: file,
            AdvisoryOpinion,
            AdvisoryFile: null,
            ConstructionOpinion: '同意。',
            ConstructionFile: null,
            BuildOpinion: '同意，以竣工图为准。',
            BuildFile: null,
            Consensus,
            ConsensusFile: file
          }
        ]
      }
    })
  )
}
