/** A reminder in a user's calendar. */
export interface Reminder {
  ID: string
  Organization_ID: string
  UserID: string
  /** The day in the calendar. */
  Date: string
  Content: string
  ReminderStartTime?: string | null
  ReminderEndTime?: string | null
  /** In days. */
  ReminderCycle?: number | null
  IsFinish?: boolean
  Revision?: string
}
