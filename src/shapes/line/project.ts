/** A project of a business line, as the office lists it. */
import { OAProjectStatus } from '@/common/status'
import { states } from '@/entities/states'

export interface LineProject {
  ID: string
  /** Where the row stands for the project in a list of another kind. */
  ProjectInfo_ID?: string
  Name: string
  ProjectCode?: string
  /** A place in `OAProjectStatus`. */
  CostStatus?: number
  ConsultationType?: string
  /** A text, while the project is late. */
  IsDelay?: string
  UserName?: string
  CreatedTime?: string
  /** The stage that is worked on; tenders list theirs. */
  WorkNav?: unknown
  [field: string]: unknown
}

export const projectState = states(OAProjectStatus, ['s5', 's3', 's2', 's4'])

/** Of the stages of a project. Their second state has a name of its own. */
export const stageState = states(['未提交', '工作中', '审核中', '已审核', '不通过', '撤销'])
