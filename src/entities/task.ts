import { dateTime, flag, labels, number, people, percent, rows, text } from './codecs'
import { defineEntity, type RecordOf } from './entity'
import { states } from './states'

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
