/** Tracks the materials of model elements. Each element passes the states of its template, and never goes back. */
import { parseList } from '@/entities/json'
import { area, type Fields, plainAreas, type RequestContext } from '../../area'
import { moment } from '../../clock'
import { condition } from '../../filter'
import { groupBy } from '../../groupBy'
import { throwHttpError } from '../../httpError'
import { projectMembers, users } from '../../people'
import { type Row, table } from '../../rows'
import { newRecord } from '../../saving'
import { mustBeAsSeen } from '../../seenState'

interface State {
  StateID: string
  Name: string
  Color?: string
}
interface Template extends Row {
  ProjectMaterialTrackingTemplateState?: State[]
}
interface Tracked extends Row {
  ModelID?: string
  ComponentID?: string
  TemplateID?: string
  StateID?: string
  StateName?: string
  CreatedTime?: string
  CreatedBy?: string
}

const tracked = table<Tracked>('MaterialTracking')
const history = table<Tracked>('ProjectMaterialTrackingRecord')
const templates = table<Template>('MaterialTrackingTemplate')
const projectRoles = table('ProjectRole')

/**
 * The order of this list decides which state is later. If the template isn't found, the list is
 * empty and step refuses the move.
 */
const statesOf = ({ TemplateID }: Tracked, scope: string): State[] =>
  templates.find(TemplateID, scope)?.ProjectMaterialTrackingTemplateState ?? []

/** The selected elements in the order of the list, paginated. */
function chosen({ body, scope }: RequestContext) {
  // Maps model and component to their place in the sent list. If a pair occurs twice, the later
  // place counts.
  const places = new Map(parseList<Fields>(body.componentList).map(({ ModelID, ID }, place) => [`${ModelID} ${ID}`, place]))
  const placeOf = ({ ModelID, ComponentID }: Tracked) => places.get(`${ModelID} ${ComponentID}`) ?? -1
  // A missing or unreadable start becomes 0, and a missing or zero page size becomes 20. With skip
  // 20 and take 10, the elements at places 20 to 29 of the matches are returned.
  const skip = Number(body.skip) || 0
  return tracked
    .all(scope)
    .filter(element => placeOf(element) >= 0)
    .toSorted((a, b) => placeOf(a) - placeOf(b))
    .slice(skip, skip + (Number(body.take) || 20))
    .map(element => ({ right: [element] }))
}

/** The new state of an element. */
function step(sent: Fields, call: RequestContext): Tracked {
  const element = call.target(tracked, sent.ID, sent.BaseRevision)
  // Refuses the move if the state that the user saw isn't the current one any more.
  mustBeAsSeen(sent.SeenState, element.StateID)
  const states = statesOf(element, call.scope)
  // Gives -1 for a state that the template doesn't have. As a target, that yields no next state
  // and the move is refused.
  const place = (id: unknown) => states.findIndex(({ StateID }) => StateID === id)
  const next = states[place(sent.StateID)]
  // From s0 to s2 the places are 2 > 0, so states can be skipped. From s2 to s1 or to s2 itself
  // the move fails. An element whose own state is unknown has place -1 and can move to each state
  // of the template.
  if (!next || place(sent.StateID) <= place(element.StateID)) throwHttpError('构件只能流转到后面的状态')
  // Returns a changed copy and stores nothing, so that a whole selection can be checked before the
  // first write.
  return { ...element, StateID: next.StateID, StateName: next.Name, CurrentStateName: next.Name, StateColor: next.Color } as Tracked
}
/** The element contains the user and the time of its latest change. Earlier changes are in its history. */
function move(element: Tracked, call: RequestContext): Tracked {
  // One record serves both writes, so the element and its history entry agree on the user and the
  // time.
  const record = newRecord(call)
  // The entry describes the state just reached, not the one left. Values of the new record win
  // over those of the element, whose ID is kept in a field of its own.
  history.insert(call.scope, { ...element, ...record, MaterialTracking_ID: element.ID } as Tracked)
  // Only these three fields are taken over, so the element keeps its own ID.
  const { CreatedTime, CreatedBy, CreatedUserInfo } = record
  return tracked.update(element.ID, { ...element, CreatedTime, CreatedBy, CreatedUserInfo } as Tracked)
}

/**
 * A request without a filter keeps all rows.
 */
const filtered = (rows: Tracked[], filter: unknown) => rows.filter(condition(String(filter ?? '').trim(), new Map()))
/**
 * With the history, an element counts once for each recorded move and not just in its current
 * state.
 */
const counted = ({ scope }: RequestContext, withHistory: unknown) => (withHistory ? history : tracked).all(scope)

