/** Record types with approvals: their menu entry and table, and their approval template. */
import { type Contract, contractTypes, isContract, isOfType } from '../../contracts'
import type { AnyRow } from '../../rows'
import type { Way } from './steps'

export interface Kind {
  menu: string
  way: Way
  /** The name of the record type in approvals: `approval.as` of its area in server/areas. */
  table: string
  /** Whether a record of the table belongs to this type. By default, all do. */
  includes?(record: AnyRow): boolean
  applyType?: number
}

const kind = (menu: string, way: Way, table: string): Kind => ({ menu, way, table })

/** Changes and agreements are stored in the table of contracts. */
const addition = (menu: string, type: number): Kind => ({
  ...kind(menu, 'contract', 'ProjectContractBalances'),
  includes: record => isOfType(type)(record as unknown as Contract)
})

export const projectKinds: Kind[] = [
  kind('验收', 'joint', 'ProjectAcceptances'),
  kind('旁站', 'usual', 'ProjectSideStations'),
  kind('平行检验', 'usual', 'ProjectParallelTestings'),
  kind('取样见证', 'short', 'ProjectSampleTestimonies'),
  kind('退场见证', 'short', 'ProjectExitWitnesses'),
  kind('巡视', 'short', 'ProjectVisits'),
  {
    ...kind('合同台账', 'contract', 'ProjectContracts'),
    includes: record => isContract(record as unknown as Contract)
  },
  addition('合同变更', contractTypes.change),
  addition('补充协议', contractTypes.agreement),
  kind('招标规划', 'usual', 'ProjectBidStarts'),
  kind('支付管理', 'payment', 'ProjectContractPayRecords'),
  kind('报批报建', 'usual', 'ProjectReportApprovals'),
  kind('项目表单', 'short', 'ProjectForms'),
  kind('会议纪要', 'usual', 'ProjectMeetingSummaries'),
  kind('工程新闻', 'short', 'ProjectNews'),
  kind('工作任务', 'usual', 'ProjectOthers'),
  kind('成果文件', 'usual', 'ProjectReportFiles')
]

export const officeKinds: Kind[] = [kind('合同管理', 'fork', 'OrzBusinessContracts'), kind('商机管理', 'fork', 'OrzCustomerOpportunities')]

/** Projects of the business lines, which have no menu entry. */
export const moneyKinds: Kind[] = [
  kind('收款计划', 'usual', 'CostEditingProjectReceivablePlans'),
  kind('开票申请', 'usual', 'CostEditingProjectBillings')
]

/** Requests of the staff, in the order of their types. */
export const requestKinds: Kind[] = ['请假申请', '外出申请', '出差申请', '加班申请', '补卡申请'].map((name, applyType) => ({
  ...kind(name, 'request', 'OrzOAApplyRecords'),
  applyType
}))
