/**
 * Work tasks. The responsible user publishes them to executors and readers, who can forward them, and the executors complete them.
 * New tasks are listed first.
 */
import { lines, people } from '@/entities/codecs'
import { parseList } from '@/entities/json'
import { readSummary } from '@/entities/summary'
import { task as entity, handovers, taskStates, taskSummary } from '@/entities/task'
import { area, duringApproval, type RequestContext } from '../../area'
import { now } from '../../clock'
import { throwHttpError } from '../../httpError'
import { manualOrder } from '../../manualOrder'
import { type User, users } from '../../people'
import { newID, type Row, type Table, table } from '../../rows'
import { mustBeAuthor } from '../../saving'
import { mustBeAsSeen } from '../../seenState'
import { checkColleagues } from '../../workflow/approvers'
import { mustNotBePending } from '../../workflow/records'
import { leadTo, urge } from '../../workflow/urge'
import { notify } from '../core/notices'
import { type Task as Planned, tasks } from './parts/workItems'
import { addToPlan } from './plans'

/**
 * One step of passing a task on. `handOn` leaves out people who already have the task with the
 * same `Type`, but one person can have it both as executor and as reader.
 */
interface Handover {
  ID: string
  Type: number
  ToUserID: string
  ToUserName: string
  FromUserID: string
  FromUserName: string
}

interface Task extends Planned {
  SysUser_ID?: string
  SysUserInfo?: string
  BasicTaskStatus: number
  ProjectOtherExecutors?: Handover[]
  IsReminded?: boolean
  AnnexFile?: string
  Tags?: string
  Completion?: number
  UpdatedTime?: string
}
/**
 * The same table as `tasks`, typed with the extra fields used here. The cast goes through
 * `unknown`, so the compiler doesn't check that the two row types fit together.
 */
const works = tasks as unknown as Table<Task>
const replies = table<Row & { ProjectOther_ID?: string }>('ProjectOtherTaskReply')

/**
 * An empty ID also falls back to the first person in `SysUserInfo`. The result is undefined if
 * neither names anybody.
 */
const responsible = ({ SysUser_ID, SysUserInfo }: Task): string | undefined => SysUser_ID || people.read(SysUserInfo)[0]?.UserID
const handedTo = ({ ProjectOtherExecutors = [] }: Task, ...types: number[]): string[] =>
  ProjectOtherExecutors.filter(({ Type }) => types.includes(Type)).map(({ ToUserID }) => ToUserID)

/** Executors can forward the task to executors and readers, readers only to other readers. */
const mayHandOn = (task: Task, { ID }: User, type: number): boolean =>
  task.BasicTaskStatus === taskStates.released &&
  [responsible(task), ...handedTo(task, handovers.executor, ...(type === handovers.reader ? [type] : []))].includes(ID)

/**
 * Drafts pass this check, so an action that needs a released task must test for that itself, as
 * `finish` does.
 */
function mustBeOpen({ BasicTaskStatus }: Task): void {
  if (BasicTaskStatus === taskStates.finished) throwHttpError('该任务已完成！', 409)
}

/**
 * Serves both TransferTask actions. Handing a draft to executors also releases it, which only the
 * responsible user may do. All other handovers must pass `mayHandOn`, which refuses drafts, so a
 * draft can't be handed to readers.
 */
function handOn({ record: task, user, scope, body, shown }: RequestContext & { record: Task }, Type: number) {
  mustBeOpen(task)
  const isRelease = task.BasicTaskStatus === taskStates.draft && Type === handovers.executor
  // Only the release waits for a pending approval. A released task can still be forwarded during
  // one.
  if (isRelease) mustNotBePending(works, task)
  if (isRelease && responsible(task) !== user.ID) throwHttpError('负责人才能发布任务！')
  if (!isRelease && !mayHandOn(task, user, Type)) throwHttpError('您不能转交该任务！')
  const chosen = parseList<{ TransID: string }>(body.TransferUserInfo).map(({ TransID }) => TransID)
  if (!chosen.length) throwHttpError('请选择人员')
  const known = handedTo(task, Type)
  // All chosen people are checked, then those who already have the task in this role are dropped.
  // If A and B are executors and the request names B and C, only C is added and notified.
  const to = checkColleagues(chosen, { ProjectInfo_ID: scope, Organization_ID: '', ApplyUserID: user.ID }).filter(id => !known.includes(id))
  const added = to.map(ToUserID => ({
    ID: newID(),
    Type,
    ToUserID,
    ToUserName: users.find(ToUserID)?.UserName ?? '',
    FromUserID: user.ID,
    FromUserName: user.UserName
  }))
  const Title =
    Type === handovers.executor ? `${user.UserName}把任务「${task.Title}」交给了您` : `${user.UserName}请您查阅任务「${task.Title}」`
  // `to` is empty if all chosen people had the task already. Then nobody is notified, and the list
  // is stored with the same entries.
  if (to.length) notify(user, scope, to, { ...leadTo(task, scope), Title })
  // New handovers are appended, so earlier ones keep their sender. On release, a start time that
  // was entered before is kept.
  return shown(
    works.update(task.ID, {
      ProjectOtherExecutors: [...(task.ProjectOtherExecutors ?? []), ...added],
      ...(isRelease && { BasicTaskStatus: taskStates.released, ActualStartDateTime: task.ActualStartDateTime || now() })
    })
  )
}

