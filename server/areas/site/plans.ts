/** The schedule of a project, as an outline. The work items of a plan are tasks (tasks.ts). */
import dayjs from 'dayjs'
import { text } from '@/entities/codecs'
import { parseList } from '@/entities/json'
import { task } from '@/entities/task'
import { area, type Fields, type RequestContext } from '../../area'
import { throwHttpError } from '../../httpError'
import { manualOrder, type Ordered, parentOf } from '../../manualOrder'
import { revisionOf } from '../../revision'
import { type Row, type Table, table } from '../../rows'
import { isChanged, newRecord } from '../../saving'
import { mustBeAsSeen } from '../../seenState'
import { mustNotBePending } from '../../workflow/records'
import { notices } from '../core/notices'

interface Plan extends Ordered {
  Name: string
  PlanBeginDate?: string | null
  PlanEndDate?: string | null
  ActualStartDate?: string | null
  ActualEndDate?: string | null
  /** A project can have several plans of the newer type, each with its own outline. */
  ProjectNewPlanClass_ID?: string | null
}

export interface Task extends Ordered {
  Title: string
  StartDateTime?: string | null
  EndDateTime?: string | null
  ActualStartDateTime?: string | null
  ActualEndDateTime?: string | null
  ProjectPlan_ID?: string | null
}

export const plans = table<Plan>('ProjectPlan')
const newPlans = table<Plan>('ProjectNewPlan')
const classes = table<Row & { Name: string }>('ProjectNewPlanClass')
export const tasks = table<Task>('ProjectOther')

/** Includes the first and the last day. Ignores values that aren't text, so that one invalid date doesn't break the list. */
const days = (from: unknown, to: unknown): number =>
  from && to ? dayjs(String(to).slice(0, 10)).diff(String(from).slice(0, 10), 'day') + 1 : 0

const worksOf = ({ ID }: Row, scope: string): Task[] =>
  tasks
    .all(scope)
    .filter(task => task.ProjectPlan_ID === ID)
    .toSorted((a, b) => a.Sort - b.Sort)

/** An edit of a work item is an edit of its plan item, and names the revision of that. */
const shownWork = (task: Task) => ({
  ...task,
  Revision: revisionOf(plans, task.ProjectPlan_ID ?? ''),
  PlanDays: days(task.StartDateTime, task.EndDateTime),
  ActDay: days(task.ActualStartDateTime, task.ActualEndDateTime),
  Records: notices.all().filter(({ RecordID }) => RecordID === task.ID)
})

/** The fields of a work item that its plan can change; the rest of a task is changed in its own area. */
const workFields = [
  'Title',
  'SysUser_ID',
  'SysUserInfo',
  'StartDateTime',
  'EndDateTime',
  'ActualStartDateTime',
  'ActualEndDateTime'
] as const
const workOf = (sent: Fields): Partial<Task> => Object.fromEntries(workFields.flatMap(name => (name in sent ? [[name, sent[name]]] : [])))

const workNamed = (plan: Plan, id: string, scope: string): Task =>
  worksOf(plan, scope).find(({ ID }) => ID === id.toLowerCase()) ?? throwHttpError('该工作内容不存在或已被删除', 404)

/** Stores the changes of a work item. Forms also send those that haven't changed. */
function editWork(work: Task, sent: Fields): Task {
  const changes = workOf(sent)
  if (isChanged(task, workFields, work, { ...work, ...changes })) mustNotBePending(tasks, work, `任务「${work.Title}」`)
  return tasks.update(work.ID, changes)
}

/** Deletes a work item; a task of another area only leaves the plan. */
function removeWork(work: Task, plan: Plan): void {
  if (work.NavToken === plan.NavToken) {
    mustNotBePending(tasks, work, `任务「${work.Title}」`)
    tasks.remove(work.ID)
  } else tasks.update(work.ID, { ProjectPlan_ID: null })
}

