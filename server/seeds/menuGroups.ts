/** The menu of a building project. Existing databases get a new entry with `npm run dev:fresh`. */
import type { ModuleKey } from '@/common/menuTables'

/** These modules have pages on the desktop only, so phones leave their entries out. */
type DesktopModule = 'PROJECT_QRCODESELF' | 'PROJECT_COLLISIONCHECK'

/** The entry's name, its module, the folder of its page in src/pages/WorkSpace, and fixed parameters of the page. */
export type Entry = [name: string, module: ModuleKey | DesktopModule, folder: string, fixed?: Record<string, string | number>]

/**
 * A heading of the menu with the entries below it. The modules of entries are checked against
 * known keys, but that of the group is a plain string, so the compiler doesn't notice a typo in
 * it.
 */
interface Group {
  name: string
  /**
   * This key doesn't identify a group. NAV_BID, for example, stands on both 合同管理 and 招标代理, and
   * NAV_EARLY on both 项目资料 and 项目信息, so code that looks for one group has to use its name.
   */
  module: string
  /** The number of its kind of consulting. */
  kind: number
  /** Listed below 专项咨询, which the app replaces with its groups. */
  special?: true
  /**
   * Neither module nor folder has to be unique: 技术交底 and 安全交底 share both, as do 日报, 周报 and 月报, so
   * only the name tells them apart. messages.ts also passes names such as 旁站, 合同台账 and 工作任务 to
   * `menuEntry`, so renaming one of those entries needs the same change there.
   */
  entries: Entry[]
}

/**
 * The braces are part of the values: nothing here fills them in, and they go into the entries as
 * plain text. Some entries spread this object and add their own parameters, while 成果文件 and 工作任务
 * use the object itself. Changing it at run time would therefore affect both of these at once.
 */
const ofEntry = { NavToken: '{NavToken}', ProjectState: '{ProjectState}' }

/**
 * Several entries open the same page and differ only in their fixed parameters: ContractNew gets
 * DataType 0 for the ledger, 1 for changes and 2 for agreements, and the rectification notices get
 * 安全 or 质量 as QSType. The entry 专项咨询 has no page folder but hover_showSubMenu, and is the place
 * for the groups marked `special`. The dashboards are built from pairs, so 投资看板 with TZZX becomes
 * an entry with { Name: 'TZZX' }; `as const` keeps each pair a tuple of two texts rather than an
 * array of any length.
 */
