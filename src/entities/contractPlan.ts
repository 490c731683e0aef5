import { type Codec, money, text } from './codecs'
import { defineEntity, type RecordOf } from './entity'
import { parseRecord } from './json'
import { states } from './states'

export const contractKinds = ['工程类', '材料设备类', '服务类', '其他'] as const
/** Names of the states of a contract plan, by their codes. */
export const ContractState = ['未生成', '已生成招投标', '已生成合同台账']
export const planState = states(ContractState, ['s0', 's5', 's3'])

/** The tender or contract that was created from the plan. */
const followUp: Codec<object | undefined> = { read: parseRecord, write: record => record ?? null, show: () => '' }

/** A planned purchase of a project, before any tender. */
export const contractPlan = defineEntity('ProjectContractPlan', {
  NO: text,
  Name: text,
  ContractRange: text,
  ContractType: text,
  TargetCost: money(),
  ProjectBidStart: followUp,
  ProjectContract: followUp
})
export type ContractPlan = RecordOf<typeof contractPlan.fields>

/** Returns the index of a plan's state in `ContractState`. */
export function stateOf({ ProjectBidStart, ProjectContract }: ContractPlan): number {
  if (ProjectContract) return 2
  return ProjectBidStart ? 1 : 0
}
