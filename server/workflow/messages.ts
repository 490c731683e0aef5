/** Messages to the people whom a change of an approval concerns. */
import { stepTypes, taskStates } from '@/entities/workflow'
import { officeMenu, projectMenu } from '../areas/core/menus'
import { notify, settle } from '../areas/core/notices'
import { projectMembers, type User, users } from '../people'
import { type Instance, isOpen, states, type Task } from './model'

/** The menu entry under which the record stands. The app opens no message without one. */
function moduleOf({ ProjectInfo_ID = '', Organization_ID, NavToken, InstanceName }: Instance): object {
  const inProject = projectMenu.all(ProjectInfo_ID).find(({ Token }) => Token === NavToken)
  const inOffice = officeMenu.all(Organization_ID).find(entry => entry.NavToken === NavToken)
  return inProject ?? inOffice ?? { Name: InstanceName, Url: '', Token: NavToken }
}

const membersOf = (tasks: Task[]): string[] => tasks.flatMap(({ Members }) => Members.map(({ UserID }) => UserID))

/** Without any named, everyone in the project may decide. */
const decidersOf = (tasks: Task[], { ProjectInfo_ID = '' }: Instance): string[] =>
  tasks.some(({ Members }) => !Members.length) ? projectMembers.all(ProjectInfo_ID).map(({ UserID }) => UserID) : membersOf(tasks)

/** A record that goes back to its applicant has the state of a rejected one: only its start tells them apart. */
function isReturned({ WorkFlowInstanceTasks: tasks }: Instance, before: Instance): boolean {
  const wasSentBack = new Set(before.WorkFlowInstanceTasks.flatMap(task => (task.TaskStatus === taskStates.sentBack ? task.TaskID : [])))
  return tasks.some(({ TaskID, TaskStatus }) => TaskStatus === taskStates.sentBack && !wasSentBack.has(TaskID))
}

/** The messages about a change of an approval, with their receivers. */
function* messagesOf(by: string, instance: Instance, before: Instance): Generator<[to: string[], text: string]> {
  const { InstanceName, InstanceAuditStatus, ApplyUserID } = instance
  const known = new Set(before.WorkFlowInstanceTasks.map(({ TaskID }) => TaskID))
  const added = instance.WorkFlowInstanceTasks.filter(({ TaskID }) => !known.has(TaskID))
  const of = (kind: number) => added.filter(({ StepType }) => StepType === kind)

  yield [decidersOf(of(stepTypes.approval), instance), `${users.find(ApplyUserID)?.UserName}提交了「${InstanceName}」，请审批`]
  yield [membersOf(of(stepTypes.copy)), `${by}抄送了「${InstanceName}」`]
  const returned = `${by}退回了「${InstanceName}」，请修改后重新提交`
  yield [membersOf(of(stepTypes.start)), returned]
  if (InstanceAuditStatus === before.InstanceAuditStatus) return
  if (InstanceAuditStatus === states.agreed) yield [[ApplyUserID], `「${InstanceName}」已审批通过`]
  if (InstanceAuditStatus === states.rejected)
    yield [[ApplyUserID], isReturned(instance, before) ? returned : `${by}驳回了「${InstanceName}」`]
  if (InstanceAuditStatus === states.revoked)
    yield [decidersOf(before.WorkFlowInstanceTasks.filter(isOpen), instance), `${by}撤销了「${InstanceName}」`]
}

/** Those for whom it waited, and no longer does: one of them has decided, or it was revoked. */
function relieved(instance: Instance, before: Instance): string[] {
  const open = before.WorkFlowInstanceTasks.filter(isOpen)
  const isLeft = ({ TaskID }: Task) => instance.WorkFlowInstanceTasks.some(task => task.TaskID === TaskID && isOpen(task))
  const deciders = decidersOf(open.filter(isLeft), before)
  return decidersOf(
    open.filter(task => !isLeft(task)),
    before
  ).filter(id => !deciders.includes(id))
}

export function sendMessages(by: User, instance: Instance, before: Instance): void {
  const { ID: InstanceID, PrimaryKeyValue: ID, HideData, Level, ProjectInfo_ID, Organization_ID } = instance
  const place = Level === 0 && ProjectInfo_ID ? ProjectInfo_ID : Organization_ID
  settle(InstanceID, relieved(instance, before))
  for (const [to, Title] of messagesOf(by.UserName, instance, before)) {
    const others = to.filter(id => id !== by.ID)
    if (others.length)
      notify(by, place, others, {
        Title,
        // The record's own messages are listed as its reminders.
        RecordID: InstanceID,
        MessageType: 1,
        Module: JSON.stringify(moduleOf(instance)),
        ModuleInfo: JSON.stringify({ ID, InstanceID, HideData })
      })
  }
}
