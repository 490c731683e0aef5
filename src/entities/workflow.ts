/** The server's data for approvals: templates, approval instances, and custom forms. */
import { showResult } from './codecs'
import type { Person } from './user'

/** An approval template: the configured workflow. */
export interface WorkflowTemplate {
  TemplateID: string
  TemplateName: string
  /** The template's group on the page where employees start an approval. */
  TemplateType?: string
  WorkFlowType?: number
  Organization_ID?: string
  /** The custom form that the applicant fills in. */
  SysCustomizeTable_ID?: string | null
  /** The record types that can use the template, by their `TableName`. By default, all of its menu entry. */
  TableNames?: string[]
  /** The name of the request form that the applicant fills in: "请假", "外出", "出差", "加班" or "补卡". */
  FormUrl?: string
}

/** The subject of an approval: a record, a custom form, or a personal request, such as leave. */
export const workflowTypes = { record: 0, form: 1, request: 2 } as const

export const stepTypes = { start: 0, approval: 1, end: 3, copy: 4 } as const

export interface WorkflowStep {
  StepID: string
  StepName: string
  /** One of `stepTypes`. */
  StepType?: number
  /** Whether the user who completes the previous step may choose this step's approvers, and the candidates: a list or its JSON string. */
  IsReplaceUser?: boolean
  Alternativeuser?: Person[] | string
  /** The approvers of the template. */
  Memberes?: Person[]
}

/** States of an approval task. `sentBack` is a task that was passed, and to whose step the approval has been returned. */
export const taskStates = { waiting: 1, working: 2, passed: 3, returned: 5, sentBack: 6, revoked: 7 } as const
/** Whether a task still has to be decided. */
export const isOpen = ({ TaskStatus }: Pick<WorkflowTask, 'TaskStatus'>): boolean =>
  TaskStatus === taskStates.waiting || TaskStatus === taskStates.working

/** Placeholder IDs for the applicant's superior and the head of the applicant's department. The server replaces them with people. */
export const leaderIDs = { superior: '11111111-1111-1111-1111-111111111111', head: '22222222-2222-2222-2222-222222222222' } as const
export const isLeader = (id: string): boolean => id === leaderIDs.superior || id === leaderIDs.head

/** A step that an approval has reached. The tasks are also the history of the approval. */
export interface WorkflowTask {
  TaskID: string
  StepID: string
  TaskName: string
  StepType: number
  /** One of `taskStates`. */
  TaskStatus: number
  /** The people who may decide; without any, everyone in the project. */
  Members: Person[]
  /** The comment of the person who decided. */
  Remark: string
  EndUserID: string
  EndUserName: string
  EndTime: string | null
  /** JSON texts of lists of files. */
  AnnexFile: string
  SignPictures: string
  UseStamp: string
}

/** The page on which an approver must enter an amount before the decision. */
export interface TaskForm {
  Name: string
  OperateUrl: string
}

/** The task that the user may decide. */
export interface CurrentTask {
  StepID: string
  TaskID: string
  /** The part of the custom form that the user must fill in. */
  SysCustomizeTable_ID?: string | null
  /** JSON text of the proposed CC recipients. */
  CCUsers?: string
  IsWhetherToStamp?: boolean
}

/** The fields of an approval instance, both in lists and on its own page. */
interface Approval {
  InstanceID: string
  InstanceName: string
  /** A state of `auditStates`. */
  InstanceAuditStatus: number
  CreatedUserInfo: string
  CreatedTime: string
  ProjectType: number
  PrimaryKeyValue: string
  /** JSON text of its project, if it has one. */
  ProjectInfoData?: string
}

export interface ApprovalRow extends Approval {
  /** As in `ApprovalInstance`. Some servers leave these two out of lists. */
  WorkFlowTemplate?: Pick<WorkflowTemplate, 'TemplateName'> | null
  JsonData?: string
  /** The open steps, or the last one. */
  CurrentTasks: { TaskName: string; EndUserName: string; WorkFlowInstanceTaskMembers: Person[] }[]
}

/** An approval instance with the permissions of the user. */
export interface ApprovalInstance extends Approval {
  /** The name of the record's table in the workflow. */
  TableName: string
  /** One of `workflowTypes`. */
  WorkFlowType: number
  WorkFlowTemplate: WorkflowTemplate | null
  /** JSON text of the record's summary: the displayed values by their labels. */
  JsonData: string
  /** JSON text of a list of `WorkflowTask`, the start first. */
  WorkFlowInstanceTasks: string
  /** JSON text of a `CurrentTask`. Missing if the user has nothing to decide. */
  CurrentTask?: string
  /** JSON text of the steps after the user's task, or "null". */
  nextStep: string
  TaskForm: TaskForm | null
  /** 1 if the approver chooses one of the next steps. */
  BranchType: number
  /** Identifies the summary. Decisions send it back, so that none is about another summary than the page has shown. */
  SeenState?: string
  CanAudit: boolean
  CanCancel: boolean
  ApplyUserID: string
  /** JSON text about the applicant, with the fields 发起人, 发起人部门 and 发起人角色. */
  ApplyUserInfo?: string
  Organization_ID: string
  ProjectInfo_ID?: string
  NavToken: string
}

/** The lists of approvals, by the user's part in them. */
export const inboxTypes = { waiting: 0, started: 1, handled: 2, history: 3, copied: 4 } as const

/** A field of a custom form, or a heading above several fields. */
export interface CustomHeader {
  ID: string
  Name: string
  /** The field type: "input_text", "select2", "orz_user" and others. */
  EnterType: string
  FieldName: string
  Placeholder: string
  IsRequired?: boolean
  GroupName: string
  ShowCondition: string
  Formula: string
  FormSort: number
  /** JSON text of the options. */
  Options: string
  DefalutValue: string
  /** The headers below a heading. Empty or missing for a field. */
  Children?: CustomHeader[] | null
}

/** A custom form of the organisation, with the parts that later steps fill in. */
export interface CustomTable {
  ID: string
  Name: string
  Children: { ID: string; Name: string }[]
  SysCustomizeHeaders: CustomHeader[]
}

/** The value of a field in a completed form. */
export interface CustomColumn {
  HeaderName: string
  HeaderID: string
  Value: string | null
  EnterType: string
  FieldName: string
  ShowValue: string
  /** The position in the form, if the server sends it. */
  FormSort?: number
}

/** Returns the summary of a completed form for its approvers: JSON text of the displayed values by their labels. */
export const formSummary = (columns: readonly CustomColumn[]): string =>
  JSON.stringify(
    Object.fromEntries(
      columns.map(({ HeaderName, EnterType, ShowValue }) => [HeaderName, EnterType === 'input_formula' ? showResult(ShowValue) : ShowValue])
    )
  )

export interface CustomRow {
  ID: string
  SysCustomizeTable_ID: string
  /** For a part: the ID of the main form's row. */
  Parent_ID?: string | null
  SysCustomTableColumns: CustomColumn[]
  CreatedBy?: string
  CreatedUserInfo: string
  CreatedTime: string
  Revision?: string
}
