/** The figures of the dashboards, worked out from the project's records. */
import { approvalStates } from '@/entities/approvalStates'
import { sumOf } from '@/entities/numbers'
import { type RequestContext, service } from '../../area'
import {
  additionsOf,
  type Contract,
  contractPlans,
  contracts,
  contractsOfTender,
  contractTypes,
  isContract,
  parentOf,
  shortName,
  signedSum,
  targetCost,
  totals
} from '../../contracts'
import { countBy, groupBy } from '../../groupBy'
import { type AnyRow, type Row, type Table, table } from '../../rows'
import { select } from '../../select'

/**
 * The table handles are shared by the handlers below. Lists are read by the project's scope,
 * whereas the lookups by ID pass no scope.
 */
const tenders = table('ProjectBidStart')
const tenderFiles = table('ProjectBidFile')
const openings = table('ProjectBidOpen')
const bidders = table('ProjectBidRegistrationInfo')
const notices = table('ProjectBidNotice')
const issues = table('ProjectQS')
const drawings = table('ProjectDrawingFile')
const drawingClasses = table('ProjectDrawingFileClass')
const permits = table('ProjectReportApproval')

/**
 * Compares creation times as text, so they must be in a format whose alphabetical order is also
 * their order in time. The sort works on a copy and leaves the caller's list as it was. An empty
 * list gives undefined, for which the callers return an empty object.
 */
const newest = (rows: readonly AnyRow[]): AnyRow | undefined =>
  rows.toSorted((a, b) => String(b.CreatedTime).localeCompare(String(a.CreatedTime)))[0]

/**
 * The counts are made from the `matching` part of the selection, whereas `recent` returns its
 * `shown` part.
 */
const matching = <T extends Row>(rows: Table<T>, call: RequestContext): T[] => select(rows.all(call.scope), call).matching

/** Each contract that was changed, with the amounts of its changes. */
const visas = ({ scope }: RequestContext) =>
  contracts
    .all(scope)
    .map(contract => ({ contract, changes: additionsOf(contract, contractTypes.change) }))
    .filter(({ changes }) => changes.length)
    .map(({ contract, changes }) => ({
      Name: shortName(contract),
      PaidAmount: totals.PaidAmount(contract),
      VisaAmount: signedSum(changes),
      ReportedAmount: signedSum(changes),
      ConfirmedAmount: totals.ChangeAmount(contract)
    }))

/** The contracts that match the filter, for example those with a tender. */
function signed(call: RequestContext) {
  // A contract doesn't name its tender itself: the first plan that bears the contract's ID leads
  // to it. Inside this function the name hides the outer `tenderOf`, which reads the tender's ID
  // straight from the row.
  const tenderOf = ({ ID }: Row) =>
    tenders.find(contractPlans.all(call.scope).find(plan => plan.ProjectContract_ID === ID)?.ProjectBidStart_ID ?? '')
  // Changes and agreements are dropped before the request's filter applies, so their amounts never
  // enter the sums of ContractMoney. The map hands `tenderOf` to the selection under a lower-case
  // key.
  return select(contracts.all(call.scope).filter(isContract), call, new Map([['projectbidstart', tenderOf]])).matching
}

/**
 * ByBidProjectStageMoney returns one entry for each stage from 0 to 5, in this order and also for
 * stages without tenders. A tender without a ProjectState counts as stage 0.
 */
const stages = 6
/**
 * Maps each field of the answer to the BidStatus that it counts. The comparison is strict, so a
 * tender whose status is missing is in none of the three. Statuses 1, 1 and 2 in a stage give
 * StartCount 2, EndCount 1 and NoStartCount 0.
 */
const states = { StartCount: 1, EndCount: 2, NoStartCount: 0 }
/**
 * Serves both as the test for tenders that still exist, in `ofTenders`, and as the source of the
 * tender that `lastOpening` returns.
 */
const tenderOf = (row: AnyRow) => tenders.find(row.ProjectBidStart_ID as string)
/** Returns the project's openings, notices or documents of tenders. Those of deleted tenders are left out. */
const ofTenders = (rows: Table, { scope }: RequestContext) => rows.all(scope).filter(tenderOf)

/**
 * Openings of deleted tenders are dropped before the newest is chosen, so an older opening takes
 * the place of one whose tender is gone, and the tender in the answer is present.
 */
function lastOpening(call: RequestContext) {
  const BidOpen = newest(ofTenders(openings, call))
  if (!BidOpen) return {}
  // A bidder without a CandidateSort counts as 0 and is included. The values 0, 1 and 2 pass, 3
  // doesn't.
  const BidRegistrationInfo = bidders
    .all(call.scope)
    .filter(bidder => bidder.ProjectBidStart_ID === BidOpen.ProjectBidStart_ID && Number(bidder.CandidateSort ?? 0) < 3)
  return { ProjectBidStart: tenderOf(BidOpen), BidOpen, BidRegistrationInfo }
}

