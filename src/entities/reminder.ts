/** A reminder in somebody's calendar. */
export interface Reminder {
  ID: string
  Organization_ID: string
  UserID: string
  /** The day that it belongs to. */
  Date: string
  Content: string
  ReminderStartTime?: string | null
  ReminderEndTime?: string | null
  /** In days. */
  ReminderCycle?: number | null
  IsFinish?: boolean
  Revision?: string
}
