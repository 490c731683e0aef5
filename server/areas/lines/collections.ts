/** Receivables of a project, and the money received. */
import { roundToCents, sumOf } from '@/entities/numbers'
import { service } from '../../area'
import { type Row, table } from '../../rows'

export interface Plan extends Row {
  EstimatedAmount: number
  ReceivedAmount: number
}

export function totals(plans: Plan[]) {
  const [EstimatedAmount, ReceivedAmount] = [sumOf(plans.map(plan => plan.EstimatedAmount)), sumOf(plans.map(plan => plan.ReceivedAmount))]
  return { EstimatedAmount, ReceivedAmount, UncollectedAmount: roundToCents(EstimatedAmount - ReceivedAmount) }
}

/** The same, as it stands beside a project. */
export function totalsOfProject(plans: Plan[]) {
  const { EstimatedAmount, ReceivedAmount, UncollectedAmount } = totals(plans)
  return { TotalReceivableAmount: EstimatedAmount, TotalReceivedAmount: ReceivedAmount, TotalUnReceivedAmount: UncollectedAmount }
}

export default ['CostProjectReceivablePlan', 'BidProjectReceivablePlan', 'CostEditingProjectReceivablePlan'].map(entity => {
  const plans = table<Plan>(entity)
  return service(entity, { 'GET GetReceivablePlansStatistics': ({ scope }) => totals(plans.all(scope)) })
})
