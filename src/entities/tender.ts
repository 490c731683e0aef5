import { choice, dateTime, day, money, rows, text } from './codecs'
import { defineEntity, type RecordOf } from './entity'
import { parseList } from './json'
import { sumOf } from './numbers'
import { paceOf } from './plan'
import { states } from './states'
import { archiveState, type SummaryField } from './summary'

/** Names of the states of a tender, by their codes. */
export const BidStatus = ['未启动', '启动', '结束']
/** Names of the ways to invite tenders, by their codes. */
export const BidMethod = ['公开招标', '邀请招标', '竞争性谈判', '竞争性磋商', '单一来源', '询价']
export const BidType = ['勘察招标', '设计招标', '监理招标', '施工招标', '专业分包招标', '设备招标']
export const ImplementationProgress = ['招标公告发布', '答疑', '招标文件编制', '回标', '清标', '定标', '发布中标公告', '招标结束']
/** Names of the phases of a project, by their codes. */
export const ProjectPhase = ['前期策划阶段', '方案设计阶段', '扩初设计阶段', '施工图设计阶段', '施工阶段', '竣工阶段']

/** A tender of a project. */
export const tender = defineEntity('ProjectBidStart', {
  Title: text,
  BidRange: text,
  ContractType: text,
  ProjectState: choice(ProjectPhase),
  PlanBeginDateTime: dateTime,
  PlanEndDateTime: dateTime,
  ActualStartDateTime: dateTime,
  ActualEndDateTime: dateTime,
  TenderAmount: money(),
  BidMethod: text,
  BidType: text,
  ImplementationProgress: text,
  /** Only changed by starting or ending the tender. */
  BidStatus: states(BidStatus, ['s0', 's5', 's3']),
  /** The contracts that resulted from the tender. */
  ProjectContractsInfo: rows({ ID: text, Name: text, ContractSignedMoney: money() }, 'list'),
  Remark: text
})
export type Tender = RecordOf<typeof tender.fields>

/** Whether a tender ended early, on time or late. */
export const outcome = ({ PlanEndDateTime, ActualEndDateTime }: Tender): string => paceOf(PlanEndDateTime, ActualEndDateTime)?.text ?? ''

/** Returns the total of the contracts that resulted from a tender, or `undefined` if there are none. */
export function contractSum(record: object): number | undefined {
  const contracts = parseList<{ ContractSignedMoney?: number | null }>((record as Partial<Tender>).ProjectContractsInfo)
  return contracts.length ? sumOf(contracts.map(({ ContractSignedMoney }) => ContractSignedMoney)) : undefined
}

export const contractNames = ({ ProjectContractsInfo: contracts }: Tender) => contracts.map(({ Name }) => `《${Name}》`).join(' ')

const stage: SummaryField<Tender> = ['招标阶段', 'ProjectState']
/** What the approvers of a tender read. The two pages from which it is sent differ in how they show dates and contracts. */
export const tenderSummary = (isPlan: boolean): SummaryField<Tender>[] => {
  const date = isPlan ? dateTime : day
  return [
    ['招标金额', 'TenderAmount'],
    ['招标规划名称', 'Title'],
    ['招标范围', 'BidRange'],
    ['合约类型', 'ContractType'],
    ...(isPlan ? [stage] : []),
    ['计划开始时间', 'PlanBeginDateTime', date],
    ['计划结束时间', 'PlanEndDateTime', date],
    ['实际开始时间', 'ActualStartDateTime', date],
    ['实际结束时间', 'ActualEndDateTime', date],
    ['完成情况', outcome],
    ['合同名称', contractNames],
    [isPlan ? '合同金额' : '合同金额（元）', contractSum, money()],
    ['招标方式', 'BidMethod'],
    ['招投标状态', 'BidStatus'],
    archiveState,
    ['实施进度情况', 'ImplementationProgress']
  ]
}