/**
 * Takes the name of a record type and returns the handler for it, so that the four supervision
 * lists share one implementation. The table is looked up when a request comes in.
 */
const recent = (entity: string) => (call: RequestContext) => select(table(entity).all(call.scope), call).shown
/**
 * A record that has no AuditStatus yet counts as not done.
 */
const isDone = ({ AuditStatus }: AnyRow) => AuditStatus === approvalStates.agreed

/**
 * Handlers work out their figures from the records at each request, and this code keeps no results
 * between requests.
 */
export default [
  service('Report', {
    'GET Contract': call => ({ Contract: countBy(matching(contracts, call), ({ ContractCategory }) => ContractCategory) }),
    'GET NewAlteration'(call) {
      // The request's filter alone decides which records are counted; the code doesn't check their
      // type.
      const changes = matching(contracts, call)
      // Changes are grouped under the short name of their contract. A record without a parent
      // yields undefined as its name.
      const contractName = (change: Contract) => {
        const contract = parentOf(change)
        return contract && shortName(contract)
      }
      // ContractCount is the number of matching records, not of different contracts: three changes
      // to two contracts give 3.
      return { Contract: countBy(changes, contractName), ContractCount: changes.length }
    },
    'GET ByBidStart': call => ({
      Contract: countBy(tenders.all(call.scope), ({ BidType }) => BidType),
      // The app shows it as the target cost.
      ContractSignedMoneySum: targetCost(call.scope)
    })
  }),
  service('ReportByContractAndBid', {
    'GET ByContractPlan': ({ scope }) => ({
      Contract: groupBy(contractPlans.all(scope), ({ ContractType }) => ContractType).map(([Key, own]) => ({
        Key,
        TargetCost: sumOf(own.map(({ TargetCost }) => TargetCost))
      })),
      TargetCostSum: targetCost(scope)
    }),
    'GET ContractMoney'(call) {
      // Selected once for both results, so that the amounts of the categories and the total are
      // based on the same contracts.
      const own = signed(call)
      return {
        Contract: groupBy(own, ({ ContractCategory }) => ContractCategory).map(([Key, rows]) => ({
          Key,
          ContractSignedMoney: signedSum(rows)
        })),
        ContractSignedMoneySum: signedSum(own)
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
    'GET ByBidImplementationProgress': ({ scope }) => countBy(tenders.all(scope), ({ ImplementationProgress }) => ImplementationProgress),
    'GET ByBidProjectStageMoney': ({ scope }) =>
      Array.from({ length: stages }, (_, stage) => ({
        ContractSignedMoney: tenders
          .all(scope)
          .filter(({ ProjectState }) => Number(ProjectState ?? 0) === stage)
          .flatMap(({ ID }) => contractsOfTender(ID, scope))
          .map(({ ContractSignedMoney }) => ({ ProjectContracts: [ContractSignedMoney] }))
      })),
    'GET ByBidOpen': lastOpening,
    'GET ByBidAdviceNotes': call => newest(ofTenders(notices, call)) ?? {},
    // Newest first: the dashboard shows three tenders, and the others when the user scrolls.
    'GET ByBidFile': call =>
      groupBy(ofTenders(tenderFiles, call), ({ ProjectBidStart_ID }) => ProjectBidStart_ID)
        .map(([ID, Documentation]) => ({ Key: tenders.find(ID), Documentation }))
        .toReversed()
  }),
  service('Panel', {
    'GET Visa': visas,
    'GET ProjectDrawingChange/template': ({ scope }) =>
      countBy(drawings.all(scope), row => drawingClasses.find(row.ProjectDrawingFileClass_ID as string)?.Name),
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
      // Issues that aren't approved make up the overdue ones, and no date is compared. Ten
      // matching issues of which seven are approved give 10, 7 and 3.
      return { CurrentCount: all.length, CurrentComplete, CurrentOverdue: all.length - CurrentComplete }
    }
  }),
  service('ProjectReportV3', {
    'GET ReportApproval': ({ scope }) =>
      permits.all(scope).map(({ Name, CirculationStatus, CreatedTime, CirculationDate }) => ({
        Name,
        CirculationStatus,
        RADateTime: CreatedTime,
        // The entered date on which the permit reached its stage.
        UpdatedTime: CirculationDate ?? CreatedTime
      }))
  }),
  service('SupervisionReportV4', {
    'GET ProjectSideStation': recent('ProjectSideStation'),
    'GET ProjectVisitsg': recent('ProjectVisitsg'),
    'GET ProjectAcceptance': recent('ProjectAcceptance'),
    'GET ProjectExitWitness': recent('ProjectExitWitness')
  })
]
