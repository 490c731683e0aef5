/** Statistics for home pages and dashboards, computed from the records at each request. */
import { dynamic } from '@/entities/dynamic'
import { type RequestContext, service } from '../../area'
import { now } from '../../clock'
import { contracts, isContract, shortName, totals } from '../../contracts'
import { countBy } from '../../groupBy'
import { throwHttpError } from '../../httpError'
import { isInProject, projects } from '../../people'
import { type Row, table } from '../../rows'
import { select } from '../../select'

interface Issue extends Row {
  QSType?: string
  SubProject?: string
  ProjectHazardSource_ID?: string
  CreatedTime: string
}
interface Hazard extends Row {
  HazardCategory?: string
  IsControlled?: boolean
}
interface Milestone extends Row {
  IsMilestone?: boolean
  PlanBeginDate?: string
}
const issues = table<Issue>('ProjectQS')
const hazards = table<Hazard>('HazardSource')
const inspections = table<Row & { CreatedTime: string }>('ProjectInspectionPointRecord')
const plans = [table<Milestone>('ProjectPlan'), table<Milestone>('ProjectNewPlan')]
const posts = table(dynamic.name)

/**
 * The issues of the call's project that match the request's own query.
 */
const issuesOf = (call: RequestContext): Issue[] => select(issues.all(call.scope), call).matching

/** A hazard that is under control has a level of its own. Safety issues needn't have a hazard, and hazards can be deleted. */
function levelOf({ QSType, ProjectHazardSource_ID }: Issue): string | undefined {
  // An issue without a hazard and one whose hazard has been deleted both end up without a record
  // here. Only safety issues then get a level; others return undefined, and byLevel drops them.
  const hazard = hazards.find(ProjectHazardSource_ID)
  if (!hazard) return QSType === '安全' ? '未关联危险源' : undefined
  // Control takes precedence over the category: a controlled 重大危险源 counts as 受控危险源 and not in its
  // category too.
  return hazard.IsControlled ? '受控危险源' : hazard.HazardCategory
}

/** Without the issues that have no level. */
const byLevel = (call: RequestContext) => countBy(issuesOf(call).filter(levelOf), levelOf)

/**
 * The two totals cover the whole project and ignore the request's filter, which only affects the
 * issues. The month is compared as text: the first seven characters of the current time, such as
 * "2026-05", must begin the time of the inspection.
 */
const byLevelWithTotals = (call: RequestContext) => [
  ...byLevel(call),
  {
    Key: '本月巡检记录数',
    Count: inspections.all(call.scope).filter(({ CreatedTime }) => CreatedTime.startsWith(now().slice(0, 7))).length
  },
  { Key: '危险源总数', Count: hazards.all(call.scope).length }
]

/**
 * Builds the handler for one kind of issue. The key is the year and month, so sorting it as text
 * also sorts by time. Months without issues get no entry.
 */
const byMonth =
  (kind: string) =>
  ({ scope }: RequestContext) =>
    countBy(
      issues.all(scope).filter(({ QSType }) => QSType === kind),
      ({ CreatedTime }) => CreatedTime.slice(0, 7)
    ).toSorted((a, b) => a.Key.localeCompare(b.Key))

function milestones({ user, body }: RequestContext): Milestone[] {
  // Accepts a single ID or a list. The IDs are lowercased once, so that the membership check and
  // the lookup use the same form.
  const projectIDs = [body.param].flat().map(id => String(id).toLowerCase())
  // Comes before anything is read: one project without the user refuses the request, instead of
  // returning the milestones of the others.
  if (!projectIDs.every(id => isInProject(user, id))) throwHttpError('项目内不存在该用户', 403)
  // Both plans of each project are merged before sorting. A milestone without a date is compared
  // as an empty text and comes first.
  return projectIDs
    .flatMap(id => plans.flatMap(plan => plan.all(id)))
    .filter(({ IsMilestone }) => IsMilestone)
    .toSorted((a, b) => (a.PlanBeginDate ?? '').localeCompare(b.PlanBeginDate ?? ''))
}

/** The amounts of each contract, and of its approved changes and agreements, largest first. */
function contractPayments(call: RequestContext) {
  // The projects are limited to the user's own before the request's filter applies, so a filter
  // that names a foreign project matches nothing.
  const ownProjects = projects.all().filter(({ ID }) => isInProject(call.user, ID))
  // Changes and agreements get no lines of their own. Their amounts enter through the totals of
  // the contract they belong to.
  return select(
    ownProjects.flatMap(({ ID }) => contracts.all(ID).filter(isContract)),
    call
  )
    .matching.map(contract => ({
      Name: shortName(contract),
      ContractAmount: contract.ContractSignedMoney ?? 0,
      AlterationAmount: totals.ChangeAmount(contract),
      AgreementAmount: totals.AgreeAmount(contract)
    }))
    .toSorted((a, b) => b.ContractAmount - a.ContractAmount)
}

/**
 * Handlers for issues and posts work on the project of the call. Those of ProjectReportV2 find
 * their projects themselves and check the membership on their own.
 */
export default [
  service('Report', {
    'GET ProjectQSbyLevel': byLevelWithTotals,
    'GET ProjectQSbyLevelNew': byLevel,
    'GET ProjectQSbySubProject': call => countBy(issuesOf(call), ({ SubProject }) => SubProject)
  }),
  service('Panel', {
    'GET QS/Safe': byMonth('安全'),
    'GET QS/Quality': byMonth('质量')
  }),
  service('ProjectReport', {
    'GET ProjectDynamic': call => select(posts.all(call.scope), call, undefined, 'CreatedTime desc').shown
  }),
  service('ProjectReportV2', {
    'POST GetMilestone': milestones,
    'GET NewContractPayment': contractPayments
  })
]
