/** The schedule of a project, as an outline. */
import { day } from '@/entities/codecs'
import { area, type RequestContext, type Rules } from '../../area'
import { descendantsOf, removeWithChildren } from '../../children'
import { throwHttpError } from '../../httpError'
import { manualOrder, parentOf } from '../../manualOrder'
import { type Row, type Table, table } from '../../rows'
import { lastEdit, newRecord } from '../../saving'
import { mustBeAsSeen } from '../../seenState'
import { days, editWork, type Plan, plans, removeWork, saveWorks, shownWork, type Task, tasks, workNamed, worksOf } from './parts/workItems'

const newPlans = table<Plan>('ProjectNewPlan')
const classes = table<Row & { Name: string }>('ProjectNewPlanClass')
/**
 * Siblings are told apart by the fields given here, so an item's place depends on its parent.
 */
const order = manualOrder(plans, ['Parent_ID'])

/** Adds a task to the plan: to the item with the same name, otherwise to a new one. */
export function addToPlan(call: RequestContext, { ID, ...task }: Task): Task {
  // Only the exact name counts, at whatever level of the outline, and the first match wins. When
  // several tasks with one title are added in a row, the first creates the item and the next ones
  // find it here.
  const existing = plans.all(call.scope).find(({ Name }) => Name === task.Title)
  const item = existing ? plans.update(existing.ID, datesWith(existing, task, call.scope)) : addItem(call, task)
  // The link is written last, so datesWith runs while the task isn't yet stored as a work of the
  // item.
  return tasks.update(ID, { ProjectPlan_ID: item.ID })
}

/** The dates of an item that gets another task: it lasts from the first to the last one, and ends when all have ended. */
function datesWith(item: Plan, task: Omit<Task, 'ID'>, scope: string): Partial<Plan> {
  // Drops missing dates and sorts the rest as text, which is chronological only while all dates
  // share one ISO-like format. With no dates left, the callers get undefined.
  const sorted = (...dates: (string | null | undefined)[]) => dates.filter(Boolean).sort()
  // The new task is appended by hand because worksOf can't find it before addToPlan has linked it.
  const ends = [...worksOf(item, scope), task].map(({ ActualEndDateTime }) => ActualEndDateTime)
  // Planned dates can only widen: an item from 03-02 to 03-05 that gets a task from 03-04 to 03-09
  // then lasts from 03-02 to 03-09. A single work without an actual end makes ActualEndDate null,
  // even if the item had one before.
  return {
    PlanBeginDate: sorted(item.PlanBeginDate, task.StartDateTime)[0],
    PlanEndDate: sorted(item.PlanEndDate, task.EndDateTime).at(-1),
    ActualStartDate: sorted(item.ActualStartDate, task.ActualStartDateTime)[0],
    ActualEndDate: ends.every(Boolean) ? sorted(item.ActualEndDate, ...ends).at(-1) : null
  }
}

function addItem(call: RequestContext, task: Omit<Task, 'ID'>): Plan {
  const item = {
    ...newRecord(call),
    Name: task.Title,
    PlanBeginDate: task.StartDateTime,
    PlanEndDate: task.EndDateTime,
    ActualStartDate: task.ActualStartDateTime,
    ActualEndDate: task.ActualEndDateTime,
    Parent_ID: null,
    IsMilestone: false,
    Remark: '',
    ProjectState: 0,
    Sort: 0
  }
  // The order rule is called by hand, and its fields are spread last so that they replace the
  // defaults above, such as the Sort of 0.
  return plans.insert(call.scope, { ...item, ...order.rules.beforeSave?.(item, call) })
}

/** Deletes an item with its children, and the works of all of them. */
function removeItem(rows: Table<Plan>, item: Plan, scope: string): void {
  const parts = descendantsOf(rows, item).map(({ row }) => row as Plan)
  // Works go first, while the rows of their items still exist. The list of descendants was also
  // collected before anything is removed.
  for (const plan of [item, ...parts]) for (const work of worksOf(plan, scope)) removeWork(work, plan)
  removeWithChildren(rows, item)
}

const computed = {
  PlanDays: (item: Plan) => days(item.PlanBeginDate, item.PlanEndDate),
  ActualDays: (item: Plan) => days(item.ActualStartDate, item.ActualEndDate)
}

/**
 * Compares only the first ten characters, the day. An item from 2026-03-02T18:00 to
 * 2026-03-02T08:00 therefore passes, and a pair with a missing date isn't checked.
 */
