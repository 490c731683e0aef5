/** Rules for the payments of contracts: planned instalments, and stages that are paid as the works proceed. Shared with the server. */
import { approvalStates, isFree } from './approvalStates'
import { sumOf } from './numbers'

/** The amounts that an approval step has determined. */
export interface PayItem {
  Name: string
  ProjectContractPayRecordItemAmounts: { Amount: number; PayRecordID: string }[]
}

export interface PayRecord {
  ID: string
  Name: string
  PaymentMoney: number
  /** The amount paid. Missing until the approval has determined it. */
  ActualPaymentAmount?: number | null
  PayType?: string
  AuditStatus: number
  CreatedTime: string
  OutputValue?: number | null
  Description?: string | null
  /** The contract, change or agreement that is paid. */
  ProjectContract_ID: string
  /** JSON texts of a person, and of a list of files. */
  CreatedUserInfo: string
  AnnexFile?: string
  ProjectContract?: { Name: string; ContractSignedMoney?: number; PaidAmount?: number; DeductionAmount?: number; AnnexFile?: string } | null
  ProjectContractPayRecordItems?: PayItem[] | null
  Revision?: string
}

interface Payment {
  /** Its number among the contract's instalments, or among the payments of its stage. */
  Issue?: number
  /** Its stage. Instalments of a plan have none. */
  PayType?: string
  AuditStatus?: number
}

/** Whether a payment was applied for. After a rejected or revoked application, it can be changed, removed and applied for again. */
export const isTaken = ({ AuditStatus }: Pick<Payment, 'AuditStatus'>): boolean => !isFree(AuditStatus)
/** Whether the application for a payment was rejected or revoked. */
export const isRejected = ({ AuditStatus }: Pick<Payment, 'AuditStatus'>): boolean => isFree(AuditStatus) && Boolean(AuditStatus)
export const takenMessage = '该期次已被选过，请重新输入'
export const isPaid = ({ AuditStatus }: Pick<Payment, 'AuditStatus'>): boolean => AuditStatus === approvalStates.agreed

/** Returns the current amount of a payment: the final one, otherwise that of the last approval step, otherwise the one applied for. */
export const dueAmount = ({
  ActualPaymentAmount,
  ProjectContractPayRecordItems: items,
  PaymentMoney
}: Partial<Pick<PayRecord, 'ActualPaymentAmount' | 'ProjectContractPayRecordItems' | 'PaymentMoney'>>): number | undefined =>
  ActualPaymentAmount ?? items?.at(-1)?.ProjectContractPayRecordItemAmounts.at(-1)?.Amount ?? PaymentMoney

/** Returns the amount of the last approval step that has audited a payment, or 0 if none has. */
export const auditedAmount = ({
  ProjectContractPayRecordItems: items
}: Partial<Pick<PayRecord, 'ProjectContractPayRecordItems'>>): number =>
  sumOf((items?.at(-1)?.ProjectContractPayRecordItemAmounts ?? []).map(({ Amount }) => Amount))

/** Whether a payment is an instalment of the contract's plan. Otherwise, it belongs to a stage. */
export const isInstalment = ({ PayType }: Pick<Payment, 'PayType'>): boolean => !PayType

/** Whether an approval step determines the final amount, by the name of its form. Earlier steps have their own amounts. */
export const isSettling = (form = ''): boolean => /审定|支付/.test(form)

const progress = '进度款'
export const isProgress = (stage: unknown): boolean => stage === progress

const stages = ['预付款', progress, '结算款', '尾款']
export const isStage = (name: string): boolean => stages.includes(name)

/** Whether a stage was already applied for. Progress payments (进度款) are repeated, each with its own number; other stages are paid once. */
export const isStageTaken = (payments: readonly Payment[], stage: string, issue?: number): boolean =>
  payments.some(payment => isTaken(payment) && payment.PayType === stage && (!isProgress(stage) || payment.Issue === issue))

export const openStages = (payments: readonly Payment[]): string[] => stages.filter(stage => !isStageTaken(payments, stage))

/**
 * Numbers the instalments of a plan. Those already applied for keep their number, because it is in their approval; the others count on from
 * the previous one.
 */
export function instalmentNumbers(plan: readonly Payment[]): number[] {
  const kept = new Set(plan.filter(isTaken).map(({ Issue }) => Issue))
  let last = 0
  return plan.map(instalment => {
    if (isTaken(instalment) && instalment.Issue) {
      last = Math.max(last, instalment.Issue)
      return instalment.Issue
    }
    do last++
    while (kept.has(last))
    return last
  })
}
