/** What is asked for, invoiced and received against a plan: each leads to the next. */

import { type Crud, crud, type Scope } from '@/api/crud'
import {
  addCostEditingProjectBilling,
  addCostEditingProjectInvoice,
  addCostEditingProjectReceivable,
  deleteCostEditingProjectBilling,
  GetCostEditingProjectBilling,
  GetCostEditingProjectInvoice,
  GetCostEditingProjectReceivable,
  putCostEditingProjectBilling
} from '@/api/ReviewPro'
import { isFree } from '@/approval/record'
import { tellChange } from '@/common/changes'
import { type CostBilling, costBilling, costInvoice, costReceipt } from '@/entities/costBilling'
import { openPage } from '@/runtime/stack'
import { recordArea } from '@/shapes/area/area'
import { amount, attachments, day, line, one } from '@/shapes/area/fields'
import type { Fact } from '@/shapes/blocks/blocks'
import type { At } from '@/shapes/place'
import { guid, noGuid, where } from '@/utils/where'

const folder = '/pagesOA/ProcessCostWorkSpace/ProjectPayment'
const button = '确定'
/**
 * Lets a field be made required by spreading it: this property comes last and replaces the one
 * that the field's helper may have set.
 */
const required = true
/** Pages of a billing's invoice and receipt are opened with the IDs of the billing and of its plan. */
const open = (page: string, ItemID: string, PlanID: string | undefined, { project: ProjectInfo_ID }: At) =>
  openPage(`${folder}/${page}`, { ItemID, PlanID, ProjectInfo_ID })
/**
 * Goes on to another page of the same billing by handing over ItemID and PlanID as they are. This
 * fits only pages whose ItemID is already the billing's ID, not the list of billings, where it is
 * the plan's.
 */
const further = (page: string, at: At) => open(page, at.query.ItemID ?? '', at.query.PlanID, at)

/** The query that a page of the chain was opened with. */
const queryOf = (of: Scope) => of.query as At['query']
/** Every page on the way tells how far the money has come. */
async function counted<T>(saving: Promise<T>, ...ids: (string | undefined)[]): Promise<T> {
  // Waits for the save before telling of a change, since a page that reloaded earlier could still
  // read the old state. A failed save tells nothing and passes its error on.
  const answer = await saving
  // The IDs come from the query and may be missing, so empty ones are skipped. Saving a receipt
  // for billing B1 of plan P1 tells of two changes, one for each.
  for (const id of ids) if (id) tellChange({ kind: 'stale', id })
  return answer
}

/**
 * Serves two places: the detail page, which leaves out the name and the amount because it shows
 * them at the top, and the approval, which renames one label.
 */
const asked: Fact<CostBilling>[] = [
  ['收款名称', 'ReceivablePlanName'],
  ['发票名称', 'InvoiceName'],
  ['发票类别', 'InvoiceType'],
  ['委托单位', 'CommissionedUnit'],
  ['税号', 'TaxNumber'],
  ['发票内容', 'InvoiceContent'],
  ['发票金额', 'InvoiceAmount'],
  ['申请人', 'Applicant'],
  ['申请时间', 'FiledDate'],
  ['备注', 'Remark']
]

/**
 * Kept apart from the area so that the methods below can call the plain requests and wrap them in
 * counted.
 */
const billingApi = crud(
  GetCostEditingProjectBilling,
  addCostEditingProjectBilling,
  putCostEditingProjectBilling,
  deleteCostEditingProjectBilling
)
/**
 * On these pages, ItemID in the query is the ID of the plan, not of a billing. The list filters by
 * it, a new billing is attached to it, and each change marks that plan as stale.
 */
