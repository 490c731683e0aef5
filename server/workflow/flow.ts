/** How an approval goes on: each decision closes a task and opens those behind it, until nothing is left to decide. */
import type { Person } from '@/entities/user'
import { stepTypes, taskStates, workflowTypes } from '@/entities/workflow'
import type { Fields } from '../area'
import { now } from '../clock'
import { isCreator, type User } from '../people'
import { refuse } from '../refusal'
import { newID } from '../rows'
import { approversOf, choices, colleagues, people } from './approvers'
import { claim, openTask } from './claim'
import { type Instance, instances, isOpen, isRunning, type Step, states, type Task, templates } from './model'
import { isPersonal, showState } from './records'
import { stamp } from './stamps'
import { tell } from './tell'
import { type Way, wayOf } from './way'

export const wayOfInstance = ({ WorkFlowTemplate_ID, JsonData }: Instance): Way =>
  wayOf(templates.find(WorkFlowTemplate_ID) ?? refuse('该审批流程已不存在'), JsonData)

/** What waits for the user, and the step that it belongs to. */
export function current(instance: Instance, user: User): { task?: Task; step?: Step; next: Step[] } {
  const task = openTask(instance, user)
  const way = task && wayOfInstance(instance)
  const step = way?.find(task?.StepID ?? '')
  return { task, step, next: way && step ? way.after(step) : [] }
}

export const taskOf = ({ StepID, StepName, StepType }: Pick<Step, 'StepID' | 'StepName' | 'StepType'>, Members: Person[]): Task => ({
  TaskID: newID(),
  StepID,
  TaskName: StepName,
  StepType,
  TaskStatus: taskStates.waiting,
  Members,
  Remark: '',
  EndUserID: '',
  EndUserName: '',
  EndTime: null,
  AnnexFile: '[]',
  SignPictures: '[]',
  UseStamp: '[]'
})

/** What a decision leaves in the history. People sign with their own signature, whatever the request says. */
export const decided = (user: User, TaskStatus: number, { Opinion, AnnexFile }: Fields = {}): Partial<Task> => ({
  TaskStatus,
  Remark: String(Opinion ?? ''),
  EndUserID: user.ID,
  EndUserName: user.UserName,
  EndTime: now(),
  AnnexFile: String(AnnexFile || '[]'),
  SignPictures: user.SignPictures ?? '[]'
})

const told = (Members: Person[], StepID: string, StepName = '抄送'): Task => ({
  ...taskOf({ StepID, StepName, StepType: stepTypes.copy }, Members),
  TaskStatus: taskStates.passed,
  EndTime: now()
})

export const end = (how: Partial<Task>): Task => ({ ...taskOf({ StepID: 'end', StepName: '结束', StepType: stepTypes.end }, []), ...how })

/** Stores what has become of an approval, shows its state at the record and tells the people concerned. */
function save(by: User, before: Instance, changes: Partial<Instance>): Instance {
  const instance = instances.update(before.ID, changes)
  if (instance.InstanceAuditStatus !== before.InstanceAuditStatus) showState(instance)
  tell(by, instance, before)
  return instance
}

/** Opens steps. Those that only tell people are over at once and lead on; one to which several roads lead waits for the last. */
function open(way: Way, steps: Step[], instance: Instance): Task[] {
  const others = instance.WorkFlowInstanceTasks.filter(isOpen).flatMap(({ StepID }) => way.find(StepID) ?? [])
  return steps.flatMap(step => {
    if (others.some(other => way.leads(other, step))) return []
    if (step.StepType !== stepTypes.copy) return taskOf(step, approversOf(step, instance))
    return [told(step.Memberes, step.StepID, step.StepName), ...open(way, way.after(step), instance)]
  })
}

/** Goes on from a step that is passed to those behind it. */
export function goOn(by: User, before: Instance, passed: Step, tasks: Task[], { Executor, NextStep_ID }: Fields = {}): Instance {
  const way = wayOfInstance(before)
  const followers = way.after(passed)
  const next = passed.BranchType === 1 ? followers.filter(({ StepID }) => StepID === NextStep_ID) : followers
  if (followers.length && !next.length) refuse('请选择下一步')

  const Chosen = { ...before.Chosen, ...choices(Executor, next, before) }
  const reached = [...tasks, ...open(way, next, { ...before, WorkFlowInstanceTasks: tasks, Chosen })]
  const isOver = !reached.some(isOpen)
  return save(by, before, {
    Chosen,
    WorkFlowInstanceTasks: isOver ? [...reached, end({ TaskStatus: taskStates.passed, EndTime: now() })] : reached,
    InstanceAuditStatus: isOver ? states.agreed : states.running
  })
}

