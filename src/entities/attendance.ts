/** An employee's working day, with the times of arrival and departure. */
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
