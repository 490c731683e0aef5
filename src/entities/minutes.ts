import { dateTime, people, text } from './codecs'
import { defineEntity, type RecordOf } from './entity'
import { archiveState, type SummaryField } from './summary'

export const meetingKinds = ['工地例会', '内部例会'] as const

/** The minutes of a meeting, and who has read them. */
export const minutes = defineEntity('ProjectMeetingSummary', {
  Title: text,
  Theme: text,
  Address: text,
  MeetingType: text,
  MeetingDate: dateTime,
  /** Typed names come first. They have no account. */
  MeetingMembers: people,
  Recorders: people,
  Content: text,
  Readable: text
})
export type Minutes = RecordOf<typeof minutes.fields>

/** What the approvers of minutes read. */
export const minutesSummary: SummaryField<Minutes>[] = [
  ['会议主题', 'Theme'],
  ['会议地点', 'Address'],
  ['会议类型', 'MeetingType'],
  ['会议时间', 'MeetingDate'],
  ['发起人', 'CreatedUserInfo'],
  archiveState,
  ['会议成员', 'MeetingMembers'],
  ['会议内容', 'Content']
]
