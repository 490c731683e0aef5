/** Requests of the staff, in the order of their types: leave, errands, trips, overtime and missed punches. */
import type { Duration } from '@/common/leaveDays'
import { number } from '@/entities/codecs'
import { changeJson, parseList } from '@/entities/json'
import { includesDaysOff, overtimeKinds, requestTypes, summarizeRequest } from '@/entities/request'
import { area, type Fields, type RequestContext, service } from '../../area'
import { moment, now, timeText } from '../../clock'
import { throwHttpError } from '../../httpError'
import { findPerson, isCreator, membershipOf, type User } from '../../people'
import { type AnyRow, type Row, table } from '../../rows'
import { daysOf, leave, overtime } from '../../workflow/hours'
import { isFree, states } from '../../workflow/model'
import { mustNotBeAgreed } from '../../workflow/records'

interface Request extends Row {
  ApplyType: number
  UserID: string
  BeginTime: string
  EndTime?: string
  TotalDays?: number
  TotalHours?: number
  /** Index of the leave in the organisation's list of leave types. */
  LeaveType?: number
  /** False for overtime outside the office. */
  NeedClockIn?: boolean
  UserName?: string
  AuditStatus: number
}
interface Setting extends Row {
  Key: string
  Value: string
}

const requests = table<Request>('OrzOAApplyRecord')
const settings = table<Setting>('OrzAttendanceSetting')

const leaves = { annual: 2, compensatory: 3 }

const settingsOf = (organisation: string): Record<string, unknown> =>
  Object.fromEntries(settings.all(organisation).map(({ Key, Value }) => [Key, changeJson(Value)]))

/** Holidays are full dates, or without a year for every year: "10-01". */
function isWorked(organisation: string): (date: string) => boolean {
  const holidays = (settingsOf(organisation).节假日 ?? []) as string[]
  return date => {
    const weekday = new Date(date).getUTCDay()
    return weekday > 0 && weekday < 6 && !holidays.some(holiday => date.endsWith(holiday))
  }
}

function duration({ scope, query }: RequestContext) {
  const isEveryDay = query('isIncludeVacation') === 'true'
  return leave(query('BeginTime'), query('EndTime'), isEveryDay ? () => true : isWorked(scope))
}

/** Returns the first day of the quarter of a date. */
function quarterStart(date: string): string {
  const [year, month = ''] = date.split('-')
  return `${year}-${String(Math.floor((Number(month) - 1) / 3) * 3 + 1).padStart(2, '0')}-01`
}
const day = 86_400_000

const sum = (rows: Request[], field: 'TotalDays' | 'TotalHours') => rows.reduce((total, row) => total + Number(row[field] ?? 0), 0)
const isTaken =
  (kind: number) =>
  ({ ApplyType, LeaveType, AuditStatus }: Request): boolean =>
    ApplyType === requestTypes.leave && LeaveType === kind && !isFree(AuditStatus)
const isWorkedOver = ({ ApplyType, AuditStatus }: Request): boolean => ApplyType === requestTypes.overtime && AuditStatus === states.agreed

/**
 * Returns the days of overtime from the start of a quarter on that haven't been compensated. What is left of a quarter can be used until the
 * tenth day of the next one, which therefore doesn't pay for leave in these days.
 */
function uncompensated(own: Request[], start: string, end = '9999'): number {
  const isWithin = (from: string, until: string) => (request: Request) => request.BeginTime >= from && request.BeginTime < until
  const due = own.filter(isWithin(start, end))
  const leave = due.filter(isTaken(leaves.compensatory))
  const early = sum(leave.filter(isWithin(start, `${start.slice(0, 8)}10`)), 'TotalDays')
  const paidBefore = early && Math.min(early, Math.max(0, uncompensated(own, quarterStart(timeText(Date.parse(start) - day)), start)))
  return daysOf(sum(due.filter(isWorkedOver), 'TotalHours')) - sum(leave, 'TotalDays') + paidBefore
}

