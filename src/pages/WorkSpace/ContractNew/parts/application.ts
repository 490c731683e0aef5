/** The open payments of a contract, and the effect of an application on them. */
import { isRunning } from '@/entities/approvalStates'
import { type Contract, type Instalment, payableOf, paymentTypes } from '@/entities/contract'
import { roundToCents, sumOf } from '@/entities/numbers'
import { isInstalment, isProgress, isTaken } from '@/entities/payment'

export const inStages = ({ PaymentType }: Pick<Contract, 'PaymentType'>): boolean => PaymentType === paymentTypes.variable
export const paymentsOf = (contract: Contract): Instalment[] =>
  [...contract.ProjectContractPayRecord, ...contract.ProjectAlterationPayRecord].toSorted((a, b) => (a.Sort ?? 0) - (b.Sort ?? 0))

/** Whether anything of the contract can still be applied for. */
export const hasOpenPayment = (contract: Contract): boolean =>
  inStages(contract) || paymentsOf(contract).some(payment => isInstalment(payment) && !isTaken(payment))

/**
 * Returns the part of a contract that is paid, or for which a payment is in approval. A payment that was approved for less than it was
 * applied for counts with what was paid, so the rest can be applied for without a warning.
 */
export const spentOf = (contract: Contract): number =>
  sumOf([
    contract.PaidAmount,
    ...paymentsOf(contract)
      .filter(({ AuditStatus }) => isRunning(AuditStatus))
      .map(({ PaymentMoney }) => PaymentMoney)
  ])

/** Returns the amount from which on applicants are warned: never more than deductions have left of the contract. */
export const limitOf = (contract: Contract): number => Math.min(payableOf(contract), contract.EarlyWarning ?? Number.POSITIVE_INFINITY)

/** The excess over the contract's warning limit, if an amount is added to those spent. Below 0 within the limit. */
export const overLimit = (amount: number, contract: Contract): number =>
  contract.EarlyWarning === undefined ? 0 : roundToCents(spentOf(contract) + amount - limitOf(contract))

/** Returns the amount that can still be applied for without a warning. An instalment can't be more than planned. */
export function openAmount(contract: Contract, planned?: number): number {
  const whole = planned === undefined ? limitOf(contract) : payableOf(contract)
  return Math.max(0, Math.min(planned ?? whole, roundToCents(whole - spentOf(contract))))
}

/** The fields of the contract in every application. */
export const subjectOf = ({ ID, Name, NavToken, PaymentAmount = 0, PaidAmount = 0, EarlyWarning = 0, ...contract }: Contract) => ({
  ProjectContract_ID: ID,
  ContractName: Name,
  navtoken: NavToken,
  ContractSignedMoney: contract.ContractSignedMoney,
  SelContractMoney: contract.ContractSignedMoney,
  ChangeAmount: contract.ChangeAmount,
  AgreeAmount: contract.AgreeAmount,
  TotalAmount: contract.TotalAmount,
  PaymentAmount,
  PaidAmount,
  EarlyWarning,
  ProjectState: 0
})

/** The payment of a stage is named like its contract. Progress payments also have a number. */
export const stageOf = ({ Name }: Contract, PayType: string, IssueType: number) => ({
  PayType,
  IssueType,
  Name: `${Name}(${isProgress(PayType) ? `${PayType}第${IssueType}期` : PayType})`
})

/** Warnings about the amount. The second concerns only payments that were planned. */
export function doubts(amount: number, contract: Contract, planned?: number): string[] {
  const total = roundToCents(amount + spentOf(contract))
  return [
    ...(contract.ContractSignedMoney !== undefined && total > payableOf(contract) ? ['累计发起申请的金额超过合同总金额,是否确定？'] : []),
    ...(planned !== undefined && amount > planned ? ['固定期数支付合同单次申请超过该次预设金额,是否确定？'] : [])
  ]
}
