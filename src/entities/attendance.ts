/** A working day of a member of the staff, with the times at which he came and went. */
export interface WorkDay {
  ID: string
  UserID: string
  UserName: string
  WorkNo: string
  Department: string
  HolidayName: string
  AttendanceInfo?: {
    Date: string
    Week: string
    MorningIn?: string
    MorningOut?: string
    AfternoonIn?: string
    AfternoonOut?: string
  } | null
}
