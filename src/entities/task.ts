import { dateTime, flag, labels, number, people, percent, rows, text } from './codecs'
import { defineEntity, type RecordOf } from './entity'
import { states } from './states'

/** Where a task stands, and what that is called. */
export const taskStates = { draft: 0, released: 1, finished: 2 }
/** Names of the states of a work task, by their codes. */
export const BasicTaskStatus = ['未发布', '已提交', '已完成']

/** To whom a task was handed on, to do it or to read about it. */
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
  /** It stands in the project's plan. */
  IsSynchronous: flag,
  /** Whether the user may let others do it, and read about it. */
  IsTurnDo: flag,
  IsTurnRead: flag,
  ProjectOtherExecutors: rows({ ID: text, Type: number, ToUserID: text, ToUserName: text, FromUserName: text }, 'list'),
  IsReminded: flag
})
export type Task = RecordOf<typeof task.fields>