/** The files of the result are added to the task's own files. */
function finish({ record: task, body, shown }: RequestContext & { record: Task }) {
  // `mustBeOpen` lets drafts pass, so they are refused here.
  if (task.BasicTaskStatus === taskStates.draft) throwHttpError('任务还未发布，不能进行操作！')
  mustBeOpen(task)
  return shown(
    works.update(task.ID, {
      Title: String(body.Title || task.Title),
      AnnexFile: JSON.stringify([...parseList(task.AnnexFile), ...parseList(body.AnnexFile)]),
      BasicTaskStatus: taskStates.finished,
      Completion: 100,
      ActualEndDateTime: task.ActualEndDateTime || now()
    })
  )
}

/** `to` must be the people whom the user has seen. */
function remind(call: RequestContext & { record: Task }, to: string[]) {
  // The people are joined to one text, such as "a,b" for two executors, so another person or
  // another order gives a different text. This comes first, so that a mismatch stops the reminder
  // before anybody is urged.
  mustBeAsSeen(call.query('SeenState'), to.join())
  mustBeOpen(call.record)
  const notice = urge(call, call.record, to)
  // Stored after `urge` has returned, so the task isn't marked as reminded if that throws.
  works.update(call.record.ID, { IsReminded: true })
  return notice
}

/** Adds the task to the plan if the request asks for it. A task that is in the plan stays there. */
function planIfRequested(call: RequestContext, task: Row): unknown {
  // The stored row decides whether the task has a plan, not the answer of `create` or `change`
  // that is passed in. Any value of `associateFlag` other than the text "true" leaves that answer
  // unchanged.
  const stored = works.find(task.ID)
  return stored && call.query('associateFlag') === 'true' && !stored.ProjectPlan_ID ? call.shown(addToPlan(call, stored)) : task
}

/**
 * Missing progress counts as 0. Both limits are allowed, so 0 and 100 pass, while -1 and 101
 * throw. NaN throws too, because both comparisons are false for it.
 */
function checkProgress(task: Task): number {
  const percent = task.Completion ?? 0
  return percent >= 0 && percent <= 100 ? percent : throwHttpError('任务进度应在0%到100%之间')
}

/**
 * Supplies the rules that are spread into the area below and the `move` for MoveUpDown. The area
 * has its own `beforeSave`, which replaces the one from the spread, so it must call the one from
 * `order.rules` itself or the ordering would lose it.
 */
const order = manualOrder(works, ['NavToken'], true)

export default [
  area(replies, {
    guard: mustBeAuthor,
    // The search is limited to the project of the request, so a reply to a task of another project
    // fails as if that task didn't exist.
    beforeSave({ ProjectOther_ID }, { scope }) {
      if (!works.find(ProjectOther_ID, scope)) throwHttpError('该任务不存在或已被删除')
      return undefined
    }
  }),
  area(works, {
    ...order.rules,
    fields: entity.fields,
    entered: ['UpdatedTime'],
    approval: { as: ['ProjectOthers'], summary: readSummary(entity, taskSummary) },
    children: [[replies, 'ProjectOther_ID']],
    additions: ['ProjectOtherExecutors'],
    // Only deletion is refused for a task with a plan. Other changes pass this guard.
    guard: ({ ProjectPlan_ID, Title }, _, isDeletion) => {
      if (isDeletion && ProjectPlan_ID) throwHttpError(`${Title}为同步任务，且有对应的计划，无法删除！`)
    },
    computed: {
      IsSynchronous: ({ ProjectPlan_ID }) => Boolean(ProjectPlan_ID),
      // Both flags use the same test as `handOn` and depend on the user who asks. They are false
      // for a draft, even for the responsible user, who can still release it.
      IsTurnDo: (task, { user }) => mayHandOn(task, user, handovers.executor),
      IsTurnRead: (task, { user }) => mayHandOn(task, user, handovers.reader)
    },
    // These fields change only with the actions on the task.
    beforeSave: (task, call, old) => ({
      ...order.rules.beforeSave?.(task, call, old),
      Completion: checkProgress(task),
      BasicTaskStatus: old?.BasicTaskStatus ?? taskStates.draft,
      ProjectOtherExecutors: old?.ProjectOtherExecutors ?? [],
      ProjectPlan_ID: old?.ProjectPlan_ID ?? null
    }),
    actions: {
      // `create` and `change` run before the plan is touched, so a task that fails their checks
      // never gets into it.
      POST: call => planIfRequested(call, call.create()),
      'PUT {ID}': call => planIfRequested(call, call.change(call.record)),
      'GET GetTags': ({ scope, query }) => [
        ...new Set(
          works
            .all(scope)
            .filter(({ NavToken }) => NavToken === query('navToken'))
            .flatMap(({ Tags }) => lines.read(Tags))
        )
      ],
      'GET {ID}/ViewTask': ({ record, shown }) => shown(record),
      'POST {ID}/TransferTask/1': duringApproval(call => handOn(call, handovers.reader)),
      'POST {ID}/TransferTask/2': duringApproval(call => handOn(call, handovers.executor)),
      'POST {ID}/CompleteTask': finish,
      'POST {ID}/MoveUpDown/{num}': duringApproval(({ record, num, query }) => order.move(record, num === '1', query('Neighbour_ID'))),
      /** The executors. */
      'POST {ID}/Reminders': duringApproval(call => remind(call, handedTo(call.record, handovers.executor))),
      /** The responsible user. */
      'POST {ID}/RemindersPrincipal': duringApproval(call => remind(call, [responsible(call.record) ?? '']))
    }
  })
]
