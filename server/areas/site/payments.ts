/** Payments of a project's contracts: applied for, worked out by the steps of their approval, paid. */
import { files, number } from '@/entities/codecs'
import { parseList } from '@/entities/json'
import { area, type Fields, type RequestContext, service } from '../../area'
import { newRecord, select } from '../../generic'
import { throwHttpError } from '../../httpError'
import type { AnyRow } from '../../rows'
import { current } from '../../workflow/flow'
import { approvalOf, isFree, states } from '../../workflow/model'
import { start } from '../../workflow/start'
import { type Contract, contractOf, type Item, type Payment, payments, paymentsOf } from './contracts'

/** Instalments are taken one by one, of the stages only progress more than once. */
function isTaken(others: Payment[], { ID, PayType, Issue }: Fields): boolean {
  const isSame = (other: Payment): boolean =>
    ID ? other.ID === ID : other.PayType === PayType && (PayType !== '进度款' || other.Issue === Number(Issue))
  return others.some(other => isSame(other) && !isFree(other.AuditStatus))
}

function check({ scope, body }: RequestContext): { contract: Contract; others: Payment[]; PaymentMoney: number } {
  const contract = contractOf(body.ProjectContract_ID, scope) ?? throwHttpError('该合同不存在', 404)
  const others = paymentsOf(contract.ID, scope)
  const PaymentMoney = number.read(body.PaymentMoney) ?? 0
  if (contract.AuditStatus !== states.agreed) throwHttpError('未审批状态，无法发起支付！')
  if (isTaken(others, body)) throwHttpError('该期次已被选过，请重新输入')
  if (PaymentMoney <= 0) throwHttpError('申请金额必须大于0')
  return { contract, others, PaymentMoney }
}

/** Applies for a planned payment or a new one, and sends it into its approval at once: nobody else can apply for it then. */
function apply(call: RequestContext): AnyRow {
  const { user, scope, body, query } = call
  const { ClientKey } = body
  // The answer to the first request may have been lost.
  const before = payments.all(scope).find(payment => ClientKey && payment.ClientKey === ClientKey && !isFree(payment.AuditStatus))
  if (before) return call.shown(before)

  const { contract, others, PaymentMoney } = check(call)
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
    NavToken,
    ClientKey
  }
  // Amounts of an earlier, refused application don't count.
  const fields = { ...application, ActualPaymentAmount: 0, ProjectContractPayRecordItems: [] }
  const place = { ProjectContract_ID: contract.ID, Issue: Number(body.Issue ?? 1), Sort: others.length + 1 }
  const created = newRecord(call)
  // A planned payment becomes that of its applicant, from now on.
  const { CreatedTime, CreatedBy, CreatedUserInfo } = created
  const { ID } = body.ID
    ? payments.update(others.find(({ ID }) => ID === body.ID)?.ID ?? throwHttpError('该期次不存在', 404), {
        ...fields,
        ...{ CreatedTime, CreatedBy, CreatedUserInfo }
      } as Partial<Payment>)
    : payments.insert(scope, { ...created, ...fields, ...place } as Payment)

  const summary = { ID, '申请金额（元）': PaymentMoney, 进度款名称: Name, 附件: files.read(AnnexFile) }
  start(user, {
    TableName: 'ProjectContractPayRecords',
    PrimaryKeyValue: ID,
    WorkFlowTemplate_ID: query('TemplateID'),
    InstanceName: Name,
    JsonData: JSON.stringify(summary),
    HideData: JSON.stringify({ token: NavToken }),
    NavToken
  })
  return call.shown(payments.find(ID) as Payment)
}

function amount(value: unknown): number {
  const entered = number.read(value) ?? throwHttpError('请输入金额')
  return entered < 0 ? throwHttpError('金额不能小于0') : entered
}

/** Only the step that the approval has reached enters an amount, under the name of its form. */
const entering = (changes: (payment: Payment, form: string, sent: Fields) => Partial<Payment>) => (call: RequestContext) =>
  ([call.sent].flat() as Fields[]).map(sent => {
    const payment = payments.find(String(sent.ID), call.scope) ?? throwHttpError('该支付申请不存在', 404)
    const approval = approvalOf(payment.ID)
    const form = (approval && current(approval, call.user).step?.TaskForm) ?? throwHttpError('当前节点不能填写金额', 403)
    return call.shown(payments.update(payment.ID, changes(payment, form.Name, sent)))
  })

function audited({ ID, ProjectContractPayRecordItems: items = [] }: Payment, form: string, sent: Fields): Partial<Payment> {
  const entered = parseList<Item>(sent.ProjectContractPayRecordItems).find(({ Name }) => Name === form)
  const amounts = parseList<Fields>(entered?.ProjectContractPayRecordItemAmounts).map(({ Amount }) => amount(Amount))
  if (!amounts.length) throwHttpError('请输入金额')
  const item = { Name: form, ProjectContractPayRecordItemAmounts: amounts.map(Amount => ({ Amount, PayRecordID: ID })) }
  const place = items.findIndex(({ Name }) => Name === form)
  return { ProjectContractPayRecordItems: place < 0 ? [...items, item] : items.with(place, item) }
}

function paid(_: Payment, form: string, { ActualPaymentAmount }: Fields): Partial<Payment> {
  if (!/审定|支付/.test(form)) throwHttpError('当前节点不能登记支付金额', 403)
  return { ActualPaymentAmount: amount(ActualPaymentAmount) }
}

/** The same request with only some of its pairs. */
const only = (call: RequestContext, ...names: string[]): RequestContext => ({
  ...call,
  query: name => (names.includes(name) ? call.query(name) : undefined)
})

/** Payment applications by contract. Pages count contracts. */
function byContract(call: RequestContext) {
  const { scope } = call
  const applied = payments.all(scope).filter(({ PaymentMoney }) => PaymentMoney)
  const contract = new Map([['projectcontract', (payment: Payment) => contractOf(payment.ProjectContract_ID, scope)]])
  const { shown } = select(applied, only(call, 'where', 'order'), contract)
  const ids = [...new Set(shown.map(({ ProjectContract_ID }) => ProjectContract_ID))]
  return select(
    ids.map(ID => ({ ID })),
    only(call, 'skip', 'take')
  ).shown.map(({ ID }) => ({
    Contracts: contractOf(ID, scope),
    Info: shown.filter(({ ProjectContract_ID }) => ProjectContract_ID === ID)
  }))
}

/** How far its approval has come: each step may have come to an amount of its own. */
function approvalState(payment: string) {
  const { ID: InstanceID, InstanceName, InstanceAuditStatus, WorkFlowInstanceTasks } = approvalOf(payment) ?? {}
  return InstanceID ? { InstanceID, InstanceName, InstanceAuditStatus, WorkFlowInstanceTasks } : null
}

export default [
  area(payments, {
    readOnly: true,
    approval: { as: ['ProjectContractPayRecords'], fixed: true },
    computed: {
      ProjectContract: ({ ProjectContract_ID }, { scope }) => contractOf(ProjectContract_ID, scope) ?? null,
      instance: ({ ID }) => approvalState(ID)
    },
    actions: {
      'POST PaymentRequest': apply,
      'POST AddPayItem': entering(audited),
      'POST Payment': entering(paid)
    }
  }),
  service('ProjectPaymentSummary', { 'GET GetAllPayRecord': byContract })
]
