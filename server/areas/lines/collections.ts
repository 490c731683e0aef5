/**
 * Receivables of the business lines: plan, billing application, invoice, receipt. Totals and payment states are computed from the
 * invoices and receipts when a record is read, so that plan, project and contract always agree.
 */
import { roundToCents, sumOf } from '@/entities/numbers'
import { area, type RequestContext, type Rules, service } from '../../area'
import { fromProject } from '../../lineProjects/registration'
import { type AnyRow, type Row, type Table, table } from '../../rows'
import { isFree } from '../../workflow/model'

interface Plan extends Row {
  AuditStatus: number
  EstimatedAmount?: number
}
interface Billing extends Row {
  AuditStatus: number
  ReceivablePlanID?: string
  InvoiceAmount?: number
}
/** An invoice or a receipt. A billing has at most one of each. */
export interface Registered extends Row {
  InvoiceAmount?: number
  ReceivedAmount?: number
}

/** Returns tables, computed fields and totals of a business line. `line` is the prefix of its table names. */
function receivablesOf(line: string) {
  const plans = table<Plan>(`${line}ProjectReceivablePlan`)
  const billings = table<Billing>(`${line}ProjectBilling`)
  const invoices = table<Registered>(`${line}ProjectInvoice`)
  const receipts = table<Registered>(`${line}ProjectReceivable`)
  const billingField = `${line}ProjectBilling_ID`

  const billingOf = (row: Row): unknown => (row as AnyRow)[billingField]
  const ofBilling = (rows: Table<Registered>, billing: unknown, project: string | undefined): Registered | undefined =>
    rows.all(project).find(row => billingOf(row) === billing)

  const isPaid = (due: number | undefined, received: number | undefined): boolean => Boolean(received && received >= (due ?? 0))
  const receivedFor = (invoice: Row): number | undefined =>
    ofBilling(receipts, billingOf(invoice), invoices.scopeOf(invoice.ID))?.ReceivedAmount
  const isInvoicePaid = (invoice: Registered): boolean => isPaid(invoice.InvoiceAmount, receivedFor(invoice))
  const invoiceOf = ({ ID }: Row): Registered | undefined => ofBilling(invoices, ID, billings.scopeOf(ID))
  /** Returns the reader for a field that a receipt shows of its invoice, which may be corrected later. */
  const ofInvoice = (field: string) => (receipt: Row) =>
    (ofBilling(invoices, billingOf(receipt), receipts.scopeOf(receipt.ID)) as AnyRow | undefined)?.[field]

  const billingsOf = ({ ID }: Row): Billing[] => billings.all(plans.scopeOf(ID)).filter(({ ReceivablePlanID }) => ReceivablePlanID === ID)
  const receivedOn = (plan: Row): number =>
    sumOf(billingsOf(plan).map(({ ID }) => ofBilling(receipts, ID, plans.scopeOf(plan.ID))?.ReceivedAmount))
  const isPlanPaid = (plan: Plan): boolean => isPaid(plan.EstimatedAmount, receivedOn(plan))
  /** Only billings that are pending or approved count. */
  const appliedFor = (plan: Plan): number =>
    sumOf(billingsOf(plan).map(({ AuditStatus, InvoiceAmount }) => (isFree(AuditStatus) ? 0 : InvoiceAmount)))
  const invoicedOn = (plan: Plan): number => sumOf(billingsOf(plan).map(billing => invoiceOf(billing)?.InvoiceAmount))

  return {
    plans,
    billings,
    invoices,
    receipts,
    ofBilling,
    /** `computed` rules for the areas of these records. */
    computed: {
      plans: {
        // The pages for process cost plans read these two fields the other way round.
        ...(line === 'CostEditing'
          ? { InvoiceAmount: appliedFor, AuditedInvoiceAmount: invoicedOn }
          : { InvoiceAmount: invoicedOn, AuditedInvoiceAmount: appliedFor }),
        ReceivedAmount: receivedOn,
        IsReceivable: isPlanPaid,
        CollectionStatus: plan => Number(isPlanPaid(plan))
      } satisfies Rules<Plan>['computed'],
      billings: {
        IsInvoice: billing => invoiceOf(billing) !== undefined,
        InvoiceInfo(billing) {
          const invoice = invoiceOf(billing)
          return invoice ? { ...invoice, IsReceivable: isInvoicePaid(invoice) } : null
        }
      } satisfies Rules<Billing>['computed'],
      invoices: { IsReceivable: isInvoicePaid, ReceivedAmount: receivedFor } satisfies Rules<Registered>['computed'],
      receipts: {
        InvoiceNo: ofInvoice('InvoiceNo'),
        InvoiceAmount: ofInvoice('InvoiceAmount'),
        InvoicUser: ofInvoice('InvoicUser'),
        InvoicingDate: ofInvoice('InvoicingDate')
      } satisfies Rules<Registered>['computed']
    },
    /** Returns the planned, received and outstanding amounts of the given projects. */
    totals(...projects: string[]) {
      const EstimatedAmount = sumOf(projects.flatMap(project => plans.all(project).map(plan => plan.EstimatedAmount)))
      const ReceivedAmount = sumOf(projects.flatMap(project => receipts.all(project).map(receipt => receipt.ReceivedAmount)))
      return { EstimatedAmount, ReceivedAmount, UncollectedAmount: roundToCents(EstimatedAmount - ReceivedAmount) }
    }
  }
}

export const receivables = { Cost: receivablesOf('Cost'), Bid: receivablesOf('Bid'), CostEditing: receivablesOf('CostEditing') }
export type Line = keyof typeof receivables

/** Returns how much of the planned amount has been received: 1 nothing, 2 a part, 3 everything. */
export function collected(due: number, received: number): 1 | 2 | 3 {
  if (!received) return 1
  return received < due ? 2 : 3
}

/** Returns the same totals under the field names of project lists. */
export function totalsOfProjects(line: Line, ...projects: string[]) {
  const { EstimatedAmount, ReceivedAmount, UncollectedAmount } = receivables[line].totals(...projects)
  return { TotalReceivableAmount: EstimatedAmount, TotalReceivedAmount: ReceivedAmount, TotalUnReceivedAmount: UncollectedAmount }
}

/** The phone can't edit the receivables of these business lines. */
const readOnlyAreas = (['Cost', 'Bid'] as const).flatMap(line => {
  const { plans, billings, invoices, receipts, computed } = receivables[line]
  return [
    area(plans, {
      readOnly: true,
      computed: { ...computed.plans, ...fromProject('ProjectName CommissionedUnit Department UserName ContractName ContractCode') }
    }),
    area(billings, { readOnly: true, computed: computed.billings }),
    area(invoices, { readOnly: true, computed: computed.invoices }),
    area(receipts, { readOnly: true, computed: computed.receipts })
  ]
})

export default [
  ...readOnlyAreas,
  ...Object.values(receivables).map(({ plans, totals }) =>
    service(plans.entity, { 'GET GetReceivablePlansStatistics': ({ scope }: RequestContext) => totals(scope) })
  )
]
