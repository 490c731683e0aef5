/** The receipt of an invoice's amount. */
import { addCostEditingProjectReceivable, GetCostEditingProjectInvoice, GetCostEditingProjectReceivable } from '@/api/ReviewPro'
import { costInvoice, costReceipt } from '@/entities/costBilling'
import { defineRecordArea } from '@/shapes/area/area'
import { amount, attachments, date, line } from '@/shapes/area/fields'
import { folder, ofBilling } from './chain'

/**
 * Saving goes through `ofBilling`, which afterwards reports the billing and the plan as stale, so
 * that their received amounts are fetched again. `find` is given the billing's ID too.
 */
export const receipt = defineRecordArea(costReceipt, {
  name: '',
  api: ofBilling(GetCostEditingProjectReceivable, async (ProjectInfo_ID, CostEditingProjectBilling_ID, record) => {
    // The form has no fields for these two. They are in the record because `complete` below copies
    // them from the invoice, so removing them there would send an empty invoice part here.
    const { InvoicUser, InvoicingDate } = record as { InvoicUser?: unknown; InvoicingDate?: unknown }
    // One request carries both the receipt and the invoice's issuer and date.
    return addCostEditingProjectReceivable({
      ProjectInfo_ID,
      CostEditingProjectBilling_ID,
      // The form uses the billing's ID, which isn't the ID of the receipt.
      CostEditingProjectReceivable: { ...record, ID: undefined, CostEditingProjectBilling_ID },
      CostEditingProjectInvoice: { InvoicUser, InvoicingDate }
    })
  }),
  pages: { folder, form: 'AddProjectReceivable', detail: 'CostProjectReceivable' },
  heading: 'PaymentUnit',
  // Loads the current invoice, which may be newer than the one in the list of billings.
  load: async ({ project: ProjectInfo_ID, query }) =>
    costInvoice.read(await GetCostEditingProjectInvoice({ ProjectInfo_ID, ID: query.ItemID ?? '' })),
  // `required` stands after each spread so that it overrides what `date` and `amount` set. The way
  // of payment is explicitly optional.
  form: () => [
    { code: 'PaymentUnit', label: '付款单位', placeholder: '请输入' },
    { ...date('ArrivalDate', '到账时间'), required: true },
    { ...amount('ReceivedAmount', '到账金额'), required: true },
    { code: 'ReceivedAmountRatio', label: '收款比例(%)', type: 'quantity', placeholder: '请输入' },
    { code: 'CollectType', label: '收款方式', el: 'picks', list: ['转账', '现金'], required: false },
    line('Remark', '备注'),
    attachments
  ],
  // Adds number, amount, issuer and date of the loaded invoice after the form's values, so a
  // receipt that is edited takes them from the current invoice again.
  complete: (values, { loaded: { InvoiceNo, InvoiceAmount, InvoicUser, InvoicingDate } }) => ({
    ...values,
    InvoiceNo,
    InvoiceAmount,
    InvoicUser,
    InvoicingDate,
    isDisabled: true
  }),
  button: '确定',
  edited: '修改成功',
  detailTitle: '实收登记',
  blocks: [
    {
      figures: [['到账金额', 'ReceivedAmount']],
      rows: [
        ['收款比例(%)', 'ReceivedAmountRatio'],
        ['付款单位', 'PaymentUnit'],
        ['到账时间', 'ArrivalDate'],
        ['收款方式', 'CollectType'],
        ['发票号', 'InvoiceNo'],
        ['申请开票金额', 'InvoiceAmount'],
        ['开票人', 'InvoicUser'],
        ['开票时间', 'InvoicingDate'],
        ['备注', 'Remark']
      ]
    }
  ],
  menu: '其他'
})
