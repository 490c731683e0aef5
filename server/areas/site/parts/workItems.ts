/** The work items of a plan, which are tasks (tasks.ts). They are edited as a part of their plan item. */
import dayjs from 'dayjs'
import { text } from '@/entities/codecs'
import { parseList } from '@/entities/json'
import { task } from '@/entities/task'
import type { Fields, RequestContext } from '../../../area'
import { removeWithChildren } from '../../../children'
import { createIndex } from '../../../groupBy'
import { throwHttpError } from '../../../httpError'
import type { Ordered } from '../../../manualOrder'
import { ownRevision } from '../../../revision'
import { type Row, table } from '../../../rows'
import { isChanged, newRecord } from '../../../saving'
import { mustNotBePending } from '../../../workflow/records'
import { type Notice, notices } from '../../core/notices'

export interface Plan extends Ordered {
  Name: string
  PlanBeginDate?: string | null
  PlanEndDate?: string | null
  ActualStartDate?: string | null
  ActualEndDate?: string | null
  /** A project can have several plans of the newer type, each with its own outline. */
  ProjectNewPlanClass_ID?: string | null
  UpdatedUserInfo?: string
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
export const tasks = table<Task>('ProjectOther')

/** Includes the first and the last day. Ignores values that aren't text, so that one invalid date doesn't break the list. */
export const days = (from: unknown, to: unknown): number =>
  from && to ? dayjs(String(to).slice(0, 10)).diff(String(from).slice(0, 10), 'day') + 1 : 0

const worksByPlan = createIndex<Task>(({ ProjectPlan_ID }) => ProjectPlan_ID)
export const worksOf = ({ ID }: Row, scope: string): Task[] => worksByPlan(tasks.all(scope), ID).toSorted((a, b) => a.Sort - b.Sort)

const noticesAbout = createIndex<Notice>(({ RecordID }) => RecordID)
/** An edit of a work item is an edit of its plan item, and names the revision of that. */
export const shownWork = (task: Task) => ({
  ...task,
  Revision: ownRevision(plans, task.ProjectPlan_ID ?? ''),
  PlanDays: days(task.StartDateTime, task.EndDateTime),
  ActDay: days(task.ActualStartDateTime, task.ActualEndDateTime),
  Records: noticesAbout(notices.all(), task.ID)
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

export const workNamed = (plan: Plan, id: string, scope: string): Task =>
  worksOf(plan, scope).find(({ ID }) => ID === id.toLowerCase()) ?? throwHttpError('该工作内容不存在或已被删除', 404)

/** Stores the changes of a work item. Forms also send those that haven't changed. */
export function editWork(work: Task, sent: Fields): Task {
  const changes = workOf(sent)
  if (isChanged(task, workFields, work, { ...work, ...changes })) mustNotBePending(tasks, work, `任务「${work.Title}」`)
  return tasks.update(work.ID, changes)
}

/** Deletes a work item; a task of another area only leaves the plan. */
export function removeWork(work: Task, plan: Plan): void {
  if (work.NavToken === plan.NavToken) {
    mustNotBePending(tasks, work, `任务「${work.Title}」`)
    removeWithChildren(tasks, work)
  } else tasks.update(work.ID, { ProjectPlan_ID: null })
}

/** The work items in the request. They are missing if only the plan item was changed. */
export function saveWorks(call: RequestContext, plan: Plan): void {
  if (!('ProjectOthers' in call.body)) return
  const sent = parseList<Fields>(call.body.ProjectOthers)
  const old = worksOf(plan, call.scope)
  for (const work of old) if (!sent.some(({ ID }) => ID === work.ID)) removeWork(work, plan)
  for (const work of sent) {
    const known = old.find(({ ID }) => ID === work.ID)
    if (!text.read(work.Title ?? known?.Title).trim()) throwHttpError('工作内容的名称没有填写')
    if (known) editWork(known, work)
    else addWork(call, { Title: '', ...workOf(work), ProjectPlan_ID: plan.ID, NavToken: plan.NavToken })
  }
}

function addWork(call: RequestContext, work: Omit<Task, 'ID' | 'Sort'>): void {
  const Sort = Math.max(0, ...tasks.all(call.scope).map(task => task.Sort)) + 1
  tasks.insert(call.scope, { ...newRecord(call), BasicTaskStatus: 0, Completion: 0, AnnexFile: '[]', Tags: '[]', ...work, Sort } as Task)
}
