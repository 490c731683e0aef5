/** The figures of the dashboards, worked out from the project's records. */
import { parseList } from '@/entities/json'
import { type RequestContext, service } from '../../area'
import { select } from '../../generic'
import { groupBy } from '../../groupBy'
import { type AnyRow, table } from '../../rows'

const contracts = table('ProjectContract')
const plans = table('ProjectContractPlan')
const alterations = table('ProjectAlteration')
const tenders = table('ProjectBidStart')
const tenderFiles = table('ProjectBidFile')
const openings = table('ProjectBidOpen')
const bidders = table('ProjectBidRegistrationInfo')
const notices = table('ProjectBidNotice')
const issues = table('ProjectQS')
const drawings = table('ProjectDrawingFile')
const drawingClasses = table('ProjectDrawingFileClass')
const permits = table('ProjectReportApproval')

const money = (value: unknown): number => Number(value ?? 0)
const sum = (rows: readonly AnyRow[], field: string): number => rows.reduce((total, row) => total + money(row[field]), 0)
const newest = (rows: readonly AnyRow[]): AnyRow | undefined =>
  rows.toSorted((a, b) => String(b.CreatedTime).localeCompare(String(a.CreatedTime)))[0]

const counts = (rows: readonly AnyRow[], keyOf: (row: AnyRow) => unknown) =>
  groupBy(rows, keyOf).map(([Key, { length: Count }]) => ({ Key, Count }))

const matching = (rows: { all(scope?: string): AnyRow[] }, call: RequestContext): AnyRow[] => select(rows.all(call.scope), call).matching
/** Contracts alone, without what changed or was agreed later. */
const signed = ({ scope }: RequestContext) => contracts.all(scope).filter(({ DataType }) => !DataType)

function visas({ scope }: RequestContext) {
  const changes = alterations.all(scope)
  return signed({ scope } as RequestContext)
    .map(contract => ({ contract, own: changes.filter(({ ProjectContract_ID }) => ProjectContract_ID === contract.ID) }))
    .filter(({ own }) => own.length)
    .map(({ contract, own }) => ({
      Name: contract.Abbreviation ?? contract.Name,
      PaidAmount: money(contract.PaidAmount),
      VisaAmount: sum(own, 'ContractSignedMoney'),
      ReportedAmount: sum(own, 'ContractSignedMoney'),
      ConfirmedAmount: sum(
        own.filter(({ AuditStatus }) => AuditStatus === 3),
        'ConfirmMoney'
      )
    }))
}

const stages = 6
const states = { StartCount: 1, EndCount: 2, NoStartCount: 0 }
const tenderOf = (row?: AnyRow) => tenders.find(row?.ProjectBidStart_ID as string)

function lastOpening({ scope }: RequestContext) {
  const BidOpen = newest(openings.all(scope))
  if (!BidOpen) return {}
  const BidRegistrationInfo = bidders
    .all(scope)
    .filter(bidder => bidder.ProjectBidStart_ID === BidOpen.ProjectBidStart_ID && money(bidder.CandidateSort) < 3)
  return { ProjectBidStart: tenderOf(BidOpen), BidOpen, BidRegistrationInfo }
}

const recent = (entity: string) => (call: RequestContext) => select(table(entity).all(call.scope), call).shown
const isDone = ({ AuditStatus }: AnyRow) => AuditStatus === 3

