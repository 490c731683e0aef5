/** A project of a business line, as the office's lists show it, and the states of its stages. */
import dayjs, { type Dayjs } from 'dayjs'
import { OAProjectStatus } from '@/common/status'
import { states } from '@/entities/states'
import { currentTime } from '@/utils/clock'
import type { Stage } from './lines'

export interface LineProject {
  ID: string
  /** The project's ID, if the row itself is another type of record. */
  ProjectInfo_ID?: string
  Name: string
  ProjectCode?: string
  /** Index in `OAProjectStatus`. */
  CostStatus?: number
  ConsultationType?: string
  /** A text if the project is late. */
  IsDelay?: string
  UserName?: string
  CreatedTime?: string
  /** The current stage, or a list of stages for tenders. */
  WorkNav?: unknown
  [field: string]: unknown
}

export const projectState = states(OAProjectStatus, ['s5', 's3', 's2', 's4'])

/** The states of a project's stages. The second one has another name than in `AuditStatus`. */
export const stageState = states(['未提交', '工作中', '审核中', '已审核', '不通过', '撤销'])

/** Returns when a stage ended, or the current time while it is open. */
export const endOf = ({ EndDate }: Stage): Dayjs => (EndDate ? dayjs(EndDate) : currentTime())

/** Whether a stage ended a whole day or more after it was planned to, or is still open by then. */
export const isLate = (stage: Stage): boolean => Boolean(stage.PlanCompleteDate) && endOf(stage).diff(stage.PlanCompleteDate, 'day') > 0
