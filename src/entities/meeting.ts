import { type Codec, dateTime, files, people, rows, text } from './codecs'
import { defineEntity, type RecordOf } from './entity'
import type { Person } from './user'

/** An announced meeting. Participants sign in while it takes place. */
export const onlineMeeting = defineEntity('ProjectOnlineMeeting', {
  ProjectID: text,
  Name: text,
  Title: text,
  Location: text,
  MeetingType: text,
  BeginTime: dateTime,
  EndTime: dateTime,
  Members: text,
  Description: text,
  Process: rows({ Time: text, Status: text }),
  SummaryAnnexFile: files
})
export type OnlineMeeting = RecordOf<typeof onlineMeeting.fields>

const picks = (list: readonly Person[]) =>
  list.map(({ UserID, UserName }) => ({ UserID, UserName, valueCode: UserID, valueName: UserName }))
/** The people who carry out a briefing. Stored as JSON text in the format of the pickers, and as a list in another field. */
const executors: Codec<Person[]> = {
  ...people,
  name: 'executors',
  write: list => JSON.stringify(picks(list)),
  beside: list => ({ ExecutorIDs: picks(list) })
}

/** A briefing of a team before work begins. Its type is the name of the menu entry. */
export const clarification = defineEntity('ProjectCurrencyMeeting', {
  ProjectID: text,
  MeetingType: text,
  Title: text,
  Subtitle: text,
  MeetingTime: dateTime,
  Members: text,
  Executor: executors,
  Remark: text
})
export type Clarification = RecordOf<typeof clarification.fields>