export const groups: Group[] = [
  {
    name: '施工现场管理',
    module: 'NAV_SUPERVISION',
    kind: 5,
    special: true,
    entries: [
      ['现场动态', 'PROJECT_DYNAMIC', 'ProjectDynamic', { ...ofEntry, DynamicCategory: '现场动态' }],
      ['安全质量问题', 'PROJECT_QSINDEX', 'ProjectQSIndex'],
      ['取样见证', 'PROJECT_PROJECTSAMPLETESTIMONY', 'ProjectSampleTestimony'],
      ['退场见证', 'PROJECT_EXITWITNESS', 'ProjectExitWitness'],
      ['平行检验', 'PROJECT_PARALLELTESTING', 'ProjectParallelTesting'],
      ['旁站', 'PROJECT_SIDESTATION', 'ProjectSideStation'],
      ['巡视', 'PROJECT_VISITSG', 'ProjectVisitsg'],
      ['验收', 'PROJECY_ACCEPTANCE', 'ProjectAcceptance']
    ]
  },
  {
    name: '安全管理',
    module: 'NAV_SPECIAL',
    kind: 3,
    special: true,
    entries: [
      ['巡检', 'PROJECT_INSPECTION', 'ProjectInspection'],
      ['危险源管理', 'PROJECT_DANGER', 'DangerPublic'],
      ['安全整改通知单', 'PROJECT_RECT_NOTICE', 'RectificationNoticeParam', { QSType: '安全', DateType: '日常', Sponsor: '监理' }],
      ['班前教育', 'PROJECT_EDUCATION', 'TeamEducation'],
      ['班前教育汇总', 'PROJECT_EDUCATION_COUNT', 'TeamEducationStatistics'],
      ['安全资金投入', 'PROJECT_SEC_INVEST', 'SecurityInvestment'],
      ['持证上岗', 'PROJECT_WORKER', 'ProjectWorker'],
      ['考核', 'PROJECT_SAFETY_CHECK', 'SafetyResponsibilityCheck', { AssessType: 0 }]
    ]
  },
  {
    name: '合同管理',
    module: 'NAV_BID',
    kind: 5,
    entries: [
      ['合同台账', 'PROJECT_CONTACT', 'ContractNew', { DataType: 0 }],
      ['合同变更', 'PROJECT_ALTER', 'DyConstructChange'],
      ['补充协议', 'PROJECT_AGREEMENT', 'DyConstructAgree'],
      ['支付管理', 'PROJECT_SUMMARY', 'ConsultingAudit'],
      ['支付统计', 'PAYMENTSTATISTICS', 'PaymentStatistics'],
      ['合同数据汇总', 'PROJECT_CONDATACOUNT', 'DataAggregation'],
      ['合同查询', 'PROJECT_CONTACT', 'ContractIndex'],
      ['变更登记', 'PROJECT_ALTER', 'ContractNew', { DataType: 1 }],
      ['协议登记', 'PROJECT_AGREEMENT', 'ContractNew', { DataType: 2 }]
    ]
  },
  {
    name: '招标代理',
    module: 'NAV_BID',
    kind: 4,
    entries: [
      ['合约规划', 'PROJECT_CONTRACTPLAN', 'ContractPlan'],
      ['合约规划总览', 'PROJECT_CONTRACTPLAN', 'ContractPlanNew'],
      ['招标规划', 'PROJECT_BID_PLAN', 'BidPlan'],
      ['招标台账', 'PROJECT_BID_LEDGER', 'BidIndex']
    ]
  },
  {
    name: '项目资料',
    module: 'NAV_EARLY',
    kind: 3,
    entries: [
      ['项目资料', 'PROJECT_DOCUMENT', 'DocumentFrm'],
      ['监理资料', 'PROJECT_DOCUMENT', 'GeneralDocument', { ...ofEntry, Type: 0 }],
      ['影像资料', 'PROJECT_FIGURE', 'GeneralDocument', { ...ofEntry, Type: 1 }],
      ['视频资料', 'PROJECT_FIGURE', 'GeneralDocument', { ...ofEntry, Type: 2 }],
      ['录音资料', 'PROJECT_COMMON', 'GeneralDocument', { ...ofEntry, Type: 3 }],
      ['竣工资料', 'PROJECT_DOCUMENT', 'GeneralDocument', { ...ofEntry, Type: 5 }],
      ['成果文件', 'HTML_DOCUMENT', 'WordPage', ofEntry],
      ['图纸管理', 'PROJECT_DRAWINGMANAGE', 'DrawingIndex'],
      ['图纸目录', 'PROJECT_DRAWINGMANAGE', 'Drawing'],
      ['设计变更图', 'PROJECT_DRAWINGMANAGE', 'DrawingManage'],
      ['模型管理', 'PROJECT_MODEL', 'Model'],
      ['模型目录', 'PROJECT_MODEL', 'ModelIndex']
    ]
  },
  {
    name: '进度管理',
    module: 'NAV_SURVEY',
    kind: 3,
    entries: [
      ['施工计划', 'PROJECT_PLAN', 'DevelopmentPlan'],
      ['总控计划', 'PROJECT_PLAN', 'DevelopmentNewPlan', { Version: '总控计划' }],
      ['工作任务', 'PROJECT_COMMON', 'OtherUp', ofEntry],
      ['形象进度', 'PROJECT_BUIDER', 'ConstructionImageProgress'],
      ['形象进度周报', 'PROJECT_BUIDER', 'ConstructionImageProgressWeek'],
      ['报批报建', 'PROJECT_REPORTAPPROVAL', 'ReportApproval']
    ]
  },
  {
    name: '质量与成本',
    module: 'NAV_DESIGN',
    kind: 5,
    entries: [
      ['质量整改通知单', 'PROJECT_RECT_NOTICE', 'RectificationNoticeParam', { QSType: '质量', DateType: '日常', Sponsor: '监理' }],
      ['实测实量', 'PROJECT_PROJECTACTUALMEASUREMENT', 'ProjectActualMeasurement'],
      ['实测统计', 'PROJECT_PROJECTACTUALMEASUREMENTSTATISTICS', 'ProjectActualMeasurementStatistics'],
      ['材料跟踪', 'PROJECT_MATERIAL', 'MaterialsIndex'],
      ['进度成本', 'PROJECT_STAGECOST', 'ProjectCost'],
      ['目标成本', 'PROJECT_TARGETCOST', 'TargetCost']
    ]
  },
  {
    name: '会议与报告',
    module: 'NAV_SEND',
    kind: 3,
    entries: [
      ['会议', 'PROJECT_ONLINEMEETING', 'OnlineMeeting'],
      ['会议纪要', 'PROJECT_MEETINGSUMMARY', 'SummaryOfTheMeetingCC'],
      ['云会议', 'CLOUD_MEETING', 'NewVideoConference'],
      ['技术交底', 'PROJECT_CLARIFICATION', 'Clarificaiton'],
      ['安全交底', 'PROJECT_CLARIFICATION', 'Clarificaiton'],
      ['周报月报', 'PROJECT_MONTHLY', 'MonthlyReport'],
      ['日报', 'PROJECT_MONTHLY', 'MonthlyReportParam'],
      ['周报', 'PROJECT_MONTHLY', 'MonthlyReportParam'],
      ['月报', 'PROJECT_MONTHLY', 'MonthlyReportParam'],
      ['周报看板', 'PROJECT_FOURTHBOARD', 'NewWeeklyMonthlyParam'],
      ['项目表单', 'PROJECT_FORM', 'ProjectForm'],
      ['项目审批', 'PROJECT_FLOWOFWORK', 'FlowOfWork']
    ]
  },
  {
    name: '项目信息',
    module: 'NAV_EARLY',
    kind: 0,
    entries: [
      ['项目概况', 'PROJECT_GENEINFO', 'ProjectBasic'],
      ['部门/成员', 'PROJECT_MEMBER', 'Member'],
      ['组织架构', 'PROJECT_MEMBER', 'ProjectStructureChart'],
      ['工程新闻', 'PROJECT_NEWS', 'ProjectNews'],
      ['通知公告', 'PROJECT_NEWS', 'ProjectNews'],
      ['视频监控', 'PROJECT_VIDEO', 'Video'],
      ['印章管理', 'PROJECTSTAMPMANAGE', 'ProjectStampManage'],
      ['自定义二维码', 'QRCODESETTIN', 'QRcodeSettingIndex'],
      ['自建二维码', 'PROJECT_QRCODESELF', 'QRCodeCustom'],
      ['全专业碰撞检查', 'PROJECT_COLLISIONCHECK', 'CollisionCheck'],
      ['专项咨询', 'PROJECT_COMMON', 'hover_showSubMenu']
    ]
  },
  {
    name: '项目看板',
    module: 'NAV_FORMFLOW',
    kind: 6,
    entries: (
      [
        ['总控看板', 'totalControl'],
        ['投资看板', 'TZZX'],
        ['勘察看板', 'KCZX'],
        ['设计看板', 'SJZX'],
        ['造价看板', 'ZJZX'],
        ['招标看板', 'ZBZX'],
        ['监理看板', 'JLZX'],
        ['BIM看板', 'BIMZX']
      ] as const
    ).map(([name, Name]) => [name, 'PROJECT_FOURTHBOARD', 'CustomKanBan/ConfigCenter', { Name }])
  }
]
