/** Record types with approvals: their menu entry and table, their approval template, and their summary for approvers. */
import { type Contract, contractTypes, isContract, isOfType, settlement } from '../../contracts'
import { aboutProject } from '../../lineProjects/registration'
import { projects } from '../../people'
import { type AnyRow, table } from '../../rows'
import type { Way } from './steps'

export interface Kind {
  menu: string
  way: Way
  /** The name of the record type in approvals: `approval.as` of its area in server/areas. */
  table: string
  /** Labels with their field, or with a function that computes the value, in display order. */
  summary: Record<string, string | ((record: AnyRow) => unknown)>
  /** Whether a record of the table belongs to this type. By default, all do. */
  includes?(record: AnyRow): boolean
  applyType?: number
}

const kind = (menu: string, way: Way, table: string, summary: Kind['summary']): Kind => ({
  menu,
  way,
  table,
  summary
})

const contract = {
  合同金额: 'ContractSignedMoney',
  合同编号: 'NO',
  合同名称: 'Name',
  招标类别: 'TenderCategory',
  合同类别: 'ContractCategory',
  甲方单位: 'PartyAName',
  甲方经纪人: 'PartyAOperator',
  乙方单位: 'PartyBName',
  乙方经纪人: 'PartyBOperator',
  合同类型: 'ContractType',
  签订日期: 'SignDate'
}

const settled = (read: (addition: Contract) => unknown) => (record: AnyRow) => read(record as unknown as Contract)
/** Changes and agreements are stored in the table of contracts. */
const addition = (menu: string, type: number, amount: string): Kind => ({
  ...kind(menu, 'contract', 'ProjectContractBalances', {
    [amount]: 'ContractSignedMoney',
    合同编号: 'NO',
    合同名称: 'Name',
    合同金额: settled(settlement.ContractTotalAmout),
    结算调整金额: settled(settlement.AdjustBalanceAmout),
    结算金额: settled(settlement.TotalBalanceAmout)
  }),
  includes: record => isOfType(type)(record as unknown as Contract)
})

export const projectKinds: Kind[] = [
  kind('验收', 'joint', 'ProjectAcceptances', {
    工程名称: 'Name',
    验收部位: 'AcceptanceSite',
    验收内容: 'AcceptanceContent',
    是否合格: 'IsQualified',
    施工单位: 'ConstructionUnit',
    监理单位: 'SupervisingUnit',
    日期: 'AcceptanceDate'
  }),
  kind('旁站', 'usual', 'ProjectSideStations', {
    工程名称: 'Name',
    工程编号: 'Code',
    '旁站的关键部位、关键工序': 'SiteOperation',
    '旁站的关键部位、关键工序施工情况': 'SiteOperationSituation',
    旁站的问题及处理情况: 'ProblemAndHandling',
    施工单位: 'ConstructionUnit',
    旁站开始时间: 'StartTime',
    旁站结束时间: 'EndTime',
    监理人员: 'Supervisor',
    标签: 'Label'
  }),
  kind('平行检验', 'usual', 'ProjectParallelTestings', {
    工程名称: 'Name',
    检查部位: 'CheckArea',
    检查人员: 'Inspector',
    日期: 'CheckTime',
    检查依据: 'CheckBasis',
    检查记录: 'CheckRecord',
    检查结论: 'CheckConclusions',
    是否符合设计和验收规范要求: 'WhetherItMeets',
    其他: 'Ohter'
  }),
  kind('取样见证', 'short', 'ProjectSampleTestimonies', {
    编号: 'Code',
    工程名称: 'Name',
    工程部位: 'EngineeringSite',
    样品名称: 'SampleName',
    取样数量: 'SampleNumber',
    取样地点: 'SamplingLocation',
    取样人: 'Sampler',
    见证人: 'SampleWitness',
    取样日期: 'SamplingDate',
    见证取样记录: 'SamplingRecord'
  }),
  kind('退场见证', 'short', 'ProjectExitWitnesses', {
    工程名称: 'Name',
    施工单位: 'ConstructionUnit',
    监理单位: 'SupervisingUnit',
    建设单位: 'Construction',
    名称: 'MaterialName',
    分类: 'ExitWitnessClass',
    规格: 'Specifications',
    数量: 'Number',
    处理内容: 'WorkWithContent',
    时间: 'ProcessingDate'
  }),
  kind('巡视', 'short', 'ProjectVisits', {
    工程名称: 'Name',
    巡视的工程部位: 'TourEngineeringSite',
    施工单位: 'ConstructionUnit',
    巡视时间: 'TourTime',
    巡视的现场情况: 'SceneSituation'
  }),
  {
    ...kind('合同台账', 'contract', 'ProjectContracts', contract),
    includes: record => isContract(record as unknown as Contract)
  },
  addition('合同变更', contractTypes.change, '变更金额'),
  addition('补充协议', contractTypes.agreement, '协议金额'),
  kind('招标规划', 'usual', 'ProjectBidStarts', {
    招标金额: 'TenderAmount',
    招标规划名称: 'Title',
    招标范围: 'BidRange',
    合约类型: 'ContractType',
    计划开始时间: 'PlanBeginDateTime',
    计划结束时间: 'PlanEndDateTime',
    招标方式: 'BidMethod',
    实施进度情况: 'ImplementationProgress'
  }),
  kind('支付管理', 'payment', 'ProjectContractPayRecords', {
    '申请金额（元）': 'PaymentMoney',
    进度款名称: 'Name'
  }),
  kind('报批报建', 'usual', 'ProjectReportApprovals', { 工作内容: 'Name' }),
  kind('项目表单', 'short', 'ProjectForms', { 表单名称: 'Name', 创建时间: 'CreatedTime' }),
  kind('会议纪要', 'usual', 'ProjectMeetingSummaries', {
    会议主题: 'Theme',
    会议地点: 'Address',
    会议类型: 'MeetingType',
    会议时间: 'MeetingDate',
    会议内容: 'Content'
  }),
  kind('工程新闻', 'short', 'ProjectNews', {
    名称: 'Name',
    创建时间: 'CreatedTime',
    内容: ({ Content }) => String(Content).replaceAll(/<[^>]+>/g, '')
  }),
  kind('工作任务', 'usual', 'ProjectOthers', {
    工作内容: 'Title',
    计划开始时间: 'StartDateTime',
    计划结束时间: 'EndDateTime',
    负责人: 'SysUserInfo',
    描述: 'Description'
  }),
  kind('成果文件', 'usual', 'ProjectReportFiles', { 文件名称: 'Name', 创建时间: 'CreatedTime' })
]

