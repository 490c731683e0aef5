/**
 * Which task a decision is meant for. A request that names none means the task that its sender was shown last, so that
 * one that comes again after a lost answer, or from a page that has grown old, decides nothing further on.
 */
import { taskStates } from '@/entities/workflow'
import { throwHttpError } from '../httpError'
import type { User } from '../people'
import { mayDecide } from './approvers'
import { type Instance, instances, isOpen, isRunning, type Task } from './model'

/** The start itself was no decision. */
const tasksOf = (instance: Instance, user: User): Task[] =>
  instance.WorkFlowInstanceTasks.slice(1).filter(task => mayDecide(task, instance, user))

/** The open task that the user has to decide. */
export const openTask = (instance: Instance, user: User): Task | undefined => tasksOf(instance, user).find(isOpen)

/** Remembers what the user has before him. */
export function show(instance: Instance, user: User, task = openTask(instance, user)): void {
  if (task && instance.Shown?.[user.ID] !== task.TaskID)
    instances.update(instance.ID, { Shown: { ...instance.Shown, [user.ID]: task.TaskID } })
}

/** Nothing where the caller has already decided so; refuses where he has nothing to decide. */
export function claim(instance: Instance, user: User, outcome: number, TaskID?: unknown): Task | undefined {
  const ownTasks = tasksOf(instance, user)
  const meant = TaskID || instance.Shown?.[user.ID]
  const task = meant ? ownTasks.find(other => other.TaskID === meant) : (ownTasks.find(isOpen) ?? ownTasks.at(-1))
  if (task && isOpen(task)) {
    show(instance, user, task)
    return task
  }
  if (task?.EndUserID === user.ID && task.TaskStatus === outcome) return undefined
  if (task?.EndUserID && task.EndUserID !== user.ID) throwHttpError(`该节点已由${task.EndUserName}处理`)
  if (!isRunning(instance.InstanceAuditStatus)) throwHttpError('该审批已结束')
  return openTask(instance, user) ? throwHttpError('该审批已有变化，请核对后再操作') : throwHttpError('当前节点不由您审批', 403)
}

/** Marks what waits for the user as being worked on. */
export function read(instance: Instance, user: User): Instance {
  const task = openTask(instance, user)
  if (!task) return instance
  const tasks = instance.WorkFlowInstanceTasks.map(other => (other === task ? { ...task, TaskStatus: taskStates.working } : other))
  return instances.update(instance.ID, { WorkFlowInstanceTasks: tasks })
}
