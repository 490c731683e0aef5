/** Requests of the staff, such as leave. */
import { dateTime, lines, number, text } from './codecs'
import { defineEntity, type RecordOf } from './entity'
import { readSummary, type SummaryField } from './summary'

/** The numbers of the request types. */
export const requestTypes = { leave: 0, errand: 1, trip: 2, overtime: 3, punch: 4 } as const

/** What the form and the server know of a request. Its approvers read these fields. */
export const request = defineEntity('OrzOAApplyRecord', {
  UserName: text,
  DepartName: text,
  RoleName: text,
  BeginTime: dateTime,
  EndTime: dateTime,
  TotalDays: number,
  TotalHours: number,
  Hierarchy: text,
  Reason: text,
  Address: text,
  /** The names of the type of leave, of the areas for an errand, and of the type of overtime. */
  LeaveType: text,
  Area: lines,
  needClockin: text,
  /** How many punches the user has missed in the same month. */
  Number: number
})
type Request = RecordOf<typeof request.fields>

const applicant = (position: string): SummaryField<Request>[] => [
  ['申请人', 'UserName'],
  ['部门', 'DepartName'],
  [position, 'RoleName']
]
const duration: SummaryField<Request>[] = [
  ['天数', 'TotalDays'],
  ['时数', 'TotalHours']
]

/** What the approvers of a request read, by its type. */
const summaries: readonly SummaryField<Request>[][] = [
  [
    ...applicant('职位'),
    ['层级', 'Hierarchy'],
    ['假别', 'LeaveType'],
    ['请假开始时间', 'BeginTime'],
    ['请假结束时间', 'EndTime'],
    ...duration,
    ['请假事由', 'Reason']
  ],
  [
    ...applicant('岗位'),
    ['开始时间', 'BeginTime'],
    ['结束时间', 'EndTime'],
    ...duration,
    ['外出事由', 'Reason'],
    ['外出地点', 'Address'],
    ['区域', 'Area']
  ],
  [
    ...applicant('职位'),
    ...duration,
    ['层级', 'Hierarchy'],
    ['出行开始日期', 'BeginTime'],
    ['出行结束日期', 'EndTime'],
    ['出差地点', 'Address'],
    ['出差事由', 'Reason']
  ],
  [
    ...applicant('职位'),
    ['加班开始时间', 'BeginTime'],
    ['加班结束时间', 'EndTime'],
    ['时长', 'TotalHours'],
    ['加班事宜', 'Reason'],
    ['加班类别', 'needClockin']
  ],
  [...applicant('职位'), ['补打卡时间', 'BeginTime'], ['本月已补打卡次数', 'Number']]
]

/** Returns the summary of a request of this type. */
export const summarizeRequest = (type: number, values: object): Record<string, string> =>
  readSummary(request, summaries[type] ?? [])(values)

/** The types of overtime: in the office, and elsewhere. */
export const overtimeKinds = ['公司加班', '外出加班'] as const

/** The types of leave that include holidays and weekends, by their index in the organisation's list. */
const unbroken = [4, 5, 6, 9]
export const includesDaysOff = (leaveType: number | undefined): boolean => unbroken.includes(leaveType ?? -1)