/** The work items in the request. They are missing if only the plan item was changed. */
function saveWorks(call: RequestContext, plan: Plan): void {
  if (!('ProjectOthers' in call.body)) return
  const sent = parseList<Fields>(call.body.ProjectOthers)
  const old = worksOf(plan, call.scope)
  for (const work of old) if (!sent.some(({ ID }) => ID === work.ID)) removeWork(work, plan)
  for (const work of sent) {
    const known = old.find(({ ID }) => ID === work.ID)
    if (!text.read(work.Title ?? known?.Title).trim()) throwHttpError('工作内容的名称没有填写')
    if (known) editWork(known, work)
    else add(call, { Title: '', ...workOf(work), ProjectPlan_ID: plan.ID, NavToken: plan.NavToken })
  }
}

function add(call: RequestContext, work: Omit<Task, 'ID' | 'Sort'>): void {
  const Sort = Math.max(0, ...tasks.all(call.scope).map(task => task.Sort)) + 1
  tasks.insert(call.scope, { ...newRecord(call), BasicTaskStatus: 0, Completion: 0, AnnexFile: '[]', Tags: '[]', ...work, Sort } as Task)
}

const order = manualOrder(plans, ['Parent_ID'])

/** Adds a task to the plan: to the item with the same name, otherwise to a new one. */
export function addToPlan(call: RequestContext, { ID, ...task }: Task): Task {
  const item = plans.all(call.scope).find(({ Name }) => Name === task.Title) ?? itemOf(call, task)
  return tasks.update(ID, { ProjectPlan_ID: item.ID })
}

function itemOf(call: RequestContext, task: Omit<Task, 'ID'>): Plan {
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
  return plans.insert(call.scope, { ...item, ...order.rules.beforeSave?.(item, call) })
}

/** An item is deleted with its children. */
function removeTree(rows: Table<Plan>, item: Plan, scope: string): void {
  for (const part of rows.all(scope)) if (part.Parent_ID === item.ID) removeTree(rows, part, scope)
  for (const work of worksOf(item, scope)) removeWork(work, item)
  rows.remove(item.ID)
}

const computed = {
  PlanDays: (item: Plan) => days(item.PlanBeginDate, item.PlanEndDate),
  ActualDays: (item: Plan) => days(item.ActualStartDate, item.ActualEndDate)
}

function checkItem(item: Plan): void {
  const { PlanBeginDate: from, PlanEndDate: to, ActualStartDate: begun, ActualEndDate: ended } = item
  if (from && to && from.slice(0, 10) > to.slice(0, 10)) throwHttpError('计划起始时间大于计划结束时间')
  if (begun && ended && begun.slice(0, 10) > ended.slice(0, 10)) throwHttpError('实际起始时间大于实际结束时间')
}

type Moving = RequestContext & { record: Plan; num: string }

const outline = (rows: Table<Plan>, { rules, move, raise, lower }: ReturnType<typeof manualOrder<Plan>>) => ({
  rules: {
    ...rules,
    relations: { Parent: rows },
    beforeSave(item: Plan, call: RequestContext, old?: Plan) {
      checkItem(item)
      const parent = parentOf(rows, item, call.scope)
      const outline = parent?.ProjectNewPlanClass_ID && { ProjectNewPlanClass_ID: parent.ProjectNewPlanClass_ID }
      return { ...rules.beforeSave?.(item, call, old), ...outline }
    }
  },
  actions: {
    'POST {ID}/MoveUpDown/{num}': ({ record, num, query }: Moving) => move(record, num === '0', query('Neighbour_ID')),
    'POST {ID}/LevelUpDown/{num}'({ record, num, query }: Moving) {
      mustBeAsSeen(query('SeenState'), record.Parent_ID)
      return num === '2' ? raise(record) : lower(record)
    },
    'DELETE {ID}': ({ record, scope }: RequestContext & { record: Plan }) => {
      removeTree(rows, record, scope)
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
        saveWorks(call, item as unknown as Plan)
        return call.shown(item)
      },
      'PUT {ID}': call => {
        call.change(call.record)
        saveWorks(call, call.record)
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
    visible: ({ ProjectNewPlanClass_ID }, { query }) => [undefined, ProjectNewPlanClass_ID].includes(query('projectNewPlanClassID')),
    actions: newItems.actions
  }),
  area(classes, {
    readOnly: true,
    actions: { 'GET TryGet': ({ scope, query }) => classes.all(scope).find(({ Name }) => Name === query('name')) ?? '' }
  })
]
