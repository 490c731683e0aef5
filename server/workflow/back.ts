/** Rejecting an approval, returning it to an earlier step, and revoking it. */
import { stepTypes, taskStates, workflowTypes } from '@/entities/workflow'
import type { Fields } from '../area'
import { throwHttpError } from '../httpError'
import { isCreator, type User } from '../people'
import { mustBeAsSeen } from '../seenState'
import { resolvePeople } from './approvers'
import { claim } from './claim'
import { save } from './flow'
import { type Instance, isOpen, isRunning, type Step, states, type Task } from './model'
import { findRecord, isPersonal, reopen } from './records'
import { stepGraphOf } from './stepGraph'
import { decided, end, taskOf } from './tasks'

/** Removes the open tasks that have lapsed from the history. */
const without = (tasks: Task[], lapses: (task: Task) => boolean): Task[] => tasks.filter(task => !isOpen(task) || !lapses(task))

const sentBack = ({ WorkFlowInstanceTasks }: Instance, task: Task, user: User, sent: Fields): Task[] =>
  WorkFlowInstanceTasks.map(other => (other === task ? { ...task, ...decided(user, taskStates.returned, sent) } : other))

export function reject(instance: Instance, user: User, sent: Fields): Instance {
  const task = claim(instance, user, taskStates.returned, sent)
  if (!task) return instance
  const WorkFlowInstanceTasks = without(sentBack(instance, task, user, sent), () => true)
  return save(user, instance, { WorkFlowInstanceTasks, InstanceAuditStatus: states.rejected })
}

const isPassed = ({ StepType, TaskStatus }: Task): boolean => StepType !== stepTypes.copy && TaskStatus === taskStates.passed

/** Returns the steps to which a task can return the approval: the applicant, and the steps before it that were passed. */
export function returnSteps(instance: Instance, TaskID: string): Step[] {
  const graph = stepGraphOf(instance)
  const task = instance.WorkFlowInstanceTasks.find(other => other.TaskID === TaskID && isOpen(other))
  const from = task && graph.find(task.StepID)
  if (!from) return []
  const passed = new Set(instance.WorkFlowInstanceTasks.filter(isPassed).map(({ StepID }) => StepID))
  return [graph.start, ...graph.steps].filter(step => passed.has(step.StepID) && graph.leads(step, from))
}

/**
 * Returns the approval to an earlier step, which decides again. If that is the applicant, a custom form is corrected within the approval,
 * and a request such as leave is supplemented there with a comment and files. Other records are edited on their own pages, and need a new
 * approval with a new summary.
 */
export function giveBack(instance: Instance, user: User, TaskID: string, sent: Fields): Instance {
  const task = claim(instance, user, taskStates.returned, { ...sent, TaskID })
  if (!task) return instance
  const target = returnSteps(instance, TaskID).find(({ StepID }) => StepID === sent.ToStepID) ?? throwHttpError('请选择退回节点')
  const graph = stepGraphOf(instance)
  const isBehind = (StepID: string) => graph.leads(target, graph.find(StepID) ?? target)
  const tasks = without(sentBack(instance, task, user, sent), ({ StepID }) => isBehind(StepID))
  const earlier = tasks.findLast(other => other.StepID === target.StepID && isPassed(other))
  const members = resolvePeople(
    (earlier?.Members ?? []).map(({ UserID }) => UserID),
    instance
  )
  const isAgain = target.StepType !== stepTypes.start || instance.WorkFlowType !== workflowTypes.record
  const marked = tasks.map(other => (other === earlier ? { ...other, TaskStatus: taskStates.sentBack } : other))
  const returned = save(user, instance, {
    WorkFlowInstanceTasks: isAgain ? [...marked, taskOf(target, members)] : marked,
    Waiting: instance.Waiting?.filter(StepID => !isBehind(StepID)),
    InstanceAuditStatus: isAgain ? states.running : states.rejected
  })
  const again = graph.steps.filter(({ StepID }) => StepID === target.StepID || isBehind(StepID))
  reopen(instance, again)
  return returned
}

/** Whether the user may revoke the approval: while it is pending, and a personal request also later, as long as nothing depends on it. */
export function mayRevoke(instance: Instance, user: User): boolean {
  const { InstanceAuditStatus, ApplyUserID, Organization_ID, TableName, PrimaryKeyValue } = instance
  const { record, rules } = findRecord(TableName, PrimaryKeyValue) ?? {}
  const isUnused = () => isPersonal(instance) && (!record || (rules?.approval?.mayRevoke?.(record) ?? true))
  const isRevocable = isRunning(InstanceAuditStatus) || (InstanceAuditStatus === states.agreed && isUnused())
  return isRevocable && (ApplyUserID === user.ID || isCreator(user, Organization_ID))
}

export function revoke(instance: Instance, user: User, { RevokeReason, SeenState }: Fields): Instance {
  const { InstanceAuditStatus, ApplyUserID, WorkFlowInstanceTasks } = instance
  if (InstanceAuditStatus === states.revoked && WorkFlowInstanceTasks.at(-1)?.EndUserID === user.ID) return instance
  if (!mayRevoke(instance, user))
    throwHttpError(isRunning(InstanceAuditStatus) ? '只有发起人可以撤销该审批' : '该审批已结束，无法撤销', 403)
  mustBeAsSeen(SeenState, String(isRunning(InstanceAuditStatus)))
  if (ApplyUserID !== user.ID && !RevokeReason) throwHttpError('未填写撤回原因，无法撤销该审批！')
  const closed = without(WorkFlowInstanceTasks, () => true)
  return save(user, instance, {
    WorkFlowInstanceTasks: [...closed, end(decided(user, taskStates.revoked, { Opinion: RevokeReason }))],
    InstanceAuditStatus: states.revoked
  })
}
