/** The history of an approval: who has decided what at each step, and who is next. */
import dayjs from 'dayjs'
import { AuditStatus, workFlowTasksStatus } from '@/common/status'
import { parseList } from '@/entities/json'
import type { Look } from '@/entities/states'
import type { Person } from '@/entities/user'
import { isOpen, stepTypes, taskStates, type WorkflowTask } from '@/entities/workflow'
import { approverNames } from './approverNames'

export interface Entry {
  task: WorkflowTask
  user: Partial<Person>
  time?: string
  /** The result of the step: "通过". */
  state: string
  look: Look
  isDone: boolean
}

const ending = '结束'
const starting = '发起审批'

/** The server may list the end step before the last task. This swaps the two. */
function inOrder(tasks: readonly WorkflowTask[]): WorkflowTask[] {
  const at = tasks.findIndex(({ TaskName, Remark }) => (TaskName || Remark) === ending)
  const [end, after] = tasks.slice(at, at + 2)
  return at >= 0 && end && after ? tasks.toSpliced(at, 2, after, end) : [...tasks]
}

function actor({ StepType, EndUserID, EndUserName, Members }: WorkflowTask, ProjectType: number): Partial<Person> {
  if (EndUserName && EndUserName !== '[]') return { UserID: EndUserID, UserName: EndUserName }
  const named = parseList<Person>(Members).filter(({ UserID }) => UserID)
  if (named.length === 1) return named[0] ?? {}
  if (!named.length && StepType === stepTypes.end) return { UserName: ending }
  if (!named.length && StepType === stepTypes.copy) return { UserName: '--' }
  return { UserName: approverNames(named, ProjectType).join('、') }
}

const [, , , agreed = '', refused = '', revoked = ''] = AuditStatus
const returned = workFlowTasksStatus[taskStates.returned] ?? ''

export { refused, returned }

/**
 * Returns how an approval has ended. A rejected approval and one that was returned to its applicant have the same state; only
 * in the latter the applicant has the next step.
 */
export function outcomeOf(tasks: readonly WorkflowTask[], InstanceAuditStatus?: number): string | undefined {
  const state = AuditStatus[InstanceAuditStatus ?? 0] ?? ''
  const isBack = tasks.findLast(({ StepType }) => StepType === stepTypes.start)?.TaskStatus === taskStates.sentBack
  if (state === refused && isBack) return returned
  return [agreed, refused, revoked].find(end => end === state)
}

const looks: Partial<Record<number, Look>> = {
  [taskStates.waiting]: 's2',
  [taskStates.working]: 's2',
  [taskStates.passed]: 's3',
  [taskStates.returned]: 's4',
  [taskStates.sentBack]: 's2',
  [taskStates.revoked]: 's5'
}

/** `nextStep` is "null" once the last step has been reached. */
export function entriesOf(tasks: readonly WorkflowTask[], nextStep?: string, ProjectType = 0, InstanceAuditStatus?: number): Entry[] {
  const decision =
    outcomeOf(tasks, InstanceAuditStatus) === refused && tasks.findLast(({ TaskStatus }) => TaskStatus === taskStates.returned)
  function stateOf(task: WorkflowTask, place: number): string {
    const { TaskName, Remark, TaskStatus } = task
    if (!place) return starting
    if (task === decision) return refused
    const isEnd = nextStep === 'null' && Boolean(TaskName && Remark) && [TaskName, Remark].includes(ending)
    return isEnd && TaskStatus !== taskStates.revoked ? ending : (workFlowTasksStatus[TaskStatus] ?? '未知')
  }

  return inOrder(tasks).map((task, place) => {
    const { TaskStatus, StepType, EndTime } = task
    const isDone = !isOpen(task)
    // Nobody decides at the start, at the end, or on a copy.
    const isDecision = place > 0 && StepType !== stepTypes.copy && (StepType !== stepTypes.end || TaskStatus === taskStates.revoked)
    return {
      task,
      user: actor(task, ProjectType),
      time: isDone && StepType !== stepTypes.copy && EndTime ? dayjs(EndTime).format('YYYY-MM-DD HH:mm:ss') : undefined,
      state: stateOf(task, place),
      look: (isDecision && looks[TaskStatus]) || 's0',
      isDone
    }
  })
}
