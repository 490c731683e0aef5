/** Approvals as the API returns them, depending on the user. */
import type { ApprovalInstance, ApprovalRow, CurrentTask } from '@/entities/workflow'
import { inboxTypes, stepTypes } from '@/entities/workflow'
import type { RequestContext } from '../area'
import { condition } from '../filter'
import { throwHttpError } from '../httpError'
import { isCreator, isInOrganisation, isInProject, projects, type User } from '../people'
import { select } from '../select'
import { isColleague, mayDecide, withPeople } from './approvers'
import { mayRevoke } from './back'
import { current } from './flow'
import { type Instance, instances, isOpen, type Step, type Task, type Template, templates } from './model'
import { isPersonal } from './records'
import { seenStateOf, summaryOf } from './summary'

/**
 * Being listed is not the same as being allowed to decide, which `mayDecide` judges from the whole
 * approval.
 */
const isAmong = ({ Members }: Task, { ID }: User): boolean => Members.some(({ UserID }) => UserID === ID)

type Inbox = (instance: Instance, user: User) => boolean
/**
 * The keys are the numbers that the `type` of a request carries; one without an entry here is
 * refused by `inboxOf`.
 */
const inboxes: Record<number, Inbox> = {
  [inboxTypes.waiting]: (instance, user) => instance.WorkFlowInstanceTasks.some(task => isOpen(task) && mayDecide(task, instance, user)),
  [inboxTypes.started]: ({ ApplyUserID }, { ID }) => ApplyUserID === ID,
  // The applicant's start and copies don't count as handled, only decisions in approval steps.
  [inboxTypes.handled]: ({ WorkFlowInstanceTasks }, { ID }) =>
    WorkFlowInstanceTasks.some(({ StepType, EndUserID }) => StepType === stepTypes.approval && EndUserID === ID),
  [inboxTypes.history]: ({ Organization_ID }, user) => isCreator(user, Organization_ID),
  [inboxTypes.copied]: ({ WorkFlowInstanceTasks }, user) =>
    WorkFlowInstanceTasks.some(task => task.StepType === stepTypes.copy && isAmong(task, user))
}

/**
 * Whether the user may read the approval. Personal requests are only visible to the people involved, also after they were revoked; others
 * also to everyone who may read their records.
 */
export function maySee(instance: Instance, user: User): boolean {
  const { ApplyUserID, Organization_ID, ProjectInfo_ID, WorkFlowInstanceTasks, Shown } = instance
  // This comes first, so that even applicants and approvers lose sight of an approval once they
  // are no longer colleagues.
  if (!isColleague(user, instance)) return false
  // An entry in `Shown` counts like taking part, even if no task lists the user.
  const takesPart = ApplyUserID === user.ID || Shown?.[user.ID] || WorkFlowInstanceTasks.some(task => isAmong(task, user))
  if (takesPart || isCreator(user, Organization_ID)) return true
  return !isPersonal(instance) && (ProjectInfo_ID ? isInProject(user, ProjectInfo_ID) : isInOrganisation(user, Organization_ID))
}

/** Returns the user's approvals in a project or an organisation, for one of the lists. */
function inboxOf({ user, query }: RequestContext): Instance[] {
  // Only the requested ID is put in lower case before the exact comparison, so the stored IDs must
  // be in lower case already. A blank name doesn't filter at all.
  const [place = '', name = ''] = [query('opID')?.toLowerCase(), query('name')?.trim().toLowerCase()]
  const inbox = inboxes[Number(query('type') ?? inboxTypes.waiting)] ?? throwHttpError('审批列表类型有误')
  // Level 1 compares the place with the organisation; any other level, or none, compares it with
  // the project.
  const isHere = query('level') === '1' ? 'Organization_ID' : 'ProjectInfo_ID'
  return instances
    .all('')
    .filter(
      one => one[isHere] === place && (!name || one.InstanceName.toLowerCase().includes(name)) && inbox(one, user) && isColleague(user, one)
    )
}

/**
 * Counts what matches regardless of pages, with the same rules as the list itself.
 */
export const countOf = (call: RequestContext): number => inboxOf(call).filter(condition<Instance>(call.query('where') ?? '')).length

/** The time of the user's latest decision on an approval. */
const decidedAt =
  ({ ID }: User) =>
  ({ WorkFlowInstanceTasks }: Instance): string =>
    WorkFlowInstanceTasks.findLast(({ StepType, EndUserID }) => StepType === stepTypes.approval && EndUserID === ID)?.EndTime ?? ''

