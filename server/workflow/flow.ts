/** Moves an approval forward: each decision closes a task and opens the next ones, until the approval is finished. */
import { stepTypes, taskStates } from '@/entities/workflow'
import type { Fields } from '../area'
import { now } from '../clock'
import { throwHttpError } from '../httpError'
import { finalise } from '../idempotency'
import type { User } from '../people'
import { approversOf, asksLeader, checkColleagues, choices, resolvePeople, withPeople } from './approvers'
import { claim, findOpenTask } from './claim'
import { checkDemands } from './demands'
import { sendMessages } from './messages'
import { type Instance, instances, isOpen, isRunning, type Step, states, type Task } from './model'
import { copyState } from './records'
import { stamp } from './stamps'
import { type StepGraph, stepGraphOf } from './stepGraph'
import { summaryOf } from './summary'
import { copyTask, decided, end, taskOf } from './tasks'

/** Returns the user's open task, its step, and the next steps. */
export function current(instance: Instance, user: User): { task?: Task; step?: Step; next: Step[] } {
  const task = findOpenTask(instance, user)
  const graph = task && stepGraphOf(instance)
  const step = graph?.find(task?.StepID ?? '')
  return { task, step, next: graph && step ? graph.after(step) : [] }
}

/** Stores a change of an approval, updates the state of its record, and sends messages. */
export function save(by: User, before: Instance, changes: Partial<Instance>): Instance {
  const isOver = !isRunning(changes.InstanceAuditStatus)
  const instance = instances.update(before.ID, { ...changes, ...(isOver && { JsonData: summaryOf(before) }) })
  if (instance.InstanceAuditStatus !== before.InstanceAuditStatus) copyState(instance)
  sendMessages(by, instance, before)
  return instance
}

/**
 * Opens the steps reached from the `passed` one. A CC step is finished at once and reaches the next ones. So is the second of two leader
 * steps if both have the same leader. A step waits as long as another one leads to it, so that it opens once, after all its predecessors.
 */
function open(by: User, passed: Step, graph: StepGraph, reached: Step[], instance: Instance): { tasks: Task[]; Waiting: string[] } {
  const stepsOf = (ids: string[]): Step[] => ids.flatMap(id => graph.find(id) ?? [])
  const running = stepsOf(instance.WorkFlowInstanceTasks.filter(isOpen).map(({ StepID }) => StepID))
  const due = new Set([...stepsOf(instance.Waiting ?? []), ...reached])
  const tasks: Task[] = []
  const isNext = (step: Step): boolean => ![...running, ...due].some(other => graph.leads(other, step))
  const isRepeated = (step: Step): boolean =>
    asksLeader(passed) && asksLeader(step) && approversOf(step, instance).every(({ UserID }) => UserID === by.ID)
  for (let step = [...due].find(isNext); step; step = [...due].find(isNext)) {
    due.delete(step)
    if (step.StepType === stepTypes.copy) {
      tasks.push(copyTask(withPeople(step, instance).Memberes, step.StepID, step.StepName))
      for (const next of graph.after(step)) due.add(next)
    } else if (isRepeated(step)) {
      tasks.push({ ...taskOf(step, approversOf(step, instance)), ...decided(by, taskStates.passed) })
      for (const next of graph.after(step)) due.add(next)
    } else {
      tasks.push(taskOf(step, approversOf(step, instance)))
      running.push(step)
    }
  }
  return { tasks, Waiting: [...due].map(({ StepID }) => StepID) }
}

/** Opens the steps after a passed one, or finishes the approval. */
export function goOn(by: User, before: Instance, passed: Step, tasks: Task[], { Executor, NextStep_ID }: Fields = {}): Instance {
  const graph = stepGraphOf(before)
  const followers = graph.after(passed)
  const next = passed.BranchType === 1 ? followers.filter(({ StepID }) => StepID === NextStep_ID) : followers
  if (followers.length && !next.length) throwHttpError('请选择下一步')

  const Chosen = { ...before.Chosen, ...choices(Executor, next, before) }
  const opened = open(by, passed, graph, next, { ...before, WorkFlowInstanceTasks: tasks, Chosen })
  const reached = [...tasks, ...opened.tasks]
  const isOver = !reached.some(isOpen)
  return save(by, before, {
    Chosen,
    Waiting: opened.Waiting,
    WorkFlowInstanceTasks: isOver ? [...reached, end({ TaskStatus: taskStates.passed, EndTime: now() })] : reached,
    InstanceAuditStatus: isOver ? states.agreed : states.running
  })
}

export function agree(instance: Instance, user: User, sent: Fields): Instance {
  const task = claim(instance, user, taskStates.passed, sent)
  if (!task) return instance
  const step = stepGraphOf(instance).find(task.StepID) ?? throwHttpError('该审批流程已变更')
  checkDemands(step, instance, sent)
  finalise(instance.PrimaryKeyValue)
  const UseStamp = sent.UseStampID ? stamp(user, instance, String(sent.UseStampID)) : '[]'
  const copies = checkColleagues(sent.CcPerson, instance)
  const done = [{ ...task, ...decided(user, taskStates.passed, sent), UseStamp }]
  if (copies.length) done.push(copyTask(resolvePeople(copies, instance), step.StepID))
  const tasks = instance.WorkFlowInstanceTasks.flatMap(other => (other === task ? done : other))
  return goOn(user, instance, step, tasks, sent)
}
