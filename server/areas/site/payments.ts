/** Payments of a project's contracts: their requests, and the amounts that the approval steps set. */
import { files, number } from '@/entities/codecs'
import { parseList } from '@/entities/json'
import { roundToCents, sumOf } from '@/entities/numbers'
import {
  instalmentNumbers,
  isInstalment,
  isProgress,
  isSettling,
  isStage,
  isStageTaken,
  isTaken,
  type PayItem,
  takenMessage
} from '@/entities/payment'
import { area, duringApproval, type Fields, type RequestContext, service } from '../../area'
import { now } from '../../clock'
import {
  type Contract,
  contractOf,
  contracts,
  instalmentName,
  isPayable,
  type Payment,
  paidAmount,
  payments,
  paymentsOf
} from '../../contracts'
import { mustBeCurrent, newRecord } from '../../generic'
import { throwHttpError } from '../../httpError'
import { revisionOf } from '../../revision'
import { type AnyRow, newID } from '../../rows'
import { select } from '../../select'
import { current } from '../../workflow/flow'
import { approvalOf, type Step, states } from '../../workflow/model'
import { start } from '../../workflow/start'

/** A request is for an instalment, by its ID, or for a payment type. */
interface Application {
  contract: Contract
  instalment?: Payment
  Issue: number
  PaymentMoney: number
}

function check(call: RequestContext): Application {
  const { body } = call
  const contract = call.reference(contracts, body.ProjectContract_ID, '')
  const PaymentMoney = readAmount(body.PaymentMoney ?? 0)
  const Issue = number.read(body.Issue) ?? 1
  if (!isPayable(contract)) throwHttpError('未审批状态，无法发起支付！')

  const own = paymentsOf(contract)
  const instalment = body.ID ? (own.find(({ ID }) => ID === body.ID) ?? throwHttpError('该期次不存在', 404)) : undefined
  const stage = String(body.PayType ?? '')
  if ((stage || !instalment) && !isStage(stage)) throwHttpError('支付类型填写有误')
  if (!instalment && isProgress(stage) && !(Number.isInteger(Issue) && Issue > 0)) throwHttpError('期次必须是大于0的整数')
  if (instalment ? isTaken(instalment) : isStageTaken(own, stage, Issue)) throwHttpError(takenMessage)
  if (PaymentMoney <= 0) throwHttpError('申请金额必须大于0')
  // The applicant was asked whether the contract's payments may exceed its amount. Others may have applied since.
  mustBeCurrent(contracts, contract, call, call.baseRevision)
  return { contract, instalment, Issue, PaymentMoney }
}

/** Requests a planned or a new payment, and starts its approval in the same transaction, so that nobody else can request it. */
function apply(call: RequestContext): AnyRow {
  const { scope, body, query } = call
  const { contract, instalment, Issue, PaymentMoney } = check(call)
  const { PaymentProportion, OutputValue, Description, DueDate, PayToTime, AnnexFile, PayType } = body
  const Name = String(body.Name ?? contract.Name)
  const NavToken = String(body.navtoken ?? contract.NavToken ?? '')
  const application = {
    Name,
    PaymentMoney,
    PaymentProportion,
    OutputValue,
    Description,
    DueDate,
    PayToTime,
    AnnexFile,
    PayType,
    NavToken
  }
  const place = { ProjectContract_ID: contract.ID, Issue, Sort: (paymentsOf(contract).at(-1)?.Sort ?? 0) + 1 }
  const created = newRecord(call)
  // The applicant becomes the creator of a planned payment.
  const { CreatedTime, CreatedBy, CreatedUserInfo } = created
  const { ID } = instalment
    ? payments.update(instalment.ID, { ...application, ...{ CreatedTime, CreatedBy, CreatedUserInfo } } as Partial<Payment>)
    : payments.insert(scope, { ...created, ...application, ...place } as Payment)

  const summary = { ID, '申请金额（元）': PaymentMoney, 进度款名称: Name, 附件: files.read(AnnexFile) }
  start(
    { ...call, baseRevision: undefined },
    {
      TableName: 'ProjectContractPayRecords',
      PrimaryKeyValue: ID,
      WorkFlowTemplate_ID: query('TemplateID'),
      InstanceName: Name,
      JsonData: JSON.stringify(summary),
      HideData: JSON.stringify({ token: NavToken }),
      NavToken
    }
  )
  return call.shown(payments.find(ID) as Payment)
}