export function agree(instance: Instance, user: User, sent: Fields): Instance {
  const task = claim(instance, user, taskStates.passed)
  if (!task) return instance
  const step = wayOfInstance(instance).find(task.StepID) ?? refuse('该审批流程已变更')
  const UseStamp = sent.UseStampID ? stamp(user, instance, String(sent.UseStampID)) : '[]'
  const copies = colleagues(sent.CcPerson, instance)
  const done = { ...task, ...decided(user, taskStates.passed, sent), UseStamp }
  const tasks = instance.WorkFlowInstanceTasks.flatMap(other =>
    other !== task ? other : copies.length ? [done, told(people(copies, instance), step.StepID)] : done
  )
  return goOn(user, instance, step, tasks, sent)
}

/** Closes a task by sending the record back; what others were still to decide lapses. */
const sentFrom = ({ WorkFlowInstanceTasks }: Instance, task: Task, user: User, sent: Fields): Task[] =>
  WorkFlowInstanceTasks.flatMap(other => {
    if (other === task) return { ...task, ...decided(user, taskStates.returned, sent) }
    return isOpen(other) ? [] : other
  })

export function reject(instance: Instance, user: User, sent: Fields): Instance {
  const task = claim(instance, user, taskStates.returned)
  if (!task) return instance
  return save(user, instance, { WorkFlowInstanceTasks: sentFrom(instance, task, user, sent), InstanceAuditStatus: states.rejected })
}

const isPassed = ({ TaskStatus }: Task): boolean => TaskStatus === taskStates.passed

/** Where the approval can go back to from a task: the applicant, and the steps passed on the way there. */
export function returnSteps(instance: Instance, TaskID: string): Step[] {
  const way = wayOfInstance(instance)
  const task = instance.WorkFlowInstanceTasks.find(other => other.TaskID === TaskID && isOpen(other))
  const from = task && way.find(task.StepID)
  if (!from) return []
  const passed = new Set(instance.WorkFlowInstanceTasks.filter(isPassed).map(({ StepID }) => StepID))
  return [way.start, ...way.steps].filter(step => step.StepType !== stepTypes.copy && passed.has(step.StepID) && way.leads(step, from))
}

/**
 * An earlier step decides again. Back with the applicant, a designed form is corrected where it stands;
 * other records are changed on their own pages, and sent into an approval again with a new summary.
 */
export function giveBack(instance: Instance, user: User, TaskID: string, sent: Fields): Instance {
  const task = claim(instance, user, taskStates.returned, TaskID)
  if (!task) return instance
  const target = returnSteps(instance, TaskID).find(({ StepID }) => StepID === sent.ToStepID) ?? refuse('请选择退回节点')
  const tasks = sentFrom(instance, task, user, sent)
  const earlier = tasks.findLast(other => other.StepID === target.StepID && isPassed(other))
  const isAgain = target.StepType !== stepTypes.start || instance.WorkFlowType === workflowTypes.form
  const marked = tasks.map(other => (other === earlier ? { ...other, TaskStatus: taskStates.sentBack } : other))
  return save(user, instance, {
    WorkFlowInstanceTasks: isAgain ? [...marked, taskOf(target, earlier?.Members ?? [])] : marked,
    InstanceAuditStatus: isAgain ? states.running : states.rejected
  })
}

/** Nothing rests on what people have asked for themselves, so that it can be withdrawn even after its approval. */
export function mayRevoke(instance: Instance, user: User): boolean {
  const { InstanceAuditStatus, ApplyUserID, Organization_ID } = instance
  const isLeft = isRunning(InstanceAuditStatus) || (InstanceAuditStatus === states.agreed && isPersonal(instance))
  return isLeft && (ApplyUserID === user.ID || isCreator(user, Organization_ID))
}

export function revoke(instance: Instance, user: User, { RevokeReason }: Fields): Instance {
  const { InstanceAuditStatus, ApplyUserID, WorkFlowInstanceTasks } = instance
  if (InstanceAuditStatus === states.revoked && WorkFlowInstanceTasks.at(-1)?.EndUserID === user.ID) return instance
  if (!mayRevoke(instance, user)) refuse(isRunning(InstanceAuditStatus) ? '只有发起人可以撤销该审批' : '该审批已结束，无法撤销', 403)
  if (ApplyUserID !== user.ID && !RevokeReason) refuse('未填写撤回原因，无法撤销该审批！')
  const left = WorkFlowInstanceTasks.filter(task => !isOpen(task))
  return save(user, instance, {
    WorkFlowInstanceTasks: [...left, end(decided(user, taskStates.revoked, { Opinion: RevokeReason }))],
    InstanceAuditStatus: states.revoked
  })
}
