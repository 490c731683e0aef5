/** Billing applications of process cost projects, with their invoices and receipts. */
import { costBilling, costBillingSummary, costInvoice, costReceipt } from '@/entities/costBilling'
import { parseRecord } from '@/entities/json'
import { toNumber } from '@/entities/numbers'
import { readSummary } from '@/entities/summary'
import { area, type Fields, homeOf, type RequestContext } from '../../area'
import { throwHttpError } from '../../httpError'
import type { Row, Table } from '../../rows'
import { create, saveOnly } from '../../saving'
import { states } from '../../workflow/model'
import { mustNotBeAgreed } from '../../workflow/records'
import { type Registered, receivables } from './collections'

const { plans, billings, invoices, receipts, ofBilling, computed } = receivables.CostEditing

/**
 * Called inside the handlers and not while the module loads, because the areas are only created at
 * its end.
 */
const findArea = (rows: { entity: string }) => homeOf(rows as Table) ?? throwHttpError('服务器尚未提供该功能', 501)

/**
 * The plan's ID is set after the fields of `Billing` are spread, so a `ReceivablePlanID` among
 * them can't replace the plan whose approval was checked.
 */
function add(call: RequestContext) {
  const { Billing, PlanID } = call.body
  const plan = call.reference(plans, PlanID)
  if (plan.AuditStatus !== states.agreed) throwHttpError('关联的收款计划未通过审批不能发起开票申请')
  return create(findArea(billings), { ...call, body: { ...parseRecord(Billing), ReceivablePlanID: plan.ID } })
}

/** Adds or edits the invoice or receipt of a billing. */
const register = (rows: Table<Registered>, call: RequestContext, { ID }: Row, sent: Fields) =>
  saveOnly(findArea(rows), { ...call, body: { ...sent, CostEditingProjectBilling_ID: ID } }, ofBilling(rows, ID, call.scope))

/**
 * Searches only within the call's scope. A missing ID becomes the text `undefined` and ends in the
 * 404 like an unknown one.
 */
const billingOf = ({ body, scope }: RequestContext) =>
  billings.find(String(body.CostEditingProjectBilling_ID), scope) ?? throwHttpError('该开票申请不存在', 404)

function saveInvoice(call: RequestContext) {
  const billing = billingOf(call)
  if (billing.AuditStatus !== states.agreed) throwHttpError('开票申请未通过审批，不能登记开票')
  const { ProjectInfo_ID, InvoiceInfo, ...sent } = call.body
  // Compared only if an amount is sent, so that an edit of the invoice number alone goes through.
  // With 100.3 approved, 90.2 is refused.
  if ('InvoiceAmount' in sent && toNumber(sent.InvoiceAmount) !== billing.InvoiceAmount)
    throwHttpError('发票金额与审批通过的开票申请不一致')
  return register(invoices, call, billing, sent)
}

/**
 * Approval isn't tested again, because `saveInvoice` demands it before there can be an invoice.
 * The amount isn't compared either: a receipt may be lower or higher than its invoice.
 */
function saveReceipt(call: RequestContext) {
  const billing = billingOf(call)
  if (!ofBilling(invoices, billing.ID, call.scope)) throwHttpError('尚未登记开票，不能登记收款')
  const { ProjectInfo_ID, CostEditingProjectInvoice, ...sent } = call.body
  return register(receipts, call, billing, sent)
}

/** Returns a handler for the invoice or receipt of a billing. */
const registered =
  (rows: Table<Registered>) =>
  ({ billing, scope, shown }: RequestContext & { billing: string }) => {
    // The address names the billing, not the invoice or receipt. Until one is registered the
    // answer is null and not an error.
    const found = ofBilling(rows, billing, scope)
    return found ? shown(found) : null
  }

/**
 * Invoices and receipts are `readOnly` so that they are written through `POST Save` with its
 * checks on approval, amount and order. Billings can be edited until they are agreed, and new ones
 * go through `add`.
 */
export default [
  area(billings, {
    fields: costBilling.fields,
    computed: computed.billings,
    approval: { as: ['CostEditingProjectBillings'], summary: readSummary(costBilling, costBillingSummary) },
    // A billing can't be moved to another plan.
    beforeSave: ({ ReceivablePlanID }, _, old) => ({ ReceivablePlanID: old ? old.ReceivablePlanID : ReceivablePlanID }),
    guard: mustNotBeAgreed,
    actions: { POST: add }
  }),
  area(invoices, {
    readOnly: true,
    fields: costInvoice.fields,
    computed: computed.invoices,
    actions: { 'GET {billing}': registered(invoices), 'POST Save': saveInvoice }
  }),
  area(receipts, {
    readOnly: true,
    fields: costReceipt.fields,
    computed: computed.receipts,
    actions: { 'GET {billing}': registered(receipts), 'POST Save': saveReceipt }
  })
]
