/** The history of an approval as people read it: who did what at each step, or is still to do it. */
import dayjs from 'dayjs'
import { AuditStatus, workFlowTasksStatus } from '@/common/status'
import { parseList } from '@/entities/json'
import type { Person } from '@/entities/user'
import { stepTypes, taskStates, type WorkflowTask } from '@/entities/workflow'

export interface Entry {
  task: WorkflowTask
  user: Partial<Person>
  time?: string
  /** "总监审批:通过" */
  state: string
  isDone: boolean
}

const ending = '结束'

/** The end may come one place too early. */
function inOrder(tasks: readonly WorkflowTask[]): WorkflowTask[] {
  const at = tasks.findIndex(({ TaskName, Remark }) => (TaskName || Remark) === ending)
  const [end, after] = tasks.slice(at, at + 2)
  return at >= 0 && end && after ? tasks.toSpliced(at, 2, after, end) : [...tasks]
}

function actor({ StepType, EndUserID, EndUserName, Members }: WorkflowTask, ProjectType: number): Partial<Person> {
  if (EndUserName && EndUserName !== '[]') return { UserID: EndUserID, UserName: EndUserName }
  const named = parseList<Person>(Members).filter(({ UserID }) => UserID)
  if (named.length === 1) return named[0] ?? {}
  if (named.length) return { UserName: named.map(({ UserName }) => UserName).join('、') }
  if (StepType === stepTypes.end) return { UserName: ending }
  if (StepType === stepTypes.copy) return { UserName: '--' }
  return { UserName: ProjectType === 0 ? '所有人员' : '部门主管' }
}

const [, , , agreed = '', refused = '', revoked = ''] = AuditStatus
const returned = workFlowTasksStatus[taskStates.returned] ?? ''

/**
 * How an approval has ended. One that is refused and one that has gone back to its applicant are in the same state; only in
 * the latter the applicant is the one to go on.
 */
export function outcomeOf(tasks: readonly WorkflowTask[], InstanceAuditStatus?: number): string | undefined {
  const state = AuditStatus[InstanceAuditStatus ?? 0] ?? ''
  const isBack = tasks.findLast(({ StepType }) => StepType === stepTypes.start)?.TaskStatus === taskStates.sentBack
  if (state === refused && isBack) return returned
  return [agreed, refused, revoked].find(end => end === state)
}

/** `nextStep` is "null" once the last step has been reached. */
export function entriesOf(tasks: readonly WorkflowTask[], nextStep?: string, ProjectType = 0, InstanceAuditStatus?: number): Entry[] {
  const decision =
    outcomeOf(tasks, InstanceAuditStatus) === refused && tasks.findLast(({ TaskStatus }) => TaskStatus === taskStates.returned)
  function stateOf(task: WorkflowTask, place: number): string {
    const { TaskName, Remark, TaskStatus } = task
    if (!place) return '发起审批'
    if (task === decision) return refused
    const isEnd = nextStep === 'null' && Boolean(TaskName && Remark) && [TaskName, Remark].includes(ending)
    return isEnd && TaskStatus !== taskStates.revoked ? ending : (workFlowTasksStatus[TaskStatus] ?? '未知')
  }

  return inOrder(tasks).map((task, place) => {
    const { TaskName, TaskStatus, StepType, EndTime } = task
    const isDone = TaskStatus !== taskStates.waiting && TaskStatus !== taskStates.working
    return {
      task,
      user: actor(task, ProjectType),
      time: isDone && StepType !== stepTypes.copy && EndTime ? dayjs(EndTime).format('YYYY-MM-DD HH:mm:ss') : undefined,
      state: `${TaskName}:${stateOf(task, place)}`,
      isDone
    }
  })
}
