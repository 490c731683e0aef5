import { dateTime, people, text } from './codecs'
import { defineEntity, type RecordOf } from './entity'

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