/** Returns the remaining days of annual leave, or of compensation for overtime. Pending requests count as taken. */
function remainingOf(userID: string, scope: string, isAnnual: boolean): number {
  const own = requests.all(scope).filter(({ UserID }) => UserID === userID)
  // Annual leave of next January may have been requested already.
  const thisYear = ({ BeginTime }: Request) => BeginTime.startsWith(now().slice(0, 4))
  const left = isAnnual
    ? Number(settingsOf(scope).年假天数 ?? 0) - sum(own.filter(thisYear).filter(isTaken(leaves.annual)), 'TotalDays')
    : uncompensated(own, quarterStart(timeText(Date.now() - 9 * day)))
  return Math.max(0, Math.round(left * 10_000) / 10_000)
}

/** Whether an approved request can be revoked: leave until it begins, and overtime until it is compensated. */
function isUnused({ ID, ApplyType, BeginTime, TotalHours, UserID }: Request): boolean {
  if (ApplyType === requestTypes.leave) return moment(BeginTime) > now()
  if (ApplyType !== requestTypes.overtime) return true
  return remainingOf(UserID, requests.scopeOf(ID) ?? '', false) >= daysOf(Number(TotalHours ?? 0))
}

/** Counts the punches that the user has missed in the same month. */
const missedPunches = ({ UserID, BeginTime }: Request, scope: string): number =>
  requests
    .all(scope)
    .filter(
      other =>
        other.ApplyType === requestTypes.punch &&
        other.UserID === UserID &&
        other.BeginTime.slice(0, 7) === BeginTime.slice(0, 7) &&
        !isFree(other.AuditStatus)
    ).length

/** Adds the names and numbers that approvers read. The request contains only their codes. */
function summarize(record: AnyRow): Fields {
  const request = record as unknown as Request
  const scope = requests.scopeOf(request.ID) ?? ''
  return summarizeRequest(request.ApplyType, {
    ...request,
    LeaveType: parseList<string>(settingsOf(scope).请假类型)[request.LeaveType ?? -1],
    needClockin: overtimeKinds[request.NeedClockIn === false ? 1 : 0],
    Number: missedPunches(request, scope)
  })
}

/** The duration follows from the times: it is what counts for the remaining days of leave. */
function durationOf({ ApplyType, BeginTime, EndTime, LeaveType }: Request, scope: string): Partial<Duration> {
  if (ApplyType === requestTypes.punch) return {}
  if (ApplyType === requestTypes.overtime) return overtime(BeginTime, EndTime)
  const isEveryDay = ApplyType === requestTypes.trip || (ApplyType === requestTypes.leave && includesDaysOff(LeaveType))
  return leave(BeginTime, EndTime, isEveryDay ? () => true : isWorked(scope))
}

/** The applicant's name, department and position, which the approvers read. */
function applicantOf(ID: string, organisation: string): Fields {
  const { UserID, UserName } = findPerson(ID)
  const { depart, role } = membershipOf({ ID }, organisation)
  return {
    UserID,
    UserName,
    ...(depart && { DepartID: depart.ID, Department: depart.Name, DepartName: depart.Name }),
    ...(role && { RoleID: role.ID, RoleName: role.Name })
  }
}

const isOwn = ({ UserID }: Request, user: User, organisation: string): boolean => UserID === user.ID || isCreator(user, organisation)

export default [
  area(requests, {
    approval: { as: ['OrzOAApplyRecords'], mayRevoke: isUnused, summary: summarize },
    visible: (request, { user, scope }) => isOwn(request, user, scope),
    fields: { TotalDays: number, TotalHours: number },
    // Users can't send requests in the name of others.
    beforeSave(request, { user, scope }, old) {
      const { BeginTime, EndTime } = request
      if (EndTime && EndTime <= BeginTime) throwHttpError('结束时间应晚于开始时间')
      return { ...applicantOf(old?.UserID ?? user.ID, scope), ...durationOf(request, scope) }
    },
    guard: mustNotBeAgreed,
    actions: {
      'GET SummaryApplyDuration': duration,
      'GET SummaryOvertimeDuration': ({ query }) => overtime(query('BeginTime'), query('EndTime'))
    }
  }),
  service('OrzUserVacationSituation', {
    'GET GetRemainingDuration': ({ user, scope, query }) => remainingOf(user.ID, scope, query('type') !== '1')
  }),
  service('OrganizationSetting', { 'GET GetOrzAttendanceSetting': ({ scope }) => settingsOf(scope) })
]
