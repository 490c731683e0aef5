/** The invoice of a billing. */
import { addCostEditingProjectInvoice, GetCostEditingProjectBilling, GetCostEditingProjectInvoice } from '@/api/ReviewPro'
import { collected, collectedOf } from '@/entities/collected'
import { type CostBilling, costBilling, costInvoice } from '@/entities/costBilling'
import { defineRecordArea } from '@/shapes/area/area'
import { attachments, date, line, pickOne } from '@/shapes/area/fields'
import type { PageContext } from '@/shapes/pageContext'
import { guid, noGuid, where } from '@/utils/where'
import { folder, ofBilling, openNext } from './chain'

/** The initial values of the forms, from the billing. */
async function billingOf({ project: ProjectInfo_ID, query }: PageContext): Promise<CostBilling> {
  // The page's `ItemID` is the billing's ID, so the filter selects by it and the destructuring
  // takes the first record of the answer.
  const [billing] = await GetCostEditingProjectBilling({ ProjectInfo_ID, where: where`ID=${guid(query.ItemID)}` })
  return costBilling.read(billing)
}

/**
 * Reads and saves go through `ofBilling`, which finds the invoice by the billing's ID and puts
 * that ID into the record it returns. The record's `ID` therefore isn't the invoice's own, and
 * `noGuid` must stand after the spread to replace it.
 */
export const invoice = defineRecordArea(costInvoice, {
  name: '',
  api: ofBilling(GetCostEditingProjectInvoice, (ProjectInfo_ID, CostEditingProjectBilling_ID, record) =>
    addCostEditingProjectInvoice({ ...record, ID: noGuid, ProjectInfo_ID, CostEditingProjectBilling_ID, InvoiceInfo: null })
  ),
  pages: { folder, form: 'AddProjectInvoice', detail: 'CostProjectInvoice' },
  heading: 'InvoiceName',
  load: billingOf,
  // Holds just what the user enters. The buyer's data and the amount come from the billing in
  // `complete`.
  form: () => [
    { code: 'InvoiceNo', label: '发票号', placeholder: '请输入' },
    pickOne('InvoicUser', '开票人', 'OrzSysUser'),
    { ...date('InvoicingDate', '开票时间'), required: true },
    pickOne('Recipients', '领取人', 'OrzSysUser'),
    { ...date('PickUpDate', '领取时间'), required: true },
    line('Remark', '备注'),
    attachments
  ],
  // Copies eight fields of the billing into the invoice. They are spread after the form's values,
  // so the billing wins where both have a field, also when an existing invoice is edited.
  complete(values, { loaded: billing }) {
    const { ReceivablePlanName, TaxNumber, InvoiceName, InvoiceType, InvoiceContent, InvoiceAmount, Applicant, FiledDate } = billing
    const copied = { ReceivablePlanName, TaxNumber, InvoiceName, InvoiceType, InvoiceContent, InvoiceAmount, Applicant, FiledDate }
    return { ...values, ...copied, IsAdd: true, isDisabled: true }
  },
  button: '确定',
  back: { added: 2 },
  detailTitle: '开票登记',
  blocks: [
    {
      subject: 'ReceivablePlanName',
      state: [collectedOf, collected],
      figures: [['发票金额', 'InvoiceAmount']],
      rows: [
        ['发票号', 'InvoiceNo'],
        ['开票人', 'InvoicUser'],
        ['开票时间', 'InvoicingDate'],
        ['领取人', 'Recipients'],
        ['领取时间', 'PickUpDate'],
        ['发票名称', 'InvoiceName'],
        ['发票类别', 'InvoiceType'],
        ['发票内容', 'InvoiceContent'],
        ['申请人', 'Applicant'],
        ['申请时间', 'FiledDate'],
        ['申请备注', 'InvoiceRemark'],
        ['备注', 'Remark']
      ]
    }
  ],
  menu: '其他',
  next: () => [
    // An invoice has only one receipt. After a part payment, the user edits its amount.
    {
      text: '收款',
      // With `ReceivedAmount` 0 and `IsReceivable` false the action is offered. Once 500 has been
      // received it disappears, and the receipt is reached through the link below, which has no
      // condition.
      when: ({ IsReceivable, ReceivedAmount }) => !IsReceivable && !ReceivedAmount,
      // Passes on `ItemID` and `PlanID` of the current page, because the receipt is also looked up
      // by the billing's ID.
      run: (_, at) => openNext('AddProjectReceivable', at)
    },
    { text: '实收登记', link: true, run: (_, at) => openNext('CostProjectReceivable', at) }
  ]
})