/** Returns a page of the user's approvals, newest first; those that the user has handled by the time of the decision. */
export function listed(call: RequestContext): { rows: ApprovalRow[]; count: number } {
  // DecidedAt is no field of an approval: it depends on who asks, so sorting has to go through
  // this reader. Its key is in lower case.
  const readers = new Map([['decidedat', decidedAt(call.user)]])
  const isHandled = Number(call.query('type')) === inboxTypes.handled
  // `matching` gives the total and `shown` the page, so only the rows of the page have their
  // summaries built.
  const { matching, shown } = select(inboxOf(call), call, readers, isHandled ? 'DecidedAt desc, CreatedTime desc' : 'CreatedTime desc')
  return { rows: shown.map(row), count: matching.length }
}

/**
 * Lists and details share these fields, so both show the refreshed summary while an approval is
 * pending. ProjectInfoData is left out if there is no such project.
 */
const common = (instance: Instance) => {
  const { ID: InstanceID, InstanceName, InstanceAuditStatus, CreatedUserInfo, CreatedTime, ProjectType, PrimaryKeyValue } = instance
  const project = projects.find(instance.ProjectInfo_ID)
  return {
    InstanceID,
    InstanceName,
    InstanceAuditStatus,
    CreatedUserInfo,
    CreatedTime,
    ProjectType,
    PrimaryKeyValue,
    JsonData: summaryOf(instance),
    ...(project && { ProjectInfoData: JSON.stringify({ ID: project.ID, Name: project.Name, ProjectType: project.ProjectType }) })
  }
}

function row(instance: Instance): ApprovalRow {
  const tasks = instance.WorkFlowInstanceTasks
  const open = tasks.filter(isOpen)
  const template = templates.find(instance.WorkFlowTemplate_ID)
  // Parallel branches can have several open tasks, and all are listed. Without an open one, the
  // last approval task stands in, so a finished approval shows who decided last; the list is empty
  // if there was none.
  const current = open.length ? open : tasks.filter(({ StepType }) => StepType === stepTypes.approval).slice(-1)
  return {
    ...common(instance),
    WorkFlowTemplate: template ? { TemplateName: template.TemplateName } : null,
    CurrentTasks: current.map(({ TaskName, EndUserName, Members }) => ({ TaskName, EndUserName, WorkFlowInstanceTaskMembers: Members }))
  }
}

/**
 * The steps are held back, and the ID is given under both names.
 */
export const shownTemplate = ({ ID, Steps, ...template }: Template) => ({ ...template, ID, TemplateID: ID })

/**
 * Names each field that goes out, so conditions and the links between steps stay on the server. A
 * new field of a step is not sent until it is added here.
 */
export const shownStep = ({ StepID, StepName, StepType, IsReplaceUser = false, Alternativeuser = [], Memberes }: Step) => ({
  StepID,
  StepName,
  StepType,
  IsReplaceUser,
  Alternativeuser,
  Memberes
})

const currentTask = ({ TaskID, StepID }: Task, step: Step): CurrentTask => ({
  StepID,
  TaskID,
  SysCustomizeTable_ID: step.SysCustomizeTable_ID ?? null,
  CCUsers: JSON.stringify(step.CCUsers ?? []),
  IsWhetherToStamp: step.IsWhetherToStamp ?? false
})

/** Returns an approval with the user's permissions and open task. */
export function detail(instance: Instance, user: User): ApprovalInstance {
  // Takes the fields for internal use out of `rest`, which is sent as it is. A new internal field
  // of an approval must be added here, or users will receive it.
  const { ID, Chosen, Waiting, Shown, Template, WorkFlowInstanceTasks, ...rest } = instance
  const template = templates.find(instance.WorkFlowTemplate_ID)
  // `task` is the one open to this user, if any. CanAudit, CurrentTask and the next steps all
  // follow from this one call and therefore agree.
  const { task, step, next } = current(instance, user)
  return {
    ...rest,
    ...common(instance),
    WorkFlowTemplate: template ? shownTemplate(template) : null,
    WorkFlowInstanceTasks: JSON.stringify(WorkFlowInstanceTasks),
    ...(task && step && { CurrentTask: JSON.stringify(currentTask(task, step)) }),
    nextStep: JSON.stringify(next.length ? next.map(follower => shownStep(withPeople(follower, instance))) : null),
    TaskForm: step?.TaskForm ?? null,
    BranchType: step?.BranchType ?? 0,
    SeenState: seenStateOf(instance),
    CanAudit: Boolean(task),
    CanCancel: mayRevoke(instance, user)
  }
}
