/** Receivables of the organisation and fees of its engineers, for all projects of the user. */
import { lines } from '@/entities/codecs'
import { parseRecord } from '@/entities/json'
import { roundToCents, sumOf } from '@/entities/numbers'
import { type RequestContext, service } from '../../area'
import type { ListedProject } from '../../lineProjects/listed'
import { organisations } from '../../people'
import { type AnyRow, type Row, type Table, table } from '../../rows'
import { select } from '../../select'
import { ownProjects } from '../core/projects'
import { approvalAbout } from '../core/workflow'
import { collected, type Line, receivables, totalsOfProjects } from '../lines/collections'

/** The business lines, by the names of their tables. */
const types: Record<Line, number> = { Cost: 1, CostEditing: 7, Bid: 2 }

interface Listed extends ListedProject {
  /** The state of the engineers' fees, and their approvers. */
  PerAuditStatus?: string
  PerAuditor_ID?: string
  /** Labour fees of projects without tasks. */
  LabourFees?: number
  SentAmount?: number
}

const projectsOf = ({ user, scope }: RequestContext, line: Line): Listed[] =>
  ownProjects(user, scope).filter(({ ProjectType }) => ProjectType === types[line])

const drafts = table<Row & { AskingForAmount?: number }>('CostOwnersOpinion')

/** Clients filter out projects of an older workflow. This server has none. */
const extraFields = new Map([['isoldprojet', () => false]])

const collection = (line: Line) => {
  const row = (project: Listed) => {
    const money = totalsOfProjects(line, project.ID)
    const OpinionList = drafts.all(project.ID)
    return {
      ...project,
      ...money,
      WorkNav: [project.WorkNav].filter(Boolean),
      CollectionStatus: collected(money.TotalReceivableAmount, money.TotalReceivedAmount),
      OpinionListCount: OpinionList.length,
      OpinionList
    }
  }
  return (call: RequestContext) => {
    const { shown, matching } = select(projectsOf(call, line), call, extraFields)
    const planned = matching.map(({ ID }) => ID).filter(ID => receivables[line].plans.all(ID).length)
    // An empty list has no totals.
    return { data: shown.map(row), ...(planned.length > 0 && totalsOfProjects(line, ...planned)) }
  }
}

/** The records of a business line's projects, each with its project. */
const registered = (line: Line, kind: 'invoices' | 'receipts', more: (row: AnyRow, call: RequestContext) => object) => {
  const records = receivables[line][kind] as unknown as Table
  const computed = Object.entries<(row: AnyRow) => unknown>(receivables[line].computed[kind])
  return (call: RequestContext) => {
    const rows = projectsOf(call, line).flatMap(({ ID, Name, ProjectCode }) =>
      records.all(ID).map(
        (row): AnyRow => ({
          ...row,
          ...Object.fromEntries(computed.map(([name, read]) => [name, read(row)])),
          ...more(row, call),
          ProjectList: [{ ID, Name, ProjectCode }]
        })
      )
    )
    return select(rows, call, undefined, 'CreatedTime desc').shown
  }
}

const invoices = (line: Line) => {
  const billings = table(`${line}ProjectBilling`)
  return registered(line, 'invoices', (row, { scope }) => ({
    Name: row.ReceivablePlanName,
    InvoiceUnit: row.InvoiceUnit ?? organisations.find(scope)?.Name,
    CollectionUnit: row.CollectionUnit ?? row.CommissionedUnit,
    BillingRemark: billings.find(row[`${line}ProjectBilling_ID`] as string)?.Remark,
    // Here the field contains only the ID, unlike in the project.
    Recipients: parseRecord(row.Recipients)?.UserID ?? null
  }))
}

/** In per cent, although the business lines store a share between 0 and 1. */
const receipts = (line: Line) =>
  registered(line, 'receipts', ({ ReceivedAmountRatio }) => ({
    ReceivedAmountRatio: line === 'CostEditing' ? ReceivedAmountRatio : Number(ReceivedAmountRatio) * 100
  }))

const performances = table<Row & { category: string; RepeatAmount?: number }>('CostProjectWorkTaskPerformance')
const percent = (part: number, whole: number): number | null => (whole ? roundToCents((part / whole) * 100) : null)

const archives = table<Row & { ArchiveCategory?: string }>('CostProjectArchive')

/** Adds the labour fees, the payments received and the archive states. Fees are the estimated ones (预估), which the office pays. */
function withFees(project: Listed) {
  const { EstimatedAmount, ReceivedAmount } = receivables.Cost.totals(project.ID)
  const estimated = performances.all(project.ID).filter(({ category }) => category === '预估')
  const fees = estimated.length ? sumOf(estimated.map(({ RepeatAmount }) => RepeatAmount)) : (project.LabourFees ?? 0)
  const archived = lines.read(archives.all(project.ID)[0]?.ArchiveCategory) ?? []
  return {
    ...project,
    SubmitCost: project.SentAmount,
    RepeatAmount: fees,
    TotalReceivedAmount: ReceivedAmount,
    IsElectArchive: archived.includes('电子'),
    IsPaperArchive: archived.includes('纸质'),
    IsFiling: Boolean(approvalAbout(project.ID)?.IsArchive),
    AmountRate: percent(fees, ReceivedAmount),
    FinanceRate: percent(ReceivedAmount, EstimatedAmount)
  }
}

export default [
  service('OrzReportCostProjectCollection', { 'GET NewPro/GetCollectList': collection('Cost') }),
  service('CostProjectCollection', { 'GET GetInvoiceList': invoices('Cost'), 'GET GetReceivableList': receipts('Cost') }),
  service('OrzCostEditingProject', {
    'GET GetCollectList': collection('CostEditing'),
    'GET GetInvoiceList': invoices('CostEditing'),
    'GET GetReceivableList': receipts('CostEditing')
  }),
  service('BidProjectCollection', {
    'GET NewPro/GetCollectList': collection('Bid'),
    'GET GetInvoiceList': invoices('Bid'),
    'GET GetReceivableList': receipts('Bid')
  }),
  service('OrzCostProject', {
    'GET LaborFeeSummaryFilter': call => {
      const waiting = ({ PerAuditStatus, PerAuditor_ID }: Listed) => PerAuditStatus === '审核中' && PerAuditor_ID === call.user.ID
      const all = projectsOf(call, 'Cost')
      const { shown, matching } = select(call.query('isMyAudit') === 'true' ? all.filter(waiting) : all, call)
      return { List: shown.map(withFees), Count: matching.length }
    }
  })
]
