/** The data of approvals: templates, and the running instances. */
import type { Person } from '@/entities/user'
import { type TaskForm, taskStates, type WorkflowStep, type WorkflowTask } from '@/entities/workflow'
import { type Row, table } from '../rows'

export { approvalStates as states, isFree, isRunning } from '@/entities/approvalStates'

export interface Step extends WorkflowStep {
  StepType: number
  Memberes: Person[]
  /** Whether a stamp is chosen here. */
  IsWhetherToStamp?: boolean
  TaskForm?: TaskForm
  /** The part of a designed form that is filled in here. */
  SysCustomizeTable_ID?: string
  /** The proposed people to copy in. */
  CCUsers?: Person[]
  /** The steps behind this one: the next in the list by default. */
  Next?: string[]
  /** 1: the approver chooses one of them. Otherwise all begin at once. */
  BranchType?: number
  /** Passed over, unless the record meets this filter; a designed form is asked by its captions. */
  Condition?: string
}

export interface Template extends Row {
  Organization_ID: string
  TemplateName: string
  TemplateType: string
  /** The menu entry whose records go this way. */
  NavToken: string | null
  Enabled: boolean
  Sort: number
  WorkFlowType: number
  /** The use of the template: for kinds of records by their names in approvals, a designed form, or a kind of request. */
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
  /** Comes back in messages. */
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
  /** Of a project's own approval: whether it was put on record, and with which papers. */
  IsArchive?: boolean
  AnnexFile?: string
  Remark?: string
  WorkFlowInstanceTasks: Task[]
  /** Approvers chosen on the way, by step. */
  Chosen?: Record<string, string[]>
  /** The task that each person has been shown last. */
  Shown?: Record<string, string>
}

/** Each lies under its organisation. */
export const templates = table<Template>('SystemWorkFlowTemplate')
export const instances = table<Instance>('SystemWorkFlowInstance')

export const isOpen = ({ TaskStatus }: Task): boolean => TaskStatus === taskStates.waiting || TaskStatus === taskStates.working

/** The newest approval of a record. */
export const approvalOf = (record: string): Instance | undefined =>
  instances.all('').findLast(({ PrimaryKeyValue }) => PrimaryKeyValue === record)
