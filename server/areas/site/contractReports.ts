/** Reports on the contracts and the investment of a project. */
import { sumOf } from '@/entities/numbers'
import { type RequestContext, service } from '../../area'
import { groupBy } from '../../groupBy'
import { type AnyRow, table } from '../../rows'
import { isFree, states } from '../../workflow/model'
import { type Contract, type Payment, paymentsOf } from './contracts'

const contracts = table<Contract & { ContractCategory?: string; ContractSignedMoney?: number }>('ProjectContract')

/** The amount of its last audit. */
const audited = ({ ProjectContractPayRecordItems: items, PaymentMoney }: Payment) =>
  items?.at(-1)?.ProjectContractPayRecordItemAmounts.at(-1)?.Amount ?? PaymentMoney

const payments = ({ scope }: RequestContext) =>
  groupBy(
    contracts.all(scope).filter(({ DataType }) => !DataType),
    ({ ContractCategory }) => ContractCategory
  ).map(([Type, own]) => {
    const applied = own.flatMap(({ ID }) => paymentsOf(ID, scope)).filter(({ AuditStatus }) => !isFree(AuditStatus))
    return {
      Type,
      ConfirmMoney: sumOf(own.map(({ ContractSignedMoney }) => ContractSignedMoney)),
      PaymentMoney: sumOf(applied.map(({ PaymentMoney }) => PaymentMoney)),
      ActualAmount: sumOf(applied.map(audited)),
      HandFillAmount: sumOf(applied.map(payment => (payment.AuditStatus === states.agreed ? payment.ActualPaymentAmount : 0)))
    }
  })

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
