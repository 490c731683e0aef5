/** What a project's contracts come to. */
import { type Call, service } from '../../area'
import { parts } from '../../parts'
import { type AnyRow, table } from '../../rows'
import { isFree, states } from '../../workflow/model'
import { type Contract, type Payment, paymentsOf } from './contracts'

const contracts = table<Contract & { ContractCategory?: string; ContractSignedMoney?: number }>('ProjectContract')

const sum = <T>(rows: readonly T[], amountOf: (row: T) => unknown): number =>
  Math.round(rows.reduce((total, row) => total + Number(amountOf(row) ?? 0) * 100, 0)) / 100
/** What its last audit has come to. */
const audited = ({ ProjectContractPayRecordItems: items, PaymentMoney }: Payment) =>
  items?.at(-1)?.ProjectContractPayRecordItemAmounts.at(-1)?.Amount ?? PaymentMoney

const payments = ({ scope }: Call) =>
  parts(
    contracts.all(scope).filter(({ DataType }) => !DataType),
    ({ ContractCategory }) => ContractCategory
  ).map(([Type, own]) => {
    const applied = own.flatMap(({ ID }) => paymentsOf(ID, scope)).filter(({ AuditStatus }) => !isFree(AuditStatus))
    return {
      Type,
      ConfirmMoney: sum(own, ({ ContractSignedMoney }) => ContractSignedMoney),
      PaymentMoney: sum(applied, ({ PaymentMoney }) => PaymentMoney),
      ActualAmount: sum(applied, audited),
      HandFillAmount: sum(
        applied.filter(({ AuditStatus }) => AuditStatus === states.agreed),
        ({ ActualPaymentAmount }) => ActualPaymentAmount
      )
    }
  })

/** The items of the investment with their totals in each version. */
function investment({ scope }: Call) {
  const versionList = table('InvestmentVersion')
    .all(scope)
    .map(({ ID, Name }) => ({ ID, Name }))
  const dataList = table('InvestmentItem')
    .all(scope)
    .map(({ ID, ParentID, Name, Totals }: AnyRow) => ({
      ...{ ID, ParentID, 工程费用或名称: Name },
      ...Object.fromEntries(Object.entries(Totals as object).map(([version, Total]) => [version, { Total }]))
    }))
  return { versionList, dataList }
}

export default service('Report', { 'GET ProjectPaymentSummary': payments, 'GET InvestmentControl2': investment })
