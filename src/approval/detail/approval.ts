/** Reads an approval instance for its page: parses the JSON texts, and adds the user's part in it. */
import { person } from '@/entities/codecs'
import { changeJson, parseList } from '@/entities/json'
import type { Person } from '@/entities/user'
import {
  type ApprovalInstance,
  type CurrentTask,
  stepTypes,
  type WorkflowStep,
  type WorkflowTask,
  workflowTypes
} from '@/entities/workflow'
import { useUser } from '@/store/user'
import type { WorkFlowFormOptions } from '../workFlowForm'

export interface Approval extends ApprovalInstance {
  /** The task that the user must decide. */
  task?: CurrentTask
  /** Whether the user's task needs a stamp. Stamps belong to projects, so an approval of the office needs none. */
  needsStamp: boolean
  /** The proposed CC recipients. */
  copyTo: Person[]
  /** The steps after the user's task. */
  next: WorkflowStep[]
  history: WorkflowTask[]
  /** Whether the user is the applicant. */
  isOwn: boolean
  /** Whether the approval was returned to the user as its applicant, for a correction. */
  isBack: boolean
  /** The name of the user's task, if they have already decided an earlier step: the page would look as if that had failed. */
  furtherStep?: string
  /** The custom form, if the approval is about one. */
  form?: WorkFlowFormOptions
}

export function readApproval(instance: ApprovalInstance): Approval {
  const task = changeJson<CurrentTask>(instance.CurrentTask)
  const history = parseList<WorkflowTask>(instance.WorkFlowInstanceTasks)
  const { UserID } = useUser()
  const isOwn = person.read(instance.CreatedUserInfo).UserID === UserID
  const open = history.find(({ TaskID }) => TaskID === task?.TaskID)
  const hasDecided = history.some(({ StepType, EndUserID }) => StepType === stepTypes.approval && EndUserID === UserID)
  const form = instance.WorkFlowType === workflowTypes.form ? formOf(instance, task) : undefined
  return {
    ...instance,
    task,
    needsStamp: Boolean(task?.IsWhetherToStamp && instance.ProjectInfo_ID),
    copyTo: parseList(task?.CCUsers),
    next: parseList(instance.nextStep),
    history,
    isOwn,
    isBack: isOwn && open?.StepType === stepTypes.start,
    furtherStep: instance.CanAudit && hasDecided ? open?.TaskName : undefined,
    form
  }
}

/** The props of `<WorkFlowInstanceTasks>`. */
export const historyOf = ({ history: Tasks, nextStep, ProjectType, InstanceAuditStatus }: Approval) => ({
  Tasks,
  nextStep,
  ProjectType,
  InstanceAuditStatus
})

type Row = { label: string; code: unknown }

/** The rows above the record's own fields. */
export const headOf = ({ WorkFlowTemplate }: Approval): Row[] => [{ label: '模板名称', code: WorkFlowTemplate?.TemplateName }]

/** The rows below the record's own fields: requests of the staff name their applicant. */
export function applicantOf({ WorkFlowType, ApplyUserInfo }: Approval): Row[] {
  const applicant = WorkFlowType === workflowTypes.request ? changeJson<Record<string, string>>(ApplyUserInfo) : undefined
  return applicant ? ['发起人', '发起人部门', '发起人角色'].map(label => ({ label, code: applicant[label] })) : []
}

function formOf({ WorkFlowTemplate, Organization_ID, PrimaryKeyValue }: ApprovalInstance, task?: CurrentTask): WorkFlowFormOptions {
  return {
    ID: WorkFlowTemplate?.SysCustomizeTable_ID ?? '',
    ProjectID: Organization_ID,
    SystemWorkFlowTemplate_ID: WorkFlowTemplate?.TemplateID ?? '',
    title: WorkFlowTemplate?.TemplateName,
    pageType: 'view',
    PrimaryKeyValue,
    SysCustomizeTable_ID: task?.SysCustomizeTable_ID
  }
}
