import { files, minute, people, rows, text } from './codecs'
import { entity, type RecordOf } from './entity'

/** A meeting that is announced. People sign in while it lasts. */
export const onlineMeeting = entity('ProjectOnlineMeeting', {
  ProjectID: text,
  Name: text,
  Title: text,
  Location: text,
  MeetingType: text,
  BeginTime: minute,
  EndTime: minute,
  Members: text,
  Description: text,
  Process: rows({ Time: text, Status: text }),
  SummaryAnnexFile: files
})
export type OnlineMeeting = RecordOf<typeof onlineMeeting.fields>

/** What was explained to a team before it began, of the kind that its menu entry names. */
export const clarification = entity('ProjectCurrencyMeeting', {
  ProjectID: text,
  MeetingType: text,
  Title: text,
  Subtitle: text,
  MeetingTime: minute,
  Members: text,
  Executor: people,
  Remark: text
})
export type Clarification = RecordOf<typeof clarification.fields>
