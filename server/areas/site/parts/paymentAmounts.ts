/** The amounts of a payment that its approval steps set, and what the approval does with them. */
import { number } from '@/entities/codecs'
import { parseList } from '@/entities/json'
import { roundToCents, sumOf } from '@/entities/numbers'
import {
  dueAmount,
  instalmentNumbers,
  isInstalment,
  isSettling,
  isStageTaken,
  isTaken,
  type PayItem,
  takenMessage
} from '@/entities/payment'
import { duringApproval, type Fields, type RequestContext, type Rules } from '../../../area'
import { now } from '../../../clock'
import {
  type Contract,
  contracts,
  instalmentName,
  isPayable,
  type Payment,
  paidAmount,
  payments,
  paymentsOf,
  totals
} from '../../../contracts'
import { throwHttpError } from '../../../httpError'
import { newID } from '../../../rows'
import { checkCents } from '../../../values'
import { current } from '../../../workflow/flow'
import { approvalOf, type Step, states } from '../../../workflow/model'

export function readAmount(value: unknown): number {
  const entered = number.read(value) ?? throwHttpError('请输入金额')
  if (entered < 0) throwHttpError('金额不能小于0')
  checkCents(entered)
  return entered
}

/** Only the approvers of the current step can enter an amount. It is stored under the name of the step's form. */
const enterAmounts = (changes: (payment: Payment, form: string, sent: Fields) => Partial<Payment>) => (call: RequestContext) =>
  parseList<Fields>([call.sent ?? []].flat()).map(sent => {
    const payment = call.target(payments, sent.ID, sent.BaseRevision)
    const approval = approvalOf(payment.ID)
    const form = (approval && current(approval, call.user).step?.TaskForm) ?? throwHttpError('当前节点不能填写金额', 403)
    return call.shown(payments.update(payment.ID, changes(payment, form.Name, sent)))
  })

function readAuditedAmounts({ ID, ProjectContractPayRecordItems: items = [] }: Payment, form: string, sent: Fields): Partial<Payment> {
  const entered = parseList<PayItem>(sent.ProjectContractPayRecordItems).find(({ Name }) => Name === form)
  const amounts = parseList<Fields>(entered?.ProjectContractPayRecordItemAmounts).map(({ Amount }) => readAmount(Amount))
  if (!amounts.length) throwHttpError('请输入金额')
  const item = { Name: form, ProjectContractPayRecordItemAmounts: amounts.map(Amount => ({ Amount, PayRecordID: ID })) }
  const place = items.findIndex(({ Name }) => Name === form)
  return { ProjectContractPayRecordItems: place < 0 ? [...items, item] : items.with(place, item) }
}

function readPaidAmount(_: Payment, form: string, { ActualPaymentAmount }: Fields): Partial<Payment> {
  if (!isSettling(form)) throwHttpError('当前节点不能登记支付金额', 403)
  return { ActualPaymentAmount: readAmount(ActualPaymentAmount) }
}

/** Throws if the payment can't be approved any more: since its application was rejected, its stage may have been applied for again. */
function mustBeDue({ ID, ProjectContract_ID, PaymentMoney, PayType = '', Issue }: Payment): void {
  const contract = contracts.find(ProjectContract_ID, payments.scopeOf(ID))
  if (!contract || !isPayable(contract)) throwHttpError('未审批状态，无法发起支付！')
  if (!PaymentMoney) throwHttpError('申请金额必须大于0')
  if (PayType && isStageTaken(paymentsOf(contract), PayType, Issue)) throwHttpError(takenMessage)
}

/** Throws if the step has to set the paid amount and hasn't. Nothing would count as paid, and the payment couldn't be requested again. */
function mustBeSettled({ ActualPaymentAmount }: Payment, { TaskForm }: Step): void {
  if (isSettling(TaskForm?.Name) && typeof ActualPaymentAmount !== 'number') throwHttpError(`请先填写${TaskForm?.Name}金额`)
}

/** Adds the amounts of the steps so far to the summary, and what deductions have left of the contract: the next approver decides about them. */
function withAmounts(payment: Payment, { 附件, ID, ...summary }: Fields): Fields {
  const contract = contracts.find(payment.ProjectContract_ID)
  const deducted = contract && totals.DeductionAmount(contract)
  const { ProjectContractPayRecordItems, ActualPaymentAmount } = payment
  const audited = (ProjectContractPayRecordItems ?? []).map(({ Name, ProjectContractPayRecordItemAmounts: amounts }) => [
    `${Name}金额`,
    sumOf(amounts.map(({ Amount }) => Amount))
  ])
  const paid = ActualPaymentAmount ?? undefined
  return {
    ...summary,
    ...(deducted && { 扣减后合同金额: sumOf([contract.ContractSignedMoney, -deducted]) }),
    ...Object.fromEntries(audited),
    ...(paid !== undefined && { 实际支付金额: paid }),
    附件,
    ID
  }
}

/** Steps that decide again enter their amounts again. */
function withoutAmounts(
  { ProjectContractPayRecordItems: items = [], ActualPaymentAmount }: Payment,
  steps: readonly Step[]
): Partial<Payment> {
  const forms = steps.flatMap(({ TaskForm }) => TaskForm?.Name ?? [])
  return {
    ProjectContractPayRecordItems: items.filter(({ Name }) => !forms.includes(Name)),
    ActualPaymentAmount: forms.some(isSettling) ? null : ActualPaymentAmount
  }
}

/** Returns what is left of a contract after its deductions, and after all payments, planned ones too. */
const unplannedAmount = (contract: Contract, own: readonly Payment[]): number =>
  sumOf([
    contract.ContractSignedMoney,
    -totals.DeductionAmount(contract),
    ...own.map(payment => -((isTaken(payment) ? dueAmount(payment) : payment.PlanAmount) ?? 0))
  ])

/** Adds an instalment for the rest if one was approved for less than planned. It is requested like any other. */
function planRest(payment: Payment): void {
  const { ID, ProjectContract_ID, PlanAmount } = payment
  const PaidAmount = paidAmount(payment)
  const scope = payments.scopeOf(ID) ?? ''
  const contract = contracts.find(ProjectContract_ID, scope)
  if (!contract || !isInstalment(payment) || PaidAmount >= (PlanAmount ?? 0)) return
  payments.update(ID, { PlanAmount: PaidAmount })
  const own = paymentsOf(contract)
  const rest = Math.min(roundToCents((PlanAmount ?? 0) - PaidAmount), unplannedAmount(contract, own))
  if (rest <= 0) return
  const Issue = instalmentNumbers([...own.filter(isInstalment), {}]).at(-1) as number
  const place = { ProjectInfo_ID: scope, ProjectContract_ID, Issue, Sort: (own.at(-1)?.Sort ?? 0) + 1 }
  const created = { ID: newID(), CreatedTime: now(), AuditStatus: states.unsent }
  payments.insert(scope, { ...created, ...place, Name: instalmentName(contract, Issue), PlanAmount: rest })
}

export const approval: Rules<Payment>['approval'] = {
  as: ['ProjectContractPayRecords'],
  beforeStart: mustBeDue,
  beforeAgree: mustBeSettled,
  afterAgree: planRest,
  summary: ({ PaymentMoney, Name }) => ({ '申请金额（元）': PaymentMoney, 进度款名称: Name }),
  refresh: withAmounts,
  reopen: withoutAmounts
}
export const enterAuditedAmounts = duringApproval(enterAmounts(readAuditedAmounts))
export const enterPaidAmount = duringApproval(enterAmounts(readPaidAmount))
