/** What a project's client owes, and what of it has come in. */
import { service } from '../../area'
import { type Row, table } from '../../rows'

export interface Plan extends Row {
  EstimatedAmount: number
  ReceivedAmount: number
}

export function totals(plans: Plan[]) {
  const sum = (field: 'EstimatedAmount' | 'ReceivedAmount') => plans.reduce((total, plan) => total + plan[field], 0)
  const [EstimatedAmount, ReceivedAmount] = [sum('EstimatedAmount'), sum('ReceivedAmount')]
  return { EstimatedAmount, ReceivedAmount, UncollectedAmount: EstimatedAmount - ReceivedAmount }
}

export default ['CostProjectReceivablePlan', 'BidProjectReceivablePlan', 'CostEditingProjectReceivablePlan'].map(entity => {
  const plans = table<Plan>(entity)
  return service(entity, { 'GET GetReceivablePlansStatistics': ({ scope }) => totals(plans.all(scope)) })
})
