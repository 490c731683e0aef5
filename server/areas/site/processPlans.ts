/** Process plans: schedules whose tasks can name model elements. The Gantt chart and the model's timeline show them. */
import { parseList } from '@/entities/json'
import { area, type RequestContext, service } from '../../area'
import { type Row, table } from '../../rows'
import { select } from '../../select'
import { linkedTo } from '../../viewer/links'
import { plans } from './parts/workItems'

interface Scheme extends Row {
  Name: string
  /** Shows the items of the project's plan (`ProjectPlan`) instead of tasks of its own. */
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

/** Returns the tasks of all schemes that match the request's filter. */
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