function readAmount(value: unknown): number {
  const entered = number.read(value) ?? throwHttpError('请输入金额')
  if (entered < 0) throwHttpError('金额不能小于0')
  return entered === roundToCents(entered) ? entered : throwHttpError('金额最多保留2位小数')
}

/** Only the approvers of the current step can enter an amount. It is stored under the name of the step's form. */
const enterAmounts = (changes: (payment: Payment, form: string, sent: Fields) => Partial<Payment>) => (call: RequestContext) =>
  ([call.sent].flat() as Fields[]).map(sent => {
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

/** Adds the amounts of the steps so far to the summary: the next approver decides about them. */
function withAmounts(payment: Payment, { 附件, ID, ...summary }: Fields): Fields {
  const { PaymentMoney, ProjectContractPayRecordItems, ActualPaymentAmount } = payment
  const audited = (ProjectContractPayRecordItems ?? []).map(({ Name, ProjectContractPayRecordItemAmounts: amounts }) => [
    `${Name}金额`,
    sumOf(amounts.map(({ Amount }) => Amount))
  ])
  const paid = ActualPaymentAmount ?? undefined
  return {
    ...summary,
    '申请金额（元）': PaymentMoney,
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

/** Adds an instalment for the rest if one was approved for less than planned. It is requested like any other. */
function planRest(payment: Payment): void {
  const { ID, ProjectContract_ID, PlanAmount } = payment
  const PaidAmount = paidAmount(payment)
  const rest = roundToCents((PlanAmount ?? 0) - PaidAmount)
  const scope = payments.scopeOf(ID) ?? ''
  const contract = contracts.find(ProjectContract_ID, scope)
  if (!contract || !isInstalment(payment) || rest <= 0) return
  payments.update(ID, { PlanAmount: PaidAmount })
  const own = paymentsOf(contract)
  const Issue = instalmentNumbers([...own.filter(isInstalment), {}]).at(-1) as number
  const place = { ProjectInfo_ID: scope, ProjectContract_ID, Issue, Sort: (own.at(-1)?.Sort ?? 0) + 1 }
  const created = { ID: newID(), CreatedTime: now(), AuditStatus: states.unsent }
  payments.insert(scope, { ...created, ...place, Name: instalmentName(contract, Issue), PlanAmount: rest })
}

/** Returns the request with only some of its query parameters. */
const only = (call: RequestContext, ...names: string[]): RequestContext => ({
  ...call,
  query: name => (names.includes(name) ? call.query(name) : undefined)
})

/** Payment applications by contract. Pages count contracts. */
function byContract(call: RequestContext) {
  const { scope } = call
  const applied = payments.all(scope).filter(({ PaymentMoney }) => PaymentMoney)
  const contract = new Map([['projectcontract', ({ ProjectContract_ID }: Payment) => contracts.find(ProjectContract_ID, scope)]])
  const { shown } = select(applied, only(call, 'where', 'order'), contract)
  const ids = [...new Set(shown.map(({ ProjectContract_ID }) => ProjectContract_ID))]
  return select(
    ids.map(ID => ({ ID })),
    only(call, 'skip', 'take')
  ).shown.map(({ ID }) => ({
    Contracts: contractOf(ID, scope),
    Info: shown
      .filter(({ ProjectContract_ID }) => ProjectContract_ID === ID)
      .map(payment => ({ ...payment, Revision: revisionOf(payments, payment.ID) }))
  }))
}

/** The tasks of the approval, since each step can set its own amount. */
function approvalState(payment: string) {
  const { ID: InstanceID, InstanceName, InstanceAuditStatus, WorkFlowInstanceTasks } = approvalOf(payment) ?? {}
  return InstanceID ? { InstanceID, InstanceName, InstanceAuditStatus, WorkFlowInstanceTasks } : null
}

export default [
  area(payments, {
    readOnly: true,
    approval: {
      as: ['ProjectContractPayRecords'],
      beforeStart: mustBeDue,
      beforeAgree: mustBeSettled,
      afterAgree: planRest,
      summary: withAmounts,
      reopen: withoutAmounts
    },
    computed: {
      ProjectContract: ({ ProjectContract_ID }, { scope }) => contractOf(ProjectContract_ID, scope) ?? null,
      instance: ({ ID }) => approvalState(ID)
    },
    actions: {
      'POST PaymentRequest': apply,
      'POST AddPayItem': duringApproval(enterAmounts(readAuditedAmounts)),
      'POST Payment': duringApproval(enterAmounts(readPaidAmount))
    }
  }),
  service('ProjectPaymentSummary', { 'GET GetAllPayRecord': byContract })
]
