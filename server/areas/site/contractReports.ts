/** Reports on the contracts and the investment of a project. */
import { sumOf } from '@/entities/numbers'
import { auditedAmount, dueAmount, isTaken } from '@/entities/payment'
import { type RequestContext, service } from '../../area'
import { contracts, countedAmount, parentOf, paymentsOf, totals } from '../../contracts'
import { groupBy } from '../../groupBy'
import { type AnyRow, table } from '../../rows'

/** Changes and agreements count in the category of their contract. */
const payments = ({ scope }: RequestContext) =>
  groupBy(contracts.all(scope), contract => (parentOf(contract) ?? contract).ContractCategory).map(([Type, own]) => ({
    Type,
    ConfirmMoney: sumOf(own.map(countedAmount)),
    PaymentMoney: sumOf(own.flatMap(paymentsOf).filter(isTaken).map(auditedAmount)),
    ActualAmount: sumOf(own.flatMap(paymentsOf).filter(isTaken).map(dueAmount)),
    HandFillAmount: sumOf(own.map(totals.PaidAmount))
  }))

/** The items of the investment with their totals in each version. */
function investment({ scope }: RequestContext) {
  const versionList = table('InvestmentVersion')
    .all(scope)
    .map(({ ID, Name }) => ({ ID, Name }))
  const items = table('InvestmentItem').all(scope) as (AnyRow & { Totals: Record<string, number> })[]
  const itemWith = (item: (typeof items)[number], show: (total: number) => unknown) => ({
    ...{ ID: item.ID, ParentID: item.ParentID, 工程费用或名称: item.Name },
    ...Object.fromEntries(versionList.map(({ ID }) => [ID, show(item.Totals[ID] ?? 0)]))
  })
  return { versionList, items, itemWith }
}

export default service('Report', {
  'GET ProjectPaymentSummary': payments,
  /** The dashboard takes the highest items, in 万元. */
  'GET InvestmentControl'(call) {
    const { versionList, items, itemWith } = investment(call)
    return { versionList, dataList: items.filter(({ ParentID }) => !ParentID).map(item => itemWith(item, total => total / 10_000)) }
  },
  'GET InvestmentControl2'(call) {
    const { versionList, items, itemWith } = investment(call)
    return { versionList, dataList: items.map(item => itemWith(item, Total => ({ Total }))) }
  }
})