function checkItem(item: Plan): void {
  const { PlanBeginDate: from, PlanEndDate: to, ActualStartDate: begun, ActualEndDate: ended } = item
  if (from && to && from.slice(0, 10) > to.slice(0, 10)) throwHttpError('计划起始时间大于计划结束时间')
  if (begun && ended && begun.slice(0, 10) > ended.slice(0, 10)) throwHttpError('实际起始时间大于实际结束时间')
}

type Moving = RequestContext & { record: Plan; num: string }

/**
 * Builds the rules and actions that both outlines share. The table and its manual order must
 * belong together, since the moves act through the order while edits and deletions act on the
 * rows.
 */
const outline = (rows: Table<Plan>, { rules, move, raise, lower }: ReturnType<typeof manualOrder<Plan>>) => ({
  rules: {
    ...rules,
    relations: { Parent: rows },
    fields: { PlanBeginDate: day, PlanEndDate: day, ActualStartDate: day, ActualEndDate: day },
    children: [[rows, 'Parent_ID']],
    // Dates are checked before the parent is looked up. A child takes over the class of its
    // parent, which is spread last and so overrides a class that was sent; without a parent or a
    // parent's class, the item's own value stays.
    beforeSave(item, call, old) {
      checkItem(item)
      const parent = parentOf(rows, item, call.scope)
      const outline = parent?.ProjectNewPlanClass_ID && { ProjectNewPlanClass_ID: parent.ProjectNewPlanClass_ID }
      return { ...rules.beforeSave?.(item, call, old), ...outline }
    }
  } satisfies Rules<Plan>,
  actions: {
    'POST {ID}/MoveUpDown/{num}': ({ record, num, query }: Moving) => move(record, num === '0', query('Neighbour_ID')),
    'POST {ID}/LevelUpDown/{num}'({ record, num, ...call }: Moving) {
      // SeenState is compared with the stored parent, because a level change only makes sense from
      // the position that the user saw.
      mustBeAsSeen(call.query('SeenState'), record.Parent_ID)
      // The edit is recorded first, so that raise and lower work on the updated row. A num of 2
      // raises the item, any other value lowers it.
      const moved = rows.update(record.ID, lastEdit(call))
      return num === '2' ? raise(moved) : lower(moved, call.query('Neighbour_ID'))
    },
    'DELETE {ID}': ({ record, scope }: RequestContext & { record: Plan }) => {
      removeItem(rows, record, scope)
      return '删除成功！'
    }
  }
})

const items = outline(plans, order)
const newItems = outline(newPlans, manualOrder(newPlans, ['Parent_ID', 'ProjectNewPlanClass_ID']))

export default [
  area(plans, {
    ...items.rules,
    parts: worksOf,
    computed: { ...computed, ProjectOthers: (item, { scope }) => worksOf(item, scope).map(shownWork) },
    actions: {
      ...items.actions,
      POST: call => {
        const item = call.create()
        // The item must be created first, because its works refer to its ID.
        saveWorks(call, item as unknown as Plan)
        return call.shown(item)
      },
      'PUT {ID}': call => {
        call.change(call.record)
        saveWorks(call, call.record)
        // Reads the row again after the works were saved, so that the answer shows what is stored
        // now.
        return call.shown(plans.find(call.record.ID) ?? call.record)
      },
      /** Tasks that aren't in the plan yet. */
      'POST NewCreatePlans': call =>
        tasks
          .all(call.scope)
          .filter(({ ProjectPlan_ID }) => !ProjectPlan_ID)
          .map(task => addToPlan(call, task).ID),
      'PUT {ID}/Other/{work}': ({ record, work, scope, body }) => shownWork(editWork(workNamed(record, work, scope), body)),
      'DELETE {ID}/Other/{work}': ({ record, work, scope }) => {
        removeWork(workNamed(record, work, scope), record)
        return '删除成功！'
      }
    }
  }),
  area(newPlans, {
    ...newItems.rules,
    computed,
    // Without the query parameter every item is visible; with it, only those of exactly that
    // class.
    visible: ({ ProjectNewPlanClass_ID }, { query }) => [undefined, ProjectNewPlanClass_ID].includes(query('projectNewPlanClassID')),
    actions: newItems.actions
  }),
  area(classes, {
    readOnly: true,
    actions: { 'GET TryGet': ({ scope, query }) => classes.all(scope).find(({ Name }) => Name === query('name')) ?? '' }
  })
]