export default [
  service('Report', {
    'GET Contract': call => ({ Contract: counts(matching(contracts, call), ({ ContractCategory }) => ContractCategory) }),
    'GET NewAlteration'(call) {
      const changes = matching(contracts, call)
      const contractOf = ({ ProjectContract_ID }: AnyRow) => contracts.find(ProjectContract_ID as string)
      return { Contract: counts(changes, row => contractOf(row)?.Abbreviation ?? contractOf(row)?.Name), ContractCount: changes.length }
    },
    'GET ByBidStart': call => ({
      Contract: counts(tenders.all(call.scope), ({ BidType }) => BidType),
      ContractSignedMoneySum: sum(tenders.all(call.scope), 'TenderAmount')
    })
  }),
  service('ReportByContractAndBid', {
    'GET ByContractPlan': ({ scope }) => ({
      Contract: groupBy(plans.all(scope), ({ ContractType }) => ContractType).map(([Key, own]) => ({
        Key,
        TargetCost: sum(own, 'TargetCost')
      })),
      TargetCostSum: sum(plans.all(scope), 'TargetCost')
    }),
    'GET ContractMoney'(call) {
      const own = signed(call)
      return {
        Contract: groupBy(own, ({ ContractCategory }) => ContractCategory).map(([Key, rows]) => ({
          Key,
          ContractSignedMoney: sum(rows, 'ContractSignedMoney')
        })),
        ContractSignedMoneySum: sum(own, 'ContractSignedMoney')
      }
    },
    'GET ByBidProjectStage': ({ scope }) =>
      groupBy(tenders.all(scope), ({ ProjectState }) => ProjectState)
        .map(([Key, own]) => ({
          Key: Number(Key),
          ...Object.fromEntries(
            Object.entries(states).map(([name, state]) => [name, own.filter(({ BidStatus }) => BidStatus === state).length])
          )
        }))
        .toSorted((a, b) => a.Key - b.Key),
    'GET ByBidImplementationProgress': ({ scope }) => counts(tenders.all(scope), ({ ImplementationProgress }) => ImplementationProgress),
    'GET ByBidProjectStageMoney': ({ scope }) =>
      Array.from({ length: stages }, (_, stage) => ({
        ContractSignedMoney: tenders
          .all(scope)
          .filter(({ ProjectState }) => money(ProjectState) === stage)
          .flatMap(({ ProjectContractsInfo }) => parseList<AnyRow>(ProjectContractsInfo))
          .map(({ ContractSignedMoney }) => ({ ProjectContracts: [ContractSignedMoney] }))
      })),
    'GET ByBidOpen': lastOpening,
    'GET ByBidAdviceNotes': ({ scope }) => newest(notices.all(scope)) ?? {},
    'GET ByBidFile': ({ scope }) =>
      groupBy(tenderFiles.all(scope), ({ ProjectBidStart_ID }) => ProjectBidStart_ID).map(([ID, Documentation]) => ({
        Key: tenders.find(ID),
        Documentation
      }))
  }),
  service('Panel', {
    'GET Visa': visas,
    'GET ProjectDrawingChange/template': ({ scope }) =>
      counts(drawings.all(scope), row => drawingClasses.find(row.ProjectDrawingFileClass_ID as string)?.Name),
    'GET ProjectDrawingreview/state': ({ scope }) =>
      groupBy(drawings.all(scope), row => drawingClasses.find(row.ProjectDrawingFileClass_ID as string)?.Name).map(([Name, own]) => ({
        Name,
        Count: own.length,
        Finished: own.filter(({ IsArchive }) => IsArchive).length
      }))
  }),
  service('ProjectReport', {
    'GET OnlyProjectQsProblem'(call) {
      const all = matching(issues, call)
      const CurrentComplete = all.filter(isDone).length
      return { CurrentCount: all.length, CurrentComplete, CurrentOverdue: all.length - CurrentComplete }
    }
  }),
  service('ProjectReportV3', {
    'GET ReportApproval': ({ scope }) =>
      permits.all(scope).map(({ Name, CirculationStatus, CreatedTime, UpdatedTime }) => ({
        Name,
        CirculationStatus,
        RADateTime: CreatedTime,
        UpdatedTime: UpdatedTime ?? CreatedTime
      }))
  }),
  service('SupervisionReportV4', {
    'GET ProjectSideStation': recent('ProjectSideStation'),
    'GET ProjectVisitsg': recent('ProjectVisitsg'),
    'GET ProjectAcceptance': recent('ProjectAcceptance'),
    'GET ProjectExitWitness': recent('ProjectExitWitness')
  })
]
