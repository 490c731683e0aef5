/** Tables about the server's menus: which entries have a page in the app, and its route. */

/** Modules that have pages in the app, by the server's own keys. The menu leaves out all others. */
export const FinishMenuKeyList = [
  'PROJECT_FOURTHBOARD',
  'PROJECT_CONTRACTPLAN',
  'PROJECT_BID_PLAN',
  'PROJECT_BID_LEDGER',
  'PROJECT_GENEINFO',
  'PROJECT_MEETINGSUMMARY',
  'PROJECT_REPORTAPPROVAL',
  'PROJECT_CONTACT',
  'PROJECT_ALTER',
  'PROJECT_AGREEMENT',
  'PROJECT_CONDATACOUNT',
  'PROJECT_SUMMARY',
  'PAYMENTSTATISTICS',
  'PROJECT_FORM',
  'PROJECT_MONTHLY',
  'PROJECT_ONLINEMEETING',
  'PROJECT_VISITSG',
  'PROJECY_ACCEPTANCE',
  'PROJECT_CLARIFICATION',
  'PROJECT_SAFETY_CHECK',
  'PROJECT_WORKER',
  'QRCODESETTIN',
  'PROJECT_MODEL',
  'PROJECT_VIDEO',
  'PROJECT_SEC_INVEST',
  'PROJECT_QSINDEX',
  'PROJECT_FLOWOFWORK',
  'HTML_DOCUMENT',
  'PROJECT_STAGECOST',
  'PROJECT_DANGER',
  'PROJECT_INSPECTION',
  'PROJECT_PROJECTSAMPLETESTIMONY',
  'PROJECT_EXITWITNESS',
  'PROJECT_PARALLELTESTING',
  'PROJECT_SIDESTATION',
  'PROJECT_DYNAMIC',
  'PROJECT_RECT_NOTICE',
  'PROJECT_DOCUMENT',
  'PROJECT_EDUCATION',
  'PROJECT_EDUCATION_COUNT',
  'PROJECT_COST',
  'PROJECT_FIGURE',
  'PROJECT_COMMON',
  'CLOUD_MEETING',
  'PROJECT_DRAWINGMANAGE',
  'PROJECT_PROJECTACTUALMEASUREMENT',
  'PROJECT_PROJECTACTUALMEASUREMENTSTATISTICS',
  'PROJECT_TARGETCOST',
  'PROJECT_NEWS',
  'PROJECT_PLAN',
  'PROJECT_MEMBER',
  'PROJECTSTAMPMANAGE',
  'PROJECT_SETTING_UPDATE',
  'PROJECT_BUIDER',
  'PROJECT_MATERIAL'
] as const
export type ModuleKey = (typeof FinishMenuKeyList)[number]

/** The names of these modules, for menus whose entries have no key. */
export const FinishMenuList = `
  安全整改通知单 班前教育 班前教育汇总 BIM 安全资金投入 全部应用 项目资料 前期咨询 监理咨询 勘察咨询 设计咨询 造价咨询 招标代理
  BIM咨询 项目策划 合约规划 招标规划 招标台账 报批报建 合同管理 合同台账 合同变更 补充协议 合同数据汇总 支付管理 支付统计 项目表单
  周报月报 周报看板 二维码管理 会议 交底 教育培训 考核 持证上岗 模型管理 图纸管理 审批列表 html文档 专项咨询 进度成本 巡检
  安全质量问题 取样见证 退场见证 平行检验 现场动态 旁站 巡视 验收 项目审批 表单流程列表 发起审批 自定义二维码 危险源管理 整改通知单
  部门/成员
`
  .trim()
  .split(/\s+/)

/** The names of entries that the app never shows. */
export const specialMenuList = [
  'PC版',
  '手机版',
  '周报（PC端）',
  '周报（移动端）',
  '水印动态',
  '工程竣工图',
  '现场验收图',
  '安全质量',
  '分部分项验收',
  '现场航拍',
  '竣工图纸',
  '全专业碰撞检查'
]