/** Counts the elements in each state, in the order of the states. */
function summary(call: RequestContext) {
  const { TemplateID, TimeLimit, HideEmpty, ShowHistory } = call.body
  // A template that isn't found, or none in the request, means the states of all templates.
  const one = templates.find(String(TemplateID), call.scope)
  // The rows aren't limited to the template. They are matched by StateID below, where a state
  // without rows gives 0 and is dropped only on request.
  const rows = filtered(counted(call, ShowHistory), TimeLimit)
  return (one ? [one] : templates.all(call.scope))
    .flatMap(({ ProjectMaterialTrackingTemplateState: states = [] }) => states)
    .map(({ StateID, Name, Color }) => ({ StateID, StateName: Name, Color, Num: rows.filter(row => row.StateID === StateID).length }))
    .filter(({ Num }) => Num || !HideEmpty)
}

function chartRows(call: RequestContext): Tracked[] {
  const { TemplateIDs, StateIDs, DateTime, CountRecord } = call.body
  // Without a list there is no restriction, while an empty list lets nothing through.
  const isIn = (ids: unknown, id?: string) => !Array.isArray(ids) || ids.includes(id)
  const rows = counted(call, CountRecord).filter(({ TemplateID, StateID }) => isIn(TemplateIDs, TemplateID) && isIn(StateIDs, StateID))
  return filtered(rows, DateTime)
}

/**
 * Groups by name, so states with the same name in different templates are counted together. The
 * summary above goes by StateID instead.
 */
const states = (rows: Tracked[]) =>
  groupBy(rows, ({ StateName }) => StateName).map(([StateName, same]) => ({ StateName, Num: same.length }))

/** Each category contains all states, also those without elements. */
function categories(rows: Tracked[], name: string, keyOf: (row: Tracked) => unknown) {
  // Collected from the rows of all categories, so each category lists the same states in the same
  // order. A week without elements in one of them shows 0 there.
  const all = states(rows).map(({ StateName }) => ({ StateName, Num: 0 }))
  return groupBy(rows, keyOf).map(([key, same]) => {
    const counts = new Map(states(same).map(({ StateName, Num }) => [StateName, Num]))
    return { [name]: key, Data: all.map(({ StateName }) => ({ StateName, Num: counts.get(StateName) ?? 0 })) }
  })
}
/**
 * Sorts the rows before they are grouped by week or month. Rows without a time compare as
 * "undefined" and come after the dated ones.
 */
const byTime = (rows: Tracked[]) => rows.toSorted((a, b) => String(a.CreatedTime).localeCompare(String(b.CreatedTime)))

/** The Monday of a day's week. */
function weekOf({ CreatedTime = '' }: Tracked): string {
  // Parsed and calculated in UTC, so the time zone of the server can't shift the day.
  const day = new Date(`${CreatedTime.slice(0, 10)}T00:00:00Z`)
  // Sunday is day 0, so (0 + 6) % 7 goes back six days; Monday is day 1 and goes back none.
  day.setUTCDate(day.getUTCDate() - ((day.getUTCDay() + 6) % 7))
  return moment(day.toISOString()).slice(0, 10)
}

/**
 * Looks up the present role of the user who made the latest change. Users who have left the
 * project or have no role count as 未知.
 */
function roleOf({ CreatedBy }: Tracked, scope: string): unknown {
  const member = projectMembers.all(scope).find(({ UserID }) => UserID === CreatedBy)
  return projectRoles.find(member?.ProjectRole_ID)?.Name ?? '未知'
}

export default [
  ...plainAreas('ProjectMaterialTrackingRecord MaterialTrackingTemplate', { readOnly: true }),
  area(tracked, {
    readOnly: true,
    actions: {
      'POST GetTrackingDtata': chosen,
      /** If one element can't be moved, none is. */
      'PUT MultiNextState': call => {
        // The body is itself the list of moves, each with its own target state.
        const elements = parseList<Fields>(call.sent)
        if (!elements.length) throwHttpError('没有要流转的构件')
        // The two passes must stay separate. The first checks all elements and the second writes;
        // in a single pass, a failing element would come after others had already been moved.
        return elements.map(one => step(one, call)).map(element => move(element, call))
      },
      'POST Summary': summary,
      'POST PieChart': call => {
        const rows = chartRows(call)
        // The share is a fraction, such as 0.25 for 1 of 4 rows. Without rows there are no states,
        // so nothing is divided by zero.
        return states(rows).map(state => ({ ...state, Percent: state.Num / rows.length }))
      },
      'POST LineChartofWeek': call => categories(byTime(chartRows(call)), 'Week', weekOf),
      'POST LineChartofMonth': call => categories(byTime(chartRows(call)), 'Month', ({ CreatedTime }) => CreatedTime?.slice(0, 7)),
      'POST HistogramofRoles': call => categories(chartRows(call), 'RoleName', row => roleOf(row, call.scope)),
      'POST HistogramofMember': call => categories(chartRows(call), 'UserName', ({ CreatedBy }) => users.find(CreatedBy)?.UserName)
    }
  })
]
