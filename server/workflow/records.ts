/** The records that are approved: each shows the state of its approval. */
import { refuse } from '../refusal'
import { type AnyRow, type Row, type Table, table } from '../rows'
import { type Instance, isRunning } from './model'

/** By the names that approvals use. */
const approvable: Record<string, string[]> = {
  ProjectAcceptances: ['ProjectAcceptance'],
  ProjectSideStations: ['ProjectSideStation'],
  ProjectParallelTestings: ['ProjectParallelTesting'],
  ProjectSampleTestimonies: ['ProjectSampleTestimony'],
  ProjectExitWitnesses: ['ProjectExitWitness'],
  ProjectVisits: ['ProjectVisitsg'],
  ProjectContracts: ['ProjectContract'],
  // What was added to a contract is settled by itself.
  ProjectContractBalances: ['ProjectAlteration', 'ProjectContractAgreement', 'ProjectContract'],
  ProjectContractPayRecords: ['ProjectContractPayRecord'],
  ProjectBidStarts: ['ProjectBidStart'],
  ProjectReportApprovals: ['ProjectReportApproval'],
  ProjectReportFiles: ['ProjectReportFile'],
  ProjectForms: ['ProjectForm'],
  ProjectMeetingSummaries: ['ProjectMeetingSummary'],
  ProjectNews: ['ProjectNews'],
  ProjectOthers: ['ProjectOther'],
  OrzBusinessContracts: ['OrzBusinessContract'],
  OrzCustomerOpportunities: ['OrzCustomerOpportunities'],
  CostEditingProjectReceivablePlans: ['CostEditingProjectReceivablePlan'],
  CostEditingProjectBillings: ['CostEditingProjectBilling'],
  SysCustomizeTableRows: ['OrzCustomizeTableRow'],
  OrzOAApplyRecords: ['OrzOAApplyRecord']
}

/** What people ask for themselves, and others have no business to read. */
export const isPersonal = ({ TableName }: Pick<Instance, 'TableName'>): boolean =>
  TableName === 'SysCustomizeTableRows' || TableName === 'OrzOAApplyRecords'

interface Found {
  rows: Table
  record: AnyRow
  /** The project or organisation that it lies in. */
  scope: string
}

export function findRecord(TableName: string, id: string): Found | undefined {
  for (const rows of (Object.hasOwn(approvable, TableName) ? (approvable[TableName] ?? []) : []).map(name => table(name))) {
    const record = rows.find(id)
    if (record) return { rows, record, scope: rows.scopeOf(id) ?? '' }
  }
}

/** Its record may have been deleted meanwhile. */
export function showState({ TableName, PrimaryKeyValue, InstanceAuditStatus }: Instance): void {
  findRecord(TableName, PrimaryKeyValue)?.rows.update(PrimaryKeyValue, { AuditStatus: InstanceAuditStatus })
}

/** For areas whose records must stay as they are while people decide on them. */
export function notUnderApproval({ AuditStatus }: Row & { AuditStatus?: unknown }): void {
  if (isRunning(AuditStatus)) refuse('该数据正在审批中，不能修改或删除')
}