/** Returns the index of a module in `FinishMenuKeyList`, or -1. */
export const setdevelopMenu = (ModuleKey: string): number => (FinishMenuKeyList as readonly string[]).indexOf(ModuleKey)
/** Returns the index of a name in `specialMenuList`, or -1. */
export const setspecialMenu = (Name: string): number => specialMenuList.indexOf(Name)
/** Whether the app has pages for the module of a menu entry. */
export const hasPhonePage = ({ ModuleKey }: { ModuleKey: string }): boolean => setdevelopMenu(ModuleKey) >= 0

/** The default modules of a project's home menu. */
export const commonMenu = [
  { Name: '现场动态', ModuleKey: 'PROJECT_DYNAMIC' },
  { Name: '安全质量问题', ModuleKey: 'PROJECT_QSINDEX' },
  { Name: '取样见证', ModuleKey: 'PROJECT_PROJECTSAMPLETESTIMONY' },
  { Name: '退场见证', ModuleKey: 'PROJECT_EXITWITNESS' },
  { Name: '平行检验', ModuleKey: 'PROJECT_PARALLELTESTING' },
  { Name: '旁站', ModuleKey: 'PROJECT_SIDESTATION' },
  { Name: '巡视', ModuleKey: 'PROJECT_VISITSG' }
]

/** The pages of records that aren't "Detail" in the folder of their menu entry, by that folder. */
export const recordPages: Record<string, string> = {
  BidIndex: '/pages/WorkSpace/BidIndex/BidIndexDetail',
  ProjectCost: '/pages/WorkSpace/ProjectCost/ProjectCostDetail',
  ProjectInspection: '/pages/WorkSpace/ProjectInspection/ProjectInspectionDetail',
  MonthlyReportParam: '/pages/WorkSpace/MonthlyReport/Detail',
  NewWeeklyMonthlyParam: '/pages/WorkSpace/MonthlyReport/Detail'
}

/** The business lines of the office. The numbers are the `ProjectType` of their projects. */
export const lineTypes = { cost: 1, bid: 2, tender: 3, investment: 4, processCost: 7, supervision: 8 } as const

const inFolder = (folder: string, ...names: string[]) =>
  names.map((name): [text: string, page: string] => [name, `/pagesOA/${folder}/${name}/${name}`])
/** Matches the name only at the start of a folder or file in the URL. */
const whole = (pages: [text: string, page: string][]) => pages.map(([text, page]): [text: string, page: string] => [`/${text}`, page])

/** Bid agency, tender and investment share these pages. */
const agencyPages: [text: string, page: string][] = [
  ...inFolder('ZbWorkSpace', 'Performance', 'DocumentSettlementFee', 'ProjectDocument'),
  ['ProjectPayment', '/pagesOA/ZbWorkSpace/ProjectPayment/projectManage']
]

/** Pages whose route doesn't follow from the URL of their menu entry, by business line. The first text that the URL contains decides. */
export const linePages: Partial<Record<number, [text: string, page: string][]>> = {
  [lineTypes.bid]: agencyPages,
  [lineTypes.tender]: [
    ...whole(inFolder('WorkSpace', 'RecordsProject')),
    ...inFolder(
      'TbWorkSpace',
      'BidApply',
      'RaiseDoubts',
      'CompiledBiddingDocuments',
      'BidingDocumentSend',
      'PaymentBidSecurity',
      'BidResult',
      'ReleasedDeposit',
      'Quotation',
      'BidingDocumentArchive',
      'BidingAssessment'
    ),
    ...agencyPages
  ],
  [lineTypes.investment]: [...whole(inFolder('TzWorkSpace', 'ProjectArchive')), ...agencyPages],
  [lineTypes.processCost]: inFolder(
    'ProcessCostWorkSpace',
    'BasicInformation',
    'PhaseDistribution',
    'Contract',
    'ProjectPayment',
    'ProjectKeyPoint',
    'InformationDisclosure'
  ),
  [lineTypes.supervision]: whole(inFolder('WorkSpace', 'SupervisorPageSummary'))
}
