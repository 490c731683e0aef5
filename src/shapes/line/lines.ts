/** The business lines of the office, with the endpoints for their projects' menus, stages and money. */
import * as bid from '@/api/BidPro'
import * as cost from '@/api/CostPro'
import type { AnyRecord } from '@/api/endpoint'
import { GetProjectMenuInfo } from '@/api/FilterProject'
import * as investment from '@/api/InvestPro'
import * as processCost from '@/api/ReviewPro'
import * as supervision from '@/api/SuperPro'
import * as tender from '@/api/TenderPro'
import { lineTypes } from '@/common/menuTables'
import { treeClassList } from '@/common/trees'
import type { WorkMenuItem } from '@/entities/menu'
import type { HandedKey } from '@/store/handed'

/** A stage of a project. It is also an entry of the project's menu. */
export interface Stage extends WorkMenuItem {
  Nave_Name?: string
  /** Index in the states of `stageState`. */
  AuditStatus?: number
  /** The person responsible. */
  UserID?: string
  UserName?: string
  StartDate?: string | null
  PlanCompleteDate?: string | null
  /** Missing while the stage is open. */
  EndDate?: string | null
  /** Whether the server counts the stage as late. */
  IsDelay?: boolean
}

interface Receivables {
  EstimatedAmount?: number
  ReceivedAmount?: number
}

export interface Line {
  type: number
  /** The handover key with which the project list passes a project to its pages. */
  key?: HandedKey
  /** Title above the current stage on the hub. */
  title?: string
  /** Name of the menu group that contains the stages. */
  group?: string
  /** Loads the project's menu as a flat list. */
  menu(project: string): Promise<readonly Stage[]>
  /** Loads all stages, with the people who work on them. */
  stages?(project: string): Promise<readonly Stage[]>
  /** The page with the timeline of the stages. */
  timeline?: string
  /** The amounts receivable and received, of all instalments, and the page with their details. */
  money?: { load(project: string): Promise<Receivables>; page: string }
  /** Whether the hub shows the progress of the compilation tasks. */
  hasTasks?: boolean
}

const bySort = { order: 'Sort asc', isVisitor: false }
const byPlan = { order: 'PlanCompleteDate asc' }
/** Converts rows to stages. Some endpoints send the stage's name as `Nave_Name`. */
const asStages = async (answer: Promise<readonly AnyRecord[]>) =>
  ((await answer) as readonly unknown[] as readonly Stage[]).map(stage => ({ ...stage, Name: stage.Nave_Name || stage.Name }))

/** Sorts a menu, since not every server applies the requested order. */
const sorted = async (answer: Promise<readonly Stage[]>) => (await answer).toSorted((a, b) => (a.Sort ?? 0) - (b.Sort ?? 0))

/** A fixed menu entry, for projects without a menu on the server. */
const entry = (Name: string, page: string, ModuleKey: string): Stage => ({
  ID: page,
  Name,
  Url: `/ProcessCostWorkSpace/${page}`,
  ModuleKey,
  Token: ''
})

export const lines = {
  cost: {
    type: lineTypes.cost,
    title: '造价管理',
    group: '造价管理',
    menu: projectID => GetProjectMenuInfo({ projectID, ...byPlan, type: 1, isVisitor: false }),
    stages: project => asStages(cost.GetProcess({ ProjectInfo_ID: project, ...byPlan })),
    timeline: '/pagesOA/WorkSpace/CostManagement/CostManagement',
    money: {
      load: project => cost.GetReceivablePlansStatistics({ ProjectInfo_ID: project }),
      page: '/pagesOA/WorkSpace/ProjectPayment/projectManage/projectManage'
    },
    hasTasks: true
  },
  bid: {
    type: lineTypes.bid,
    key: 'ZbProjectInfos',
    title: '项目进度',
    group: '招标代理',
    menu: project => sorted(bid.GetUserWorksAndNaves({ ProjectInfo_ID: project, ...bySort })),
    stages: project => asStages(bid.GetProcess({ ProjectInfo_ID: project, ...byPlan })),
    timeline: '/pagesOA/ZbWorkSpace/BiddingAgency/BiddingAgency',
    money: {
      load: project => bid.GetZBReceivablePlansStatistics({ ProjectInfo_ID: project }),
      page: '/pagesOA/ZbWorkSpace/ProjectPayment/projectManage'
    }
  },
  tender: {
    type: lineTypes.tender,
    key: 'TbProjectInfos',
    title: '项目进度',
    group: '投标项目',
    menu: project => sorted(tender.GetUserWorksAndNaves({ ProjectInfo_ID: project, ...bySort })),
    stages: project => asStages(tender.GetProcess({ ProjectInfo_ID: project, ...byPlan })),
    timeline: '/pagesOA/TbWorkSpace/BiddingAgency/BiddingAgency'
  },
  investment: {
    type: lineTypes.investment,
    key: 'TzProjectInfos',
    title: '项目进度',
    group: '投资咨询',
    menu: project => sorted(investment.GetUserWorksAndNaves({ ProjectInfo_ID: project })),
    stages: project => asStages(investment.GetProcess({ ProjectInfo_ID: project, ...byPlan })),
    timeline: '/pagesOA/TzWorkSpace/BiddingAgency/BiddingAgency'
  },
  supervision: {
    type: lineTypes.supervision,
    key: 'JlProjectInfos',
    menu: project => supervision.GetUserWorksAndNaves({ ProjectInfo_ID: project })
  },
  processCost: {
    type: lineTypes.processCost,
    key: 'ProcessCost',
    menu: async () => [
      entry('基本信息', 'BasicInformation', 'PROJECT_GENEINFO'),
      entry('阶段分配', 'PhaseDistribution', 'PROJECT_PLAN'),
      entry('合同', 'Contract', 'PROJECT_CONTACT'),
      entry('项目收款', 'ProjectPayment', 'PROJECT_SUMMARY'),
      entry('项目要点', 'ProjectKeyPoint', 'PROJECT_NEWS'),
      entry('交底资料', 'InformationDisclosure', 'PROJECT_DOCUMENT')
    ],
    money: {
      load: project => processCost.GetReceivablePlansStatistics({ ProjectInfo_ID: project }),
      page: '/pagesOA/ProcessCostWorkSpace/ProjectPayment/ProjectPayment'
    }
  }
} satisfies Record<string, Line>
export type LineName = keyof typeof lines

/** Loads the project's menu: the entries for its management, and the stages in their order. A line without a `group` has no stages. */
export async function menuOf({ menu, group }: Line, project: string): Promise<{ entries: readonly Stage[]; stages: readonly Stage[] }> {
  const all = await menu(project)
  if (!group) return { entries: all.filter(({ Url }) => Url && Url !== '#'), stages: [] }
  const groups = treeClassList(all, 'SysProjectNave_ID', 'SysProjectNave_Parent_ID')
  const within = (name: string): readonly Stage[] => groups.findLast(({ Name }) => Name === name)?.children ?? []
  return { entries: within('项目管理'), stages: within(group) }
}
