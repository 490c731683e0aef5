/**
 * Finds the task that a decision is for. A request without a `TaskID` refers to the task that its sender was shown last, so that a retry
 * after a lost response, or a request from an outdated page, never decides a later task.
 */
import { taskStates } from '@/entities/workflow'
import type { Fields } from '../area'
import { throwHttpError } from '../httpError'
import type { User } from '../people'
import { ownPart } from '../revision'
import { mustBeAsSeen } from '../seenState'
import { mayDecide } from './approvers'
import { type Instance, instances, isOpen, isRunning, type Task } from './model'
import { filledInState, seenStateOf } from './summary'

/** The user's tasks. The first one is the start of the approval, which is no decision. */
const tasksOf = (instance: Instance, user: User): Task[] =>
  instance.WorkFlowInstanceTasks.slice(1).filter(task => mayDecide(task, instance, user))

/** Returns the open task that the user has to decide. */
export const findOpenTask = (instance: Instance, user: User): Task | undefined => tasksOf(instance, user).find(isOpen)

/** Stores which task the user was shown. */
export function storeShownTask(instance: Instance, user: User, task = findOpenTask(instance, user)): void {
  if (task && instance.Shown?.[user.ID] !== task.TaskID)
    instances.update(instance.ID, { Shown: { ...instance.Shown, [user.ID]: task.TaskID } })
}

/**
 * Returns the task to decide, or `undefined` if the user has already decided it the same way. Throws if the user has no task, somebody else
 * has decided it, the page has shown another summary, or what the user has filled in was changed by another approver of the step.
 */
export function claim(instance: Instance, user: User, outcome: number, { TaskID, SeenState }: Fields): Task | undefined {
  const ownTasks = tasksOf(instance, user)
  const meant = TaskID || instance.Shown?.[user.ID]
  const task = meant ? ownTasks.find(other => other.TaskID === meant) : (ownTasks.find(isOpen) ?? ownTasks.at(-1))
  if (task && isOpen(task)) {
    const filledIn = outcome === taskStates.passed ? filledInState(instance, task) : undefined
    // What others have added below the part doesn't count.
    const seen = typeof SeenState === 'string' ? ownPart(SeenState) : SeenState
    mustBeAsSeen(seen, filledIn ?? seenStateOf(instance))
    storeShownTask(instance, user, task)
    return task
  }
  if (task?.EndUserID === user.ID && task.TaskStatus === outcome) return undefined
  if (task?.EndUserID && task.EndUserID !== user.ID) throwHttpError(`该节点已由${task.EndUserName}处理`)
  if (!isRunning(instance.InstanceAuditStatus)) throwHttpError('该审批已结束')
  return findOpenTask(instance, user) ? throwHttpError('该审批已有变化，请核对后再操作') : throwHttpError('当前节点不由您审批', 403)
}

/** Marks the user's open task as in progress. */
export function markInProgress(instance: Instance, user: User): Instance {
  const task = findOpenTask(instance, user)
  if (!task) return instance
  const tasks = instance.WorkFlowInstanceTasks.map(other => (other === task ? { ...task, TaskStatus: taskStates.working } : other))
  return instances.update(instance.ID, { WorkFlowInstanceTasks: tasks })
}
