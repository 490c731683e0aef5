/** From a plan to its money: applied for, invoiced, received. A billing has one invoice and one receipt. */
import { costBilling, costInvoice, costReceipt } from '@/entities/costBilling'
import { parseRecord } from '@/entities/json'
import { sumOf } from '@/entities/numbers'
import { area, type Fields, homeOf, type RequestContext } from '../../area'
import { change, create, remove } from '../../generic'
import { throwHttpError } from '../../httpError'
import { type AnyRow, type Row, type Table, table } from '../../rows'
import { states } from '../../workflow/model'
import { notAgreed } from '../../workflow/records'

interface Plan extends Row {
  AuditStatus: number
  EstimatedAmount?: number
}
interface Billing extends Row {
  AuditStatus: number
  ReceivablePlanID?: string
  InvoiceAmount?: number
  IsInvoice?: boolean
  InvoiceInfo?: unknown
}
interface Registered extends Row {
  CostEditingProjectBilling_ID?: string
  ReceivedAmount?: number
  InvoiceAmount?: number
  IsReceivable?: boolean
}

const plans = table<Plan>('CostEditingProjectReceivablePlan')
const billings = table<Billing>(costBilling.name)
const invoices = table<Registered>(costInvoice.name)
const receipts = table<Registered>(costReceipt.name)

const ofBilling = (rows: Table<Registered>, billing: string, scope: string): Registered | undefined =>
  rows.all(scope).find(({ CostEditingProjectBilling_ID }) => CostEditingProjectBilling_ID === billing)

/** Brings a plan to what its billings have come to. */
function settle(planID: string | undefined, scope: string): void {
  const plan = plans.find(planID, scope)
  if (!plan) return
  const planBillings = billings.all(scope).filter(({ ReceivablePlanID }) => ReceivablePlanID === plan.ID)
  const ReceivedAmount = sumOf(planBillings.map(({ ID }) => ofBilling(receipts, ID, scope)?.ReceivedAmount))
  plans.update(plan.ID, {
    InvoiceAmount: sumOf(planBillings.map(({ InvoiceAmount }) => InvoiceAmount)),
    AuditedInvoiceAmount: sumOf(planBillings.map(({ ID }) => ofBilling(invoices, ID, scope)?.InvoiceAmount)),
    ReceivedAmount,
    IsReceivable: ReceivedAmount > 0 && ReceivedAmount >= (plan.EstimatedAmount ?? 0)
  } as Partial<Plan>)
}

/** After a billing was added, changed or deleted. */
function settled(billing: AnyRow, { scope }: RequestContext): AnyRow {
  settle(billing.ReceivablePlanID as string, scope)
  return billing
}
const home = (rows: Table<Billing> | Table<Registered>) => homeOf(rows as unknown as Table) ?? throwHttpError('服务器尚未提供该功能', 501)

function add(call: RequestContext) {
  const { Billing, PlanID } = call.body
  const plan = plans.find(String(PlanID), call.scope) ?? throwHttpError('该收款计划不存在', 404)
  if (plan.AuditStatus !== states.agreed) throwHttpError('关联的收款计划未通过审批不能发起开票申请')
  return settled(create(home(billings), { ...call, body: { ...parseRecord(Billing), ReceivablePlanID: plan.ID } }), call)
}

/** Makes the record of a billing, or lays what was sent over it. */
function register(rows: Table<Registered>, call: RequestContext, billing: Billing, sent: Fields): Registered | undefined {
  const old = ofBilling(rows, billing.ID, call.scope)
  const billingCall = { ...call, body: { ...sent, CostEditingProjectBilling_ID: billing.ID } }
  if (old) change(home(rows), billingCall, old as unknown as AnyRow)
  else create(home(rows), billingCall)
  return ofBilling(rows, billing.ID, call.scope)
}
const billingOf = ({ body, scope }: RequestContext): Billing =>
  billings.find(String(body.CostEditingProjectBilling_ID), scope) ?? throwHttpError('该开票申请不存在', 404)

function saveInvoice(call: RequestContext) {
  const billing = billingOf(call)
  if (billing.AuditStatus !== states.agreed) throwHttpError('开票申请未通过审批，不能登记开票')
  const { ProjectInfo_ID, InvoiceInfo, ...sent } = call.body
  const invoice = register(invoices, call, billing, sent)
  billings.update(billing.ID, { IsInvoice: true, InvoiceInfo: invoice } as Partial<Billing>)
  settle(billing.ReceivablePlanID, call.scope)
  return invoice
}

function saveReceipt(call: RequestContext) {
  const billing = billingOf(call)
  const invoice = ofBilling(invoices, billing.ID, call.scope) ?? throwHttpError('尚未登记开票，不能登记收款')
  const { ProjectInfo_ID, CostEditingProjectInvoice, ...sent } = call.body
  const receipt = register(receipts, call, billing, sent)
  invoices.update(invoice.ID, { IsReceivable: true } as Partial<Registered>)
  settle(billing.ReceivablePlanID, call.scope)
  return receipt
}

export default [
  area(billings, {
    fields: costBilling.fields,
    approval: { as: ['CostEditingProjectBillings'], fixed: true },
    // Its plan was told when it was added, and its invoice is registered elsewhere.
    beforeSave: ({ ReceivablePlanID }, _, old) => ({
      ReceivablePlanID: old ? old.ReceivablePlanID : ReceivablePlanID,
      IsInvoice: old?.IsInvoice ?? false,
      InvoiceInfo: old?.InvoiceInfo ?? null
    }),
    guard: notAgreed,
    actions: {
      POST: add,
      'PUT {ID}': ({ record, ...call }) => settled(call.change(record), call),
      'DELETE {ID}': ({ record, ...call }) => settled(remove(home(billings), call, record as unknown as AnyRow), call)
    }
  }),
  area(invoices, {
    readOnly: true,
    fields: costInvoice.fields,
    beforeSave: (_, __, old) => ({ IsReceivable: old?.IsReceivable ?? false }),
    actions: { 'GET {billing}': ({ billing, scope }) => ofBilling(invoices, billing, scope) ?? null, 'POST Save': saveInvoice }
  }),
  area(receipts, {
    readOnly: true,
    fields: costReceipt.fields,
    actions: { 'GET {billing}': ({ billing, scope }) => ofBilling(receipts, billing, scope) ?? null, 'POST Save': saveReceipt }
  })
]
