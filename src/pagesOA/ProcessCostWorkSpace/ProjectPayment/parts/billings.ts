/** Billings: requests for an invoice of a plan. */
import { crud } from '@/api/crud'
import {
  addCostEditingProjectBilling,
  deleteCostEditingProjectBilling,
  GetCostEditingProjectBilling,
  putCostEditingProjectBilling
} from '@/api/ReviewPro'
import { approvalStates } from '@/entities/approvalStates'
import { costBilling, costBillingSummary } from '@/entities/costBilling'
import { defineRecordArea } from '@/shapes/area/area'
import { amount, date, line, pickOne } from '@/shapes/area/fields'
import { guid, where } from '@/utils/where'
import { folder, open, queryOf, refreshing, unapproved } from './chain'

/**
 * Kept apart so that the area can replace three of its methods and still call the plain ones.
 */
const billingApi = crud(
  GetCostEditingProjectBilling,
  addCostEditingProjectBilling,
  putCostEditingProjectBilling,
  deleteCostEditingProjectBilling
)
/**
 * ItemID in the query is the plan's ID on these pages. The list filters by it, a new billing is
 * attached to it, and refreshing receives it with each change, so a page that leads here must pass
 * the plan's ID under that name.
 */
export const billings = defineRecordArea(costBilling, {
  name: '',
  api: {
    ...billingApi,
    // The request for a new billing takes the record nested, with the plan's ID beside it. An edit
    // hands over the record as it is, together with its own ID.
    add: (at, Billing) => refreshing(billingApi.add(at, { Billing, PlanID: queryOf(at).ItemID }), queryOf(at).ItemID),
    edit: (at, id, record) => refreshing(billingApi.edit(at, id, record), queryOf(at).ItemID),
    remove: (at, id) => refreshing(billingApi.remove(at, id), queryOf(at).ItemID)
  },
  pages: { folder, form: 'AddProjectBilling', detail: 'ProjectBillingDetail' },
  // All billings of a plan have the plan's name.
  heading: 'InvoiceName',
  list: {
    title: '开票申请',
    where: ({ query }) => where`ReceivablePlanID=${guid(query.ItemID)}`,
    add: {
      text: '添加',
      // The status is converted first, because a strict comparison of text with a number would
      // refuse every plan. A missing status becomes NaN and is refused.
      refuse: ({ query }) => Number(query.AuditStatus) !== approvalStates.agreed && unapproved
    },
    card: [
      {
        subject: 'ReceivablePlanName',
        gist: ['InvoiceName'],
        rows: [
          ['发票金额(元)', 'InvoiceAmount'],
          ['申请人', 'Applicant']
        ]
      }
    ]
  },
  // Fills the disabled name field from the query, as the user cannot enter it.
  initial: ({ query }) => ({ ReceivablePlanName: query.itemName }),
  form: () => [
    { code: 'ReceivablePlanName', label: '收款名称', disabled: true },
    { code: 'InvoiceName', label: '发票名称', placeholder: '请输入' },
    { code: 'InvoiceType', label: '发票类别', el: 'picks', list: ['增值税发票', '普通发票'], required: false },
    pickOne('CommissionedUnit', '委托单位', 'unit', { required: false }),
    line('TaxNumber', '税号'),
    { code: 'InvoiceContent', label: '发票内容', placeholder: '请输入' },
    { ...amount('InvoiceAmount', '发票金额'), required: true },
    pickOne('Applicant', '申请人', 'OrzSysUser'),
    date('FiledDate', '申请时间'),
    line('Remark', '备注')
  ],
  complete: values => ({ ...values, IsAdd: true, isDisabled: true }),
  button: '确定',
  back: { edited: 2 },
  blocks: [
    {
      subject: 'ReceivablePlanName',
      figures: [['发票金额', 'InvoiceAmount']],
      rows: [
        ['发票名称', 'InvoiceName'],
        ['发票类别', 'InvoiceType'],
        ['委托单位', 'CommissionedUnit'],
        ['税号', 'TaxNumber'],
        ['发票内容', 'InvoiceContent'],
        ['申请人', 'Applicant'],
        ['申请时间', 'FiledDate'],
        ['备注', 'Remark'],
        ['开票状态', 'IsInvoice']
      ]
    }
  ],
  menu: '其他',
  // start is a list, so it is spread between the two single actions. If it is empty, editing and
  // removing remain.
  actions: ({ edit, start, remove }) => [edit, ...start, remove],
  next: ({ start }) => [
    ...start,
    {
      text: '开票',
      // Offered for an agreed billing that has no invoice yet. The entry below needs the opposite
      // value of IsInvoice, so at most one of the two is shown.
      when: ({ AuditStatus, IsInvoice }) => AuditStatus === approvalStates.agreed && !IsInvoice,
      // The billing's ID becomes the next page's ItemID, and the plan's ID moves on to the third
      // argument. Swapping them would make the invoice page look for a billing by the plan's ID.
      run: ({ ID }, at) => open('AddProjectInvoice', ID, at.query.ItemID, at)
    },
    {
      text: '开票登记',
      link: true,
      when: ({ IsInvoice }) => IsInvoice,
      run: ({ ID }, at) => open('CostProjectInvoice', ID, at.query.ItemID, at)
    }
  ],
  approval: {
    table: 'CostEditingProjectBillings',
    kind: 'cost',
    isFinal: true,
    rows: costBillingSummary
  }
})