export const billings = recordArea(costBilling, {
  name: '',
  api: {
    ...billingApi,
    // A new billing is sent nested, with the plan's ID beside it, whereas an edit sends the bare
    // record.
    add: (of, Billing) => counted(billingApi.add(of, { Billing, PlanID: queryOf(of).ItemID }), queryOf(of).ItemID),
    edit: (of, id, record) => counted(billingApi.edit(of, id, record), queryOf(of).ItemID),
    remove: (of, id) => counted(billingApi.remove(of, id), queryOf(of).ItemID)
  },
  pages: { folder, form: 'AddProjectBilling', detail: 'ProjectBillingDetail' },
  heading: 'ReceivablePlanName',
  list: {
    title: '开票申请',
    where: ({ query }) => where`ReceivablePlanID=${guid(query.ItemID)}`,
    add: {
      text: '添加',
      // The query may hold the status as text, and a strict comparison does not convert it. "3"
      // becomes 3 and allows adding, while "1" gives the message. A missing status becomes NaN,
      // which equals nothing, so it is refused too.
      refuse: ({ query }) => Number(query.AuditStatus) !== 3 && '关联的收款计划未通过审批不能发起开票申请'
    },
    card: [
      {
        subject: 'ReceivablePlanName',
        state: ['AuditStatus'],
        rows: [
          ['发票金额(元)', 'InvoiceAmount'],
          ['申请人', 'Applicant']
        ]
      }
    ]
  },
  // The plan's name comes from the page that opened this one. The form shows it in a disabled
  // field, so the user cannot fill it in if it is missing.
  initial: ({ query }) => ({ ReceivablePlanName: query.itemName }),
  form: () => [
    { code: 'ReceivablePlanName', label: '收款名称', disabled: true },
    { code: 'InvoiceName', label: '发票名称', placeholder: '请输入' },
    { code: 'InvoiceType', label: '发票类别', el: 'picks', list: ['增值税发票', '普通发票'], required: false },
    { ...one('CommissionedUnit', '委托单位', 'unit'), required: false },
    line('TaxNumber', '税号'),
    { code: 'InvoiceContent', label: '发票内容', placeholder: '请输入' },
    { ...amount('InvoiceAmount', '发票金额'), required },
    one('Applicant', '申请人', 'OrzSysUser'),
    day('FiledDate', '申请时间'),
    line('Remark', '备注')
  ],
  complete: values => ({ ...values, IsAdd: true, isDisabled: true }),
  button,
  back: { edited: 2 },
  blocks: [
    {
      subject: 'ReceivablePlanName',
      state: ['AuditStatus'],
      figures: [['发票金额', 'InvoiceAmount']],
      rows: [...asked.filter(([, from]) => from !== 'ReceivablePlanName' && from !== 'InvoiceAmount'), ['开票状态', 'IsInvoice']]
    }
  ],
  menu: '其他',
  // Only the first of the approval actions is taken, and slice copes with an empty list. The
  // spread puts isFree last, so it replaces a condition that an action already had.
  actions: ({ edit, approve, remove }) => [edit, ...approve.slice(0, 1), remove].map(action => ({ ...action, when: isFree })),
  next: ({ approve }) => [
    ...approve.slice(0, 1).map(start => ({ ...start, when: isFree })),
    {
      text: '开票',
      // Needs status 3 and no invoice yet. Once IsInvoice is set, the entry below takes over, so
      // the two are not shown together.
      when: ({ AuditStatus, IsInvoice }) => AuditStatus === 3 && !IsInvoice,
      // The IDs change their roles here: the billing's becomes ItemID, and the plan's, until now
      // ItemID, becomes PlanID. From billing B1 of plan P1, the next page gets ItemID B1 and
      // PlanID P1.
      run: ({ ID }, at) => open('AddProjectInvoice', ID, at.query.ItemID, at)
    },
    { text: '开票登记', when: ({ IsInvoice }) => IsInvoice, run: ({ ID }, at) => open('CostProjectInvoice', ID, at.query.ItemID, at) }
  ],
  approval: {
    table: 'CostEditingProjectBillings',
    kind: 'cost',
    rows: asked.map(fact => (fact[0] === '发票类别' ? ['发票类型', 'InvoiceType'] : fact))
  }
})

/** A billing has one invoice and one receipt, which go by its ID. Saving makes them, or lays over them. */
function only(
  get: (of: { ProjectInfo_ID: string; ID: string }) => Promise<object | null>,
  save: (project: string, billing: string, record: object) => Promise<unknown>
): Crud {
  // Serves both adding and editing, because the billing's ID alone decides which record is meant.
  async function keep(of: Scope, record: object) {
    const { ItemID = '', PlanID } = queryOf(of)
    // Both the billing and its plan are marked as stale, since the state of each depends on what
    // is saved here.
    await counted(save(of.project, ItemID, record), ItemID, PlanID)
    return { ID: '' }
  }
  return {
    async one(of) {
      const ID = queryOf(of).ItemID ?? ''
      const held = await get({ ProjectInfo_ID: of.project, ID })
      // Null means that nothing has been saved for the billing yet. Otherwise the billing's ID
      // replaces the record's own, as it is the one that the requests go by.
      return held && { ...held, ID }
    },
    add: keep,
    // The record ID is dropped, as keep takes the billing from the query.
    edit: (of, _, record) => keep(of, record)
  }
}
/** What the forms take over from the billing. */
async function billingOf({ project: ProjectInfo_ID, query }: At): Promise<CostBilling & { InvoiceInfo?: object | null }> {
  // The billing is fetched through the list request, filtered by its ID, and the first row is
  // taken.
  const [held] = await GetCostEditingProjectBilling({ ProjectInfo_ID, where: where`ID=${guid(query.ItemID)}` })
  // InvoiceInfo is taken from the raw row and follows the decoded fields, so it holds what the
  // server sent.
  return { ...costBilling.read(held), InvoiceInfo: held?.InvoiceInfo as object | null }
}

