import { day, money, named, number, person, text } from './codecs'
import { defineEntity, type RecordOf } from './entity'
import { either } from './states'
import type { SummaryField } from './summary'

const billingFields = {
  ReceivablePlanName: text,
  InvoiceName: text,
  InvoiceType: text,
  TaxNumber: text,
  InvoiceContent: text,
  InvoiceAmount: money(),
  Applicant: person,
  FiledDate: day
}

/** A request for an invoice, for an expected payment (`receivablePlan`) of a process cost project. */
export const costBilling = defineEntity('CostEditingProjectBilling', {
  ...billingFields,
  CommissionedUnit: named('CommissionedUnitID'),
  Remark: text,
  IsInvoice: either('未开票', '已开票')
})
export type CostBilling = RecordOf<typeof costBilling.fields>

/** The invoice that was issued for such a request. */
export const costInvoice = defineEntity('CostEditingProjectInvoice', {
  ...billingFields,
  CostEditingProjectBilling_ID: text,
  InvoiceNo: text,
  InvoicUser: person,
  InvoicingDate: day,
  Recipients: person,
  PickUpDate: day,
  Remark: text,
  InvoiceRemark: text,
  /** The amount received so far. */
  ReceivedAmount: money(),
  IsReceivable: either('未收款', '已收款')
})

/** A payment received for such an invoice. */
export const costReceipt = defineEntity('CostEditingProjectReceivable', {
  CostEditingProjectBilling_ID: text,
  InvoiceNo: text,
  InvoiceAmount: money(),
  InvoicUser: person,
  InvoicingDate: day,
  PaymentUnit: text,
  ArrivalDate: day,
  ReceivedAmount: money(),
  ReceivedAmountRatio: number,
  CollectType: text,
  Remark: text
})

/** What the approvers of a billing read. */
export const costBillingSummary: SummaryField<CostBilling>[] = [
  ['收款名称', 'ReceivablePlanName'],
  ['发票名称', 'InvoiceName'],
  ['发票类型', 'InvoiceType'],
  ['委托单位', 'CommissionedUnit'],
  ['税号', 'TaxNumber'],
  ['发票内容', 'InvoiceContent'],
  ['发票金额', 'InvoiceAmount'],
  ['申请人', 'Applicant'],
  ['申请时间', 'FiledDate'],
  ['备注', 'Remark']
]
