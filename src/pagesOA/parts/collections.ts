/** A project's receivables: planned, requested, invoiced, received. Each page links to the next. All are read-only. */
import type { Component } from 'vue'
import type { AnyRecord } from '@/api/endpoint'
import { day, fixedShare, money, person, phone } from '@/entities/codecs'
import { collected, collectedOf } from '@/entities/collected'
import { parseRecord } from '@/entities/json'
import { either } from '@/entities/states'
import { openPage } from '@/runtime/stack'
import { type PageContext, projectQuery } from '@/shapes/pageContext'
import { type Cards, defineCards, defineSheet } from '@/shapes/sheet/sheet'
import { audit, collectionTotals, dueReminder, plainRemark } from './blocks'

/**
 * Takes the project ID alone, so these requests can't be paged or narrowed to one plan.
 */
type Fetch<T> = (place: { ProjectInfo_ID: string }) => Promise<T>

/** The endpoints of one business line. */
interface Api {
  /**
   * Used only by the plans page, to fill in missing departments.
   */
  project: Fetch<AnyRecord>
  /**
   * Must deliver the three amounts that collectionTotals reads.
   */
  totals: Fetch<object>
  plans: Fetch<AnyRecord[]>
  billings: Fetch<AnyRecord[]>
  invoices: Fetch<AnyRecord[]>
  receipts: Fetch<AnyRecord[]>
}

const invoiced = either('未开票', '已开票')

/**
 * The payment status is worked out from a small record made for collectedOf, because a plan has
 * CollectionStatus instead of IsReceivable. Only the number 0 makes it not receivable; a missing
 * status counts as receivable.
 */
const plan: Cards<AnyRecord>['card'] = [
  {
    subject: 'Name',
    state: ['AuditStatus', audit],
    shares: [
      ['预计应收款金额', 'EstimatedAmount', money()],
      ['开票申请金额', 'AuditedInvoiceAmount', money()],
      ['已开票金额', 'InvoiceAmount', money()],
      ['实收金额', 'ReceivedAmount', money()]
    ],
    rows: [
      [
        '收款状态',
        ({ CollectionStatus, ReceivedAmount }) => collectedOf({ IsReceivable: CollectionStatus !== 0, ReceivedAmount }),
        collected
      ],
      ['预计收款时间', 'EstimatedCollectionDate', day],
      dueReminder,
      ['收款人', 'Payee', person],
      ['委托单位', 'CommissionedUnit'],
      ['合同编号', 'ContractCode'],
      ['合同名称', 'ContractName'],
      ['项目名称', 'ProjectName'],
      ['所属部门', 'Department'],
      ['项目负责人', 'UserName']
    ],
    files: 'AnnexFile'
  }
]

/**
 * The applicant falls back to UpdatedUserInfo only if Applicant is null or undefined, as ?? lets
 * other falsy values stand.
 */
const billing: Cards<AnyRecord>['card'] = [
  {
    subject: 'ReceivablePlanName',
    state: ['IsInvoice', invoiced],
    figures: [['发票金额(元)', 'InvoiceAmount', money()]],
    rows: [
      ['发票类别', 'InvoiceType'],
      ['委托单位', 'CommissionedUnit'],
      ['税号', 'TaxNumber'],
      ['发票内容', 'InvoiceContent'],
      ['申请人', ({ Applicant, UpdatedUserInfo }) => Applicant ?? UpdatedUserInfo, person],
      ['申请时间', 'FiledDate', day],
      plainRemark
    ],
    files: 'AnnexFile'
  }
]

/**
 * Here collectedOf gets the whole invoice, unlike in the plan card. The department comes out of
 * the decoded Applicant and stays blank if that yields no record. The last row repeats the
 * application's remark when the invoice has none of its own, so the same text can appear in two
 * rows.
 */
