/** Approvals as the server answers them: the ways that they can take, each record's own, and the forms that an organisation designs. */
import type { Person } from './user'

/** A way that an approval can take. */
export interface WorkflowTemplate {
  TemplateID: string
  TemplateName: string
  /** Its group among those that the staff may start. */
  TemplateType?: string
  WorkFlowType?: number
  Organization_ID?: string
  /** The designed form that it begins with. */
  SysCustomizeTable_ID?: string | null
  /** The kinds of records that may take it, as `TableName` names them: all under its menu entry by default. */
  TableNames?: string[]
  /** Names the fixed form that it begins with: "请假", "外出", "出差", "加班" or "补卡". */
  FormUrl?: string
}

/** The subject of an approval: a record by its summary, a designed form, or a request for leave and the like. */
export const workflowTypes = { record: 0, form: 1, request: 2 } as const

export const stepTypes = { start: 0, approval: 1, end: 3, copy: 4 } as const

export interface WorkflowStep {
  StepID: string
  StepName: string
  /** One of `stepTypes`. */
  StepType?: number
  /** Whether whoever leads there may choose its approvers, and among whom: a list or its JSON text. */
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

/** A step that an approval has reached, as its history tells it. */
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

/** The page on which an approver enters an amount before deciding. */
export interface TaskForm {
  Name: string
  OperateUrl: string
}

/** The step that the caller may decide. */
export interface CurrentTask {
  StepID: string
  TaskID: string
  /** The part of a designed form that is now to be filled in. */
  SysCustomizeTable_ID?: string | null
  /** JSON text of the people who are proposed to be told. */
  CCUsers?: string
  IsWhetherToStamp?: boolean
}

/** The fields of an approval, in lists and alone. */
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

/** An approval as the caller sees it. */
export interface ApprovalInstance extends Approval {
  /** The record's table. */
  TableName: string
  /** One of `workflowTypes`. */
  WorkFlowType: number
  WorkFlowTemplate: WorkflowTemplate | null
  /** JSON text of what is shown of the record, by its captions. */
  JsonData: string
  /** JSON text of a list of `WorkflowTask`, the start first. */
  WorkFlowInstanceTasks: string
  /** JSON text of a `CurrentTask`, unless there is nothing to decide for the caller. */
  CurrentTask?: string
  /** JSON text of the steps that follow the caller's, or "null". */
  nextStep: string
  TaskForm: TaskForm | null
  /** 1: the approver chooses which of the next steps follows. */
  BranchType: number
  CanAudit: boolean
  CanCancel: boolean
  ApplyUserID: string
  /** JSON text of who applied: 发起人, 发起人部门 and 发起人角色. */
  ApplyUserInfo?: string
  Organization_ID: string
  ProjectInfo_ID?: string
  NavToken: string
}

/** Which approvals a list shows. */
export const inboxTypes = { waiting: 0, started: 1, handled: 2, history: 3, copied: 4 } as const

/** A field of a designed form. */
export interface CustomHeader {
  ID: string
  Name: string
  /** How it is entered: "input_text", "select2", "orz_user" and others. */
  EnterType: string
  FieldName: string
  Placeholder: string
  IsRequired: boolean
  GroupName: string
  ShowCondition: string
  Formula: string
  FormSort: number
  /** JSON text of what there is to choose from. */
  Options: string
  DefalutValue: string
  /** Only headers that have none below them are fields. */
  Children: CustomHeader[]
}

/** A form that the organisation has designed, with the parts that later steps fill in. */
export interface CustomTable {
  ID: string
  Name: string
  Children: { ID: string; Name: string }[]
  SysCustomizeHeaders: CustomHeader[]
}

/** A field's value in a filled form. */
export interface CustomColumn {
  HeaderName: string
  HeaderID: string
  Value: string | null
  EnterType: string
  FieldName: string
  ShowValue: string
  /** Its place in the form, as the server tells it. */
  FormSort?: number
}

/** JSON text of what approvers read of a filled form, by its captions. */
export const formSummary = (columns: readonly CustomColumn[]): string =>
  JSON.stringify(Object.fromEntries(columns.map(({ HeaderName, ShowValue }) => [HeaderName, ShowValue])))

export interface CustomRow {
  ID: string
  SysCustomizeTable_ID: string
  /** The row of the main form that a part belongs to. */
  Parent_ID?: string | null
  SysCustomTableColumns: CustomColumn[]
  CreatedBy?: string
  CreatedUserInfo: string
  CreatedTime: string
  Revision?: string
}
