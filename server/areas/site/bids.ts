/** Purchase plans, tenders, and the records of tenders. */
import { contractPlan } from '@/entities/contractPlan'
import { parseList } from '@/entities/json'
import { readSummary } from '@/entities/summary'
import { ProjectPhase, tender, tenderSummary } from '@/entities/tender'
import { area, type Fields, plainAreas, type RequestContext, type Rules, service } from '../../area'
import { type ContractPlan, contractPlans, contracts, contractsOfTender } from '../../contracts'
import { throwHttpError } from '../../httpError'
import { type Row, table } from '../../rows'
import { mustBeCurrent, newRecord } from '../../saving'

interface Tender extends Row {
  BidStatus?: number
  TenderAmount?: number
}

const tenders = table<Tender>(tender.name)

/** Whether the plan's tender or contract exists. Only the plan links the two. */
const hasTenderOrContract = ({ ProjectBidStart_ID, ProjectContract_ID }: ContractPlan, scope: string): boolean =>
  Boolean(tenders.find(ProjectBidStart_ID ?? '', scope) ?? contracts.find(ProjectContract_ID ?? '', scope))

/** Each plan has at most one tender. After its tender or contract was deleted, it can get a new one. */
function putOut(call: RequestContext, sent: Fields): Row {
  const plan = call.target(contractPlans, sent.ID, '')
  if (hasTenderOrContract(plan, call.scope)) throwHttpError('该合约规划已生成招投标或合同', 409)
  mustBeCurrent(contractPlans, plan, call, sent.BaseRevision)
  const ProjectState = Number(sent.ProjectState)
  if (!ProjectPhase[ProjectState]) throwHttpError('请选择招标阶段')
  const tender = tenders.insert(call.scope, {
    ...newRecord(call),
    ProjectContractPlan_ID: plan.ID,
    Title: plan.Name,
    BidRange: plan.ContractRange,
    ContractType: plan.ContractType,
    ProjectState,
    BidType: sent.BidType,
    BidStatus: 0,
    AnnexFile: '[]'
  } as Tender)
  contractPlans.update(plan.ID, { ProjectBidStart_ID: tender.ID })
  return tender
}

/** Both endpoints return the same tenders. Only starting and ending a tender changes its state. */
const rules: Rules<Tender> = {
  shape: 'List',
  fields: tender.fields,
  approval: {
    as: ['ProjectBidStarts'],
    summary: (record, { JsonData }) => readSummary(tender, tenderSummary('招标阶段' in JsonData))(record)
  },
  computed: {
    ProjectContractsInfo: ({ ID }, { scope }) =>
      contractsOfTender(ID, scope).map(({ ID, Name, ContractSignedMoney }) => ({ ID, Name, ContractSignedMoney }))
  },
  beforeSave: (_, __, old) => ({ BidStatus: old?.BidStatus ?? 0 }),
  guard: ({ ID }, { scope }, isDeletion) => {
    if (isDeletion && contractsOfTender(ID, scope).length) throwHttpError('该招标已签订合同，不能删除')
  }
}
/** Does nothing if the tender already has this state or a later one: the request may be a retry after a lost response. */
const move =
  (BidStatus: number) =>
  ({ record, shown }: RequestContext & { record: Tender }) =>
    shown((record.BidStatus ?? 0) < BidStatus ? tenders.update(record.ID, { BidStatus }) : record)

export default [
  area(contractPlans, {
    fields: contractPlan.fields,
    relations: { ProjectBidStart: tenders, ProjectContract: contracts },
    // Only the server sets the tender and the contract of a plan.
    beforeSave: (_, __, old) => ({
      ProjectBidStart_ID: old?.ProjectBidStart_ID ?? null,
      ProjectContract_ID: old?.ProjectContract_ID ?? null
    }),
    guard: (plan, { scope }, isDeletion) => {
      if (isDeletion && hasTenderOrContract(plan, scope)) throwHttpError('该合约规划已生成招投标或合同，不能删除')
    },
    actions: { 'POST PostBidStart': call => parseList<Fields>(call.sent).map(plan => putOut(call, plan)) }
  }),
  service('GetProjectStateList', { GET: () => ProjectPhase.map((Key, Value) => ({ Key, Value })) }),
  area(tenders, rules),
  area(tenders, { ...rules, address: 'ProjectBid', actions: { 'PUT PutStater/{ID}': move(1), 'PUT PutEnd/{ID}': move(2) } }),
  ...plainAreas(
    'ProjectAwardedContract ProjectBidFile ProjectBidNotice ProjectBidOpen ProjectBidRegistrationInfo ProjectBidTenderAnalyse',
    {
      readOnly: true
    }
  )
]
