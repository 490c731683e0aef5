/** Messages about changes of an approval. */
import { stepTypes, taskStates, workflowTypes } from '@/entities/workflow'
import { officeMenu, projectMenu } from '../areas/core/menus'
import { notify, settle } from '../areas/core/notices'
import { projectMembers, type User, users } from '../people'
import { type Instance, isOpen, states, type Task } from './model'

/** Returns the menu entry of the record. The app can't open a message without one. */
function moduleOf({ ProjectInfo_ID = '', Organization_ID, NavToken, InstanceName }: Instance): object {
  const inProject = projectMenu.all(ProjectInfo_ID).find(({ Token }) => Token === NavToken)
  const inOffice = officeMenu.all(Organization_ID).find(entry => entry.NavToken === NavToken)
  return inProject ?? inOffice ?? { Name: InstanceName, Url: '', Token: NavToken }
}

const membersOf = (tasks: Task[]): string[] => tasks.flatMap(({ Members }) => Members.map(({ UserID }) => UserID))

/** If a task names nobody, everyone in the project may decide. */
const decidersOf = (tasks: Task[], { ProjectInfo_ID = '' }: Instance): string[] =>
  tasks.some(({ Members }) => !Members.length) ? projectMembers.all(ProjectInfo_ID).map(({ UserID }) => UserID) : membersOf(tasks)

/** Whether the approval was returned to the applicant. Its state is the same as after a rejection; only the first task differs. */
function isReturned({ WorkFlowInstanceTasks: tasks }: Instance, before: Instance): boolean {
  const wasSentBack = new Set(before.WorkFlowInstanceTasks.flatMap(task => (task.TaskStatus === taskStates.sentBack ? task.TaskID : [])))
  return tasks.some(({ TaskID, TaskStatus }) => TaskStatus === taskStates.sentBack && !wasSentBack.has(TaskID))
}

/** The messages about a change of an approval, with their receivers. */
function* messagesOf(by: string, instance: Instance, before: Instance): Generator<[to: string[], text: string]> {
  const { InstanceName, InstanceAuditStatus, ApplyUserID, WorkFlowType } = instance
  const known = new Set(before.WorkFlowInstanceTasks.map(({ TaskID }) => TaskID))
  const added = instance.WorkFlowInstanceTasks.filter(({ TaskID }) => !known.has(TaskID))
  const of = (kind: number) => added.filter(({ StepType }) => StepType === kind)

  yield [decidersOf(of(stepTypes.approval), instance), `${users.find(ApplyUserID)?.UserName}提交了「${InstanceName}」，请审批`]
  yield [membersOf(of(stepTypes.copy)).filter(id => id !== ApplyUserID), `${by}抄送了「${InstanceName}」`]
  const returned = `${by}退回了「${InstanceName}」，请${WorkFlowType === workflowTypes.request ? '补充' : '修改'}后重新提交`
  yield [membersOf(of(stepTypes.start)), returned]
  if (InstanceAuditStatus === before.InstanceAuditStatus) return
  if (InstanceAuditStatus === states.agreed) yield [[ApplyUserID], `「${InstanceName}」已审批通过`]
  if (InstanceAuditStatus === states.rejected)
    yield [[ApplyUserID], isReturned(instance, before) ? returned : `${by}驳回了「${InstanceName}」`]
  if (InstanceAuditStatus === states.revoked)
    yield [decidersOf(before.WorkFlowInstanceTasks.filter(isOpen), instance), `${by}撤销了「${InstanceName}」`]
}

/** Returns the people who no longer have to decide, because somebody else has, or because the approval was revoked. */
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
