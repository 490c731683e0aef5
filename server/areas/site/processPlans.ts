/** Process plans: schedules whose tasks name the elements that they build. The project's own plan is shown as one, too. */
import { parseList } from '@/entities/json'
import { area, type RequestContext, service } from '../../area'
import { select } from '../../generic'
import { type Row, table } from '../../rows'
import { linkedTo } from '../../viewer/links'
import { plans } from './plans'

interface Scheme extends Row {
  Name: string
  /** It has no tasks of its own, but shows the items of the project's plan. */
  ShowsPlan?: boolean
}
interface Task extends Row {
  Name: string
  Parent_ID?: string | null
  ProjectProcessPlanScheme_ID?: string
  PlanStart?: string | null
  PlanEnd?: string | null
  ActualStart?: string | null
  ActualEnd?: string | null
  /** JSON text of a list of elements. */
  RelationComponent?: string
}

const schemes = table<Scheme>('ProjectProcessPlanSchemes')
const tasks = table<Task>('ProjectProcessPlan')

const itemsOfPlan = (scheme: Scheme, scope: string): Task[] =>
  plans
    .all(scope)
    .toSorted((a, b) => a.Sort - b.Sort)
    .map(({ ID, Name, Parent_ID, PlanBeginDate, PlanEndDate, ActualStartDate, ActualEndDate }) => ({
      ID,
      Name,
      Parent_ID,
      ProjectProcessPlanScheme_ID: scheme.ID,
      PlanStart: PlanBeginDate,
      PlanEnd: PlanEndDate,
      ActualStart: ActualStartDate,
      ActualEnd: ActualEndDate
    }))

/** The tasks of all schemes that the request asks for. */
function tasksOf(call: RequestContext): Task[] {
  const shownPlans = schemes.all(call.scope).filter(({ ShowsPlan }) => ShowsPlan)
  const all = [...shownPlans.flatMap(scheme => itemsOfPlan(scheme, call.scope)), ...tasks.all(call.scope)]
  const rows = all.map(task => ({
    ...task,
    Parent: task.Parent_ID ? { ID: task.Parent_ID } : null,
    ProjectProcessPlanScheme: { ID: task.ProjectProcessPlanScheme_ID }
  }))
  return select(rows, call).shown
}

export default [
  area(schemes, { readOnly: true }),
  service('ProjectProcessPlan', {
    'GET Component': call =>
      tasksOf(call).flatMap(task =>
        parseList<{ ModelID: string; ID: string }>(task.RelationComponent).map(({ ModelID, ID }) => ({ ModelID, NumberID: ID }))
      ),
    'GET GetProcessPlanCompnentRelation': ({ scope, query }) => linkedTo(tasks.all(scope), query('glid'), query('modelID'))
  }),
  service('Report', { 'GET ProjectProcessPlan': tasksOf })
]