/** The customer of an opportunity. */
export const customerOf = ({ OrzCommissionedUnit_ID }: AnyRow) => table('OrzCommissionedUnit').find(String(OrzCommissionedUnit_ID))?.Name

export const officeKinds: Kind[] = [
  kind('合同管理', 'fork', 'OrzBusinessContracts', {
    合同名称: 'Name',
    合同编号: 'ContractCode',
    委托单位: 'CustomerUnitName',
    合同金额: 'ContractAmount',
    经办人: 'Operator'
  }),
  kind('商机管理', 'fork', 'OrzCustomerOpportunities', {
    客户名称: customerOf,
    关键人: 'KeyPerson',
    商机描述: 'OpportunityInfo',
    公关计划: 'PRPlan'
  })
]

/** Shows a field of the record's project. */
const ofProject = (field: string) => (record: AnyRow) => aboutProject(projects.find(String(record.ProjectInfo_ID)))?.[field]

/** Projects of the business lines, which have no menu entry. */
export const moneyKinds: Kind[] = [
  kind('收款计划', 'usual', 'CostEditingProjectReceivablePlans', {
    收款名称: 'Name',
    合同名称: ofProject('ContractName'),
    委托单位: ofProject('CommissionedUnit'),
    预计应收金额: 'EstimatedAmount',
    预计收款时间: 'EstimatedCollectionDate'
  }),
  kind('开票申请', 'usual', 'CostEditingProjectBillings', {
    开票名称: 'InvoiceName',
    收款名称: 'ReceivablePlanName',
    委托单位: 'CommissionedUnit',
    发票金额: 'InvoiceAmount',
    申请日期: 'FiledDate'
  })
]

/** Requests of the staff, in the order of their types. */
export const requestKinds: Kind[] = ['请假申请', '外出申请', '出差申请', '加班申请', '补卡申请'].map((name, applyType) => ({
  ...kind(name, 'request', 'OrzOAApplyRecords', {
    申请人: 'UserName',
    部门: 'DepartName',
    开始时间: 'BeginTime',
    结束时间: 'EndTime',
    ...(applyType === 0 && { 天数: 'TotalDays' }),
    [applyType === 3 ? '时长' : '时数']: 'TotalHours',
    事由: 'Reason'
  }),
  applyType
}))
