/** Receivables of the organisation and fees of its engineers, over all projects that the user may open. */
import { parseRecord } from '@/entities/json'
import { type RequestContext, service } from '../../area'
import { select } from '../../generic'
import { organisations, type Project } from '../../people'
import { type AnyRow, type Row, table } from '../../rows'
import { ownProjects } from '../core/projects'
import { type Plan, totals, totalsOfProject } from '../lines/collections'

/** The business lines, by the names of their tables. */
const lines = { Cost: 1, CostEditing: 7, Bid: 2 } as const
type Line = keyof typeof lines

interface Listed extends Project {
  ProjectCode?: string
  /** The stage that is worked on. */
  WorkNav?: string
  /** Where the fees of its engineers stand, and who decides on them. */
  PerAuditStatus?: string
  PerAuditor_ID?: string
}

const projectsOf = ({ user, scope }: RequestContext, line: Line): Listed[] =>
  ownProjects(user, scope).filter(({ ProjectType }) => ProjectType === lines[line])

const drafts = table<Row & { AskingForAmount?: number }>('CostOwnersOpinion')

/** None of them comes from the time before the present way of working. */
const extraFields = new Map([['isoldprojet', () => false]])

const collected = (due: number, received: number): number => {
  if (!received) return 1
  return received < due ? 2 : 3
}

const collection = (line: Line) => {
  const plans = table<Plan>(`${line}ProjectReceivablePlan`)
  const row = (project: Listed) => {
    const money = totalsOfProject(plans.all(project.ID))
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
    const all = matching.flatMap(({ ID }) => plans.all(ID))
    // Of nothing there is no total.
    return { data: shown.map(row), ...(all.length > 0 && totalsOfProject(all)) }
  }
}

/** The records of a line's projects, each with its project. */
const registered = (line: Line, entity: string, more: (row: AnyRow, call: RequestContext) => object) => {
  const records = table(`${line}Project${entity}`)
  return (call: RequestContext) => {
    const rows = projectsOf(call, line).flatMap(({ ID, Name, ProjectCode }) =>
      records.all(ID).map((row): AnyRow => ({ ...row, ...more(row, call), ProjectList: [{ ID, Name, ProjectCode }] }))
    )
    return select(rows, call, undefined, 'CreatedTime desc').shown
  }
}

const invoices = (line: Line) => {
  const billings = table(`${line}ProjectBilling`)
  return registered(line, 'Invoice', (row, { scope }) => ({
    Name: row.ReceivablePlanName,
    InvoiceUnit: row.InvoiceUnit ?? organisations.find(scope)?.Name,
    CollectionUnit: row.CollectionUnit ?? row.CommissionedUnit,
    BillingRemark: billings.find(row[`${line}ProjectBilling_ID`] as string)?.Remark,
    // Told by the ID alone, unlike in the project.
    Recipients: parseRecord(row.Recipients)?.UserID ?? null
  }))
}

/** In per cent, though the lines keep parts of one. */
const receipts = (line: Line) =>
  registered(line, 'Receivable', ({ ReceivedAmountRatio }) => ({
    ReceivedAmountRatio: line === 'CostEditing' ? ReceivedAmountRatio : Number(ReceivedAmountRatio) * 100
  }))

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
      const plans = table<Plan>('CostProjectReceivablePlan')
      const waiting = ({ PerAuditStatus, PerAuditor_ID }: Listed) => PerAuditStatus === '审核中' && PerAuditor_ID === call.user.ID
      const all = projectsOf(call, 'Cost')
      const { shown, matching } = select(call.query('isMyAudit') === 'true' ? all.filter(waiting) : all, call)
      return {
        List: shown.map(project => ({ ...project, TotalReceivedAmount: totals(plans.all(project.ID)).ReceivedAmount })),
        Count: matching.length
      }
    }
  })
]
