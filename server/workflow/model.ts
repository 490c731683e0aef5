/** The data of approvals: templates, and the running instances. */
import type { Person } from '@/entities/user'
import type { TaskForm, WorkflowStep, WorkflowTask } from '@/entities/workflow'
import { type Row, table } from '../rows'

export { approvalStates as states, isFree, isRunning } from '@/entities/approvalStates'
export { isOpen } from '@/entities/workflow'

export interface Step extends WorkflowStep {
  StepType: number
  Memberes: Person[]
  /** Whether the approver must choose a stamp. */
  IsWhetherToStamp?: boolean
  TaskForm?: TaskForm
  /** The custom form that the approver fills in. */
  SysCustomizeTable_ID?: string
  /** The proposed CC recipients. */
  CCUsers?: Person[]
  /** The IDs of the next steps; by default the next one in the list. */
  Next?: string[]
  /** 1: the approver chooses one of the next steps. Otherwise all of them open. */
  BranchType?: number
  /** A filter. The step is skipped if the record doesn't match it. Fields of custom forms are named by their captions. */
  Condition?: string
}

export interface Template extends Row {
  Organization_ID: string
  TemplateName: string
  TemplateType: string
  /** The menu entry whose records use this template. */
  NavToken: string | null
  Enabled: boolean
  Sort: number
  WorkFlowType: number
  /** What the template is for: record types, by their table names in approvals; a custom form; or a type of personal request. */
  TableNames?: string[]
  SysCustomizeTable_ID?: string
  FormUrl?: string
  CreatedTime: string
  Steps: Step[]
}

export type Task = WorkflowTask

export interface Instance extends Row {
  InstanceName: string
  InstanceAuditStatus: number
  WorkFlowType: number
  WorkFlowTemplate_ID: string
  /** The record: its table and ID. */
  TableName: string
  PrimaryKeyValue: string
  /** JSON text of the record's summary. */
  JsonData: string
  NavToken: string
  /** Returned unchanged in messages. */
  HideData: string
  /** 0 in a project, 1 in the organisation. */
  Level: number
  ProjectType: number
  Organization_ID: string
  ProjectInfo_ID?: string
  ApplyUserID: string
  ApplyUserInfo?: string
  CreatedUserInfo: string
  CreatedTime: string
  /** For the approval of a project itself: whether it was archived, and with which files. */
  IsArchive?: boolean
  AnnexFile?: string
  Remark?: string
  WorkFlowInstanceTasks: Task[]
  /** Approvers chosen by the applicant or earlier approvers, by step. */
  Chosen?: Record<string, string[]>
  /** The IDs of steps that were reached, and open after the other branches that lead to them. */
  Waiting?: string[]
  /** The template as it was when the approval started. Missing for approvals of the demo data. */
  Template?: Pick<Template, 'ID' | 'Steps' | 'SysCustomizeTable_ID'>
  /** The ID of the task that each user was shown last. */
  Shown?: Record<string, string>
}

/** Templates belong to an organisation. */
export const templates = table<Template>('SystemWorkFlowTemplate')
export const instances = table<Instance>('SystemWorkFlowInstance')

/** Returns the latest approval of a record. */
export const approvalOf = (record: string): Instance | undefined =>
  instances.all('').findLast(({ PrimaryKeyValue }) => PrimaryKeyValue === record)
