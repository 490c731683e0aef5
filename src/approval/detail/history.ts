/** The history of an approval as people read it: who did what at each step, or is still to do it. */
import dayjs from 'dayjs'
import { workFlowTasksStatus } from '@/common/status'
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
  if (StepType === stepTypes.end || StepType === stepTypes.copy) return { UserName: '--' }
  return { UserName: ProjectType === 0 ? '所有人员' : '部门主管' }
}

/** `nextStep` is "null" once the last step has been reached. */
export function entriesOf(tasks: readonly WorkflowTask[], nextStep?: string, ProjectType = 0): Entry[] {
  return inOrder(tasks).map((task, place) => {
    const { TaskName, Remark, TaskStatus, StepType, EndTime } = task
    const isDone = TaskStatus !== taskStates.waiting && TaskStatus !== taskStates.working
    const isEnd = nextStep === 'null' && Boolean(TaskName && Remark) && [TaskName, Remark].includes(ending)
    const state = place ? (isEnd ? ending : (workFlowTasksStatus[TaskStatus] ?? '未知')) : '发起审批'
    return {
      task,
      user: actor(task, ProjectType),
      time: isDone && StepType !== stepTypes.copy && EndTime ? dayjs(EndTime).format('YYYY-MM-DD HH:mm:ss') : undefined,
      state: `${TaskName}:${state}`,
      isDone
    }
  })
}