const invoice: Cards<AnyRecord>['card'] = [
  {
    subject: 'ReceivablePlanName',
    state: [collectedOf, collected],
    figures: [['发票金额(元)', 'InvoiceAmount', money()]],
    rows: [
      ['发票号', 'InvoiceNo'],
      ['发票类别', 'InvoiceType'],
      ['发票内容', 'InvoiceContent'],
      ['开票人', 'InvoicUser', person],
      ['开票时间', 'InvoicingDate', day],
      ['领取人', 'Recipients', person],
      ['领取时间', 'PickUpDate', day],
      ['地址', 'Address'],
      ['电话', 'Phone', phone],
      ['开户行', 'BankOfDeposit'],
      ['账号', 'BankAccountNumber'],
      ['申请人部门', ({ Applicant }) => parseRecord(Applicant)?.Depart],
      ['申请时间', 'FiledDate', day],
      ['申请备注', 'InvoiceRemark'],
      ['备注', ({ Remark, InvoiceRemark }) => Remark || InvoiceRemark]
    ],
    files: 'AnnexFile'
  }
]

/**
 * Has neither subject nor state, so the received amount heads the card. InvoiceAmount is labelled
 * as the amount applied for, whereas the invoice card shows the same field name as the invoiced
 * amount.
 */
const receipt: Cards<AnyRecord>['card'] = [
  {
    figures: [['到账金额(元)', 'ReceivedAmount', money()]],
    rows: [
      ['付款单位', 'PaymentUnit'],
      ['到账时间', 'ArrivalDate', day],
      ['收款比例', 'ReceivedAmountRatio', fixedShare()],
      ['收款方式', 'CollectType'],
      ['发票号', 'InvoiceNo'],
      ['申请开票金额(元)', 'InvoiceAmount', money()],
      ['开票人', 'InvoicUser', person],
      ['开票时间', 'InvoicingDate', day],
      plainRemark
    ],
    files: 'AnnexFile'
  }
]

/**
 * Builds the four pages of one business line from its page folder and its endpoints. The cards are
 * shared, so the endpoints of each line must deliver the same field names. The handler made by
 * next ignores the clicked record and passes on the project and the ItemID that the current page
 * was opened with. In step, one handler serves both the cards and the action button; without it,
 * as for receipts, the page has no action and the chain ends.
 */
export function collections(folder: string, api: Api): Record<'plans' | 'billings' | 'invoices' | 'receipts', Component> {
  const next = (page: string) => (_: unknown, at: PageContext) =>
    openPage(`${folder}/${page}`, { ...projectQuery(at), ItemID: at.query.ItemID })

  /** Lists all records of the project, not only those of the plan that was opened. */
  const step = (title: string, fetchRows: Fetch<AnyRecord[]>, card: Cards<AnyRecord>['card'], opens?: ReturnType<typeof next>, text = '') =>
    defineSheet({
      title,
      action: opens && { text, run: opens },
      tabs: [
        defineCards<AnyRecord>({ load: ({ project: ProjectInfo_ID }) => fetchRows({ ProjectInfo_ID }), card, opens, empty: '暂无数据' })
      ]
    })

  // The folder must contain pages named CostProjectBilling, CostProjectInvoice and
  // CostProjectReceivable, since the paths are put together from these names.
  return {
    plans: defineSheet({
      title: '项目收款',
      tabs: [
        defineCards({
          text: '收款计划',
          totals: {
            load: ({ project: ProjectInfo_ID }) => api.totals({ ProjectInfo_ID }),
            blocks: [collectionTotals]
          },
          /** A plan without a department belongs to the project's department. */
          async load({ project: ProjectInfo_ID }) {
            // The project only supplies a fallback, so its failure turns into undefined instead of
            // spoiling the page. If the plans fail, the load still rejects.
            const [plans, project] = await Promise.all([
              api.plans({ ProjectInfo_ID }),
              api.project({ ProjectInfo_ID }).catch(() => undefined)
            ])
            // Copies each plan and leaves the fetched one untouched. If the project couldn't be
            // loaded, a plan without a department ends up with undefined.
            return plans.map(one => ({ ...one, Department: one.Department || project?.Department }))
          },
          card: plan,
          // Sets the ItemID for the rest of the chain: a plan with ID 7 opens the billings with
          // ItemID 7, and next hands the same 7 to invoices and receipts.
          opens: ({ ID }, at) => openPage(`${folder}/CostProjectBilling`, { ...projectQuery(at), ItemID: ID })
        })
      ]
    }),
    billings: step('开票申请', api.billings, billing, next('CostProjectInvoice'), '开票登记'),
    invoices: step('开票登记', api.invoices, invoice, next('CostProjectReceivable'), '实收登记'),
    receipts: step('实收登记', api.receipts, receipt)
  }
}
