import { dateTime, day, flag, labels, number, people, percent, rows, text } from './codecs'
import { defineEntity, type RecordOf } from './entity'
import { states } from './states'
import { archiveState, type SummaryField } from './summary'

/** The states of a work task. */
export const taskStates = { draft: 0, released: 1, finished: 2 }
/** Names of the states of a work task, by their codes. */
export const BasicTaskStatus = ['未发布', '已提交', '已完成']

/** The types of people to whom a task was passed on: they only read it, or carry it out. */
export const handovers = { reader: 1, executor: 2 }

export const task = defineEntity('ProjectOther', {
  Title: text,
  Description: text,
  /** The person responsible: only the first counts. */
  SysUserInfo: people,
  SysUser_ID: text,
  StartDateTime: dateTime,
  EndDateTime: dateTime,
  ActualStartDateTime: dateTime,
  ActualEndDateTime: dateTime,
  Completion: percent,
  UpdatedTime: dateTime,
  BasicTaskStatus: states(BasicTaskStatus, ['s0', 's2', 's3']),
  Tags: labels,
  NavToken: text,
  /** Whether the task is part of the project's plan. */
  IsSynchronous: flag,
  /** Whether the user may pass the task on to executors, and to readers. */
  IsTurnDo: flag,
  IsTurnRead: flag,
  ProjectOtherExecutors: rows({ ID: text, Type: number, ToUserID: text, ToUserName: text, FromUserName: text }, 'list'),
  IsReminded: flag
})
export type Task = RecordOf<typeof task.fields>

/** What the approvers of a task read. */
export const taskSummary: SummaryField<Task>[] = [
  ['任务状态', 'BasicTaskStatus'],
  ['实际开始时间', 'ActualStartDateTime', day],
  ['工作内容', 'Title'],
  archiveState,
  ['更新时间', 'UpdatedTime', day],
  ['计划开始时间', 'StartDateTime', day],
  ['计划结束时间', 'EndDateTime', day],
  ['负责人', ({ SysUserInfo: [responsible] }) => responsible?.UserName],
  ['描述', 'Description']
]