/**
 * New and changed invoices go through the same add request. The record is spread first, so that
 * noGuid replaces the billing's ID, which reading the invoice had put there, and null replaces any
 * InvoiceInfo.
 */
export const invoice = recordArea(costInvoice, {
  name: '',
  api: only(GetCostEditingProjectInvoice, (ProjectInfo_ID, CostEditingProjectBilling_ID, record) =>
    addCostEditingProjectInvoice({ ...record, ID: noGuid, ProjectInfo_ID, CostEditingProjectBilling_ID, InvoiceInfo: null })
  ),
  pages: { folder, form: 'AddProjectInvoice', detail: 'CostProjectInvoice' },
  heading: 'InvoiceName',
  load: billingOf,
  // Asks only for what is new at this step. The fields known from the billing are added by the
  // complete method.
  form: () => [
    { code: 'InvoiceNo', label: '发票号', placeholder: '请输入' },
    one('InvoicUser', '开票人', 'OrzSysUser'),
    { ...day('InvoicingDate', '开票时间'), required },
    one('Recipients', '领取人', 'OrzSysUser'),
    { ...day('PickUpDate', '领取时间'), required },
    line('Remark', '备注'),
    attachments
  ],
  complete(values, { loaded: billing }) {
    const { ReceivablePlanName, TaxNumber, InvoiceName, InvoiceType, InvoiceContent, InvoiceAmount, Applicant, FiledDate } = billing
    // The fields are named one by one, because spreading the whole billing would also replace
    // fields of the invoice that share a name, such as Remark.
    const copied = { ReceivablePlanName, TaxNumber, InvoiceName, InvoiceType, InvoiceContent, InvoiceAmount, Applicant, FiledDate }
    // The billing's fields follow the form's values and win over them, so the invoice agrees with
    // its billing.
    return { ...values, ...copied, IsAdd: true, isDisabled: true }
  },
  button,
  back: { added: 2 },
  detailTitle: '开票登记',
  blocks: [
    {
      subject: 'ReceivablePlanName',
      state: ['IsReceivable'],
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
  // Both pages keep the current billing and plan. A receipt can be entered until IsReceivable is
  // set, while its registration can be opened at any time.
  next: () => [
    { text: '收款', when: ({ IsReceivable }) => !IsReceivable, run: (_, at) => further('AddProjectReceivable', at) },
    { text: '实收登记', run: (_, at) => further('CostProjectReceivable', at) }
  ]
})

/**
 * Like the invoice, a receipt is found by the ID of its billing, and one request serves for adding
 * and changing it.
 */
export const receipt = recordArea(costReceipt, {
  name: '',
  api: only(GetCostEditingProjectReceivable, async (ProjectInfo_ID, CostEditingProjectBilling_ID, record) => {
    // These two values belong to the invoice. They reach the record through the complete method
    // below, which copies them from the loaded invoice.
    const { InvoicUser, InvoicingDate } = record as { InvoicUser?: unknown; InvoicingDate?: unknown }
    // One request carries the receipt and the two invoice fields side by side. The billing's ID
    // stands both at the top and within the receipt.
    return addCostEditingProjectReceivable({
      ...{ ProjectInfo_ID, CostEditingProjectBilling_ID },
      CostEditingProjectReceivable: { ...record, CostEditingProjectBilling_ID },
      CostEditingProjectInvoice: { InvoicUser, InvoicingDate }
    })
  }),
  pages: { folder, form: 'AddProjectReceivable', detail: 'CostProjectReceivable' },
  heading: 'PaymentUnit',
  // The invoice as it is now, not as it was when the list of billings was loaded.
  load: async ({ project: ProjectInfo_ID, query }) =>
    costInvoice.read(await GetCostEditingProjectInvoice({ ProjectInfo_ID, ID: query.ItemID ?? '' })),
  form: () => [
    { code: 'PaymentUnit', label: '付款单位', placeholder: '请输入' },
    { ...day('ArrivalDate', '到账时间'), required },
    { ...amount('ReceivedAmount', '到账金额'), required },
    { code: 'ReceivedAmountRatio', label: '收款比例(%)', type: 'number', placeholder: '请输入' },
    { code: 'CollectType', label: '收款方式', el: 'picks', list: ['转账', '现金'], required: false },
    line('Remark', '备注'),
    attachments
  ],
  // The invoice's values follow those of the form and replace them. Without InvoicUser and
  // InvoicingDate here, the save above would send an invoice part without values.
  complete: (values, { loaded: { InvoiceNo, InvoiceAmount, InvoicUser, InvoicingDate } }) => ({
    ...{ ...values, InvoiceNo, InvoiceAmount, InvoicUser, InvoicingDate },
    isDisabled: true
  }),
  button,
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
