/** Payments of a project's contracts, and how they are requested. */
import { number } from '@/entities/codecs'
import { isProgress, isStage, isStageTaken, isTaken, takenMessage } from '@/entities/payment'
import { area, type RequestContext, service } from '../../area'
import { type Contract, contractOf, contracts, isPayable, type Payment, payments, paymentsOf } from '../../contracts'
import { throwHttpError } from '../../httpError'
import { ownRevision } from '../../revision'
import type { AnyRow } from '../../rows'
import { mustBeCurrent, newRecord } from '../../saving'
import { select } from '../../select'
import { approvalOf } from '../../workflow/model'
import { start } from '../../workflow/start'
import { approval, enterAuditedAmounts, enterPaidAmount, readAmount } from './parts/paymentAmounts'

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

  start(
    { ...call, baseRevision: undefined },
    {
      TableName: 'ProjectContractPayRecords',
      PrimaryKeyValue: ID,
      WorkFlowTemplate_ID: query('TemplateID'),
      InstanceName: Name,
      HideData: JSON.stringify({ token: NavToken }),
      NavToken
    }
  )
  return call.shown(payments.find(ID) as Payment)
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
      .map(payment => ({ ...payment, Revision: ownRevision(payments, payment.ID) }))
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
    approval,
    // Contains the contract's name, which may change while an approver enters an amount.
    copied: ['Name'],
    computed: {
      ProjectContract: ({ ProjectContract_ID }, { scope }) => contractOf(ProjectContract_ID, scope) ?? null,
      instance: ({ ID }) => approvalState(ID)
    },
    actions: {
      'POST PaymentRequest': apply,
      'POST AddPayItem': enterAuditedAmounts,
      'POST Payment': enterPaidAmount
    }
  }),
  service('ProjectPaymentSummary', { 'GET GetAllPayRecord': byContract })
]
