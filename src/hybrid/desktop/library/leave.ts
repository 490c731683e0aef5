/** Calculates days of leave, and exports attendance forms. */
import dayjs, { type ConfigType } from 'dayjs'
import { GetTableRow } from '@/api/ApprovalFormList'
import { momentOf } from '@/common/dates'
import { daysOf, leaveOf, wt } from '@/common/leaveDays'
import { approvalStates } from '@/entities/approvalStates'
import { where } from '@/utils/where'
import { tableToExcel } from './files'

/** Returns the timestamp as if the local time were UTC, so that all days have 24 hours. */
const plain = (time: ConfigType): number => Date.parse(`${momentOf(time).format('YYYY-MM-DDTHH:mm:ss')}Z`)

/** Converts hours of leave to days. */
export const getLeaveByHour = daysOf
/** Returns the days of leave in a period. Weekends and holidays count, too. */
export const getLeaveDays = (start: ConfigType, end: ConfigType): number => leaveOf(plain(start), plain(end)).TotalDays
/** Does the same as `getLeaveDays`. */
export const getLeaveDayInOneDay = getLeaveDays
/** Returns the days of leave on the first and the last day of a period. */
export function getLeaveDaysInTwoDay(start: ConfigType, end: ConfigType, time = wt): number {
  const days = [start, end].map(day => dayjs(day).format('YYYY-MM-DD'))
  return leaveOf(plain(start), plain(end), day => days.includes(day), time).TotalDays
}

/** Downloads the approved rows of an attendance form (考勤) as a table, grouped by person. `organisation` is the ID of its owner. */
export async function getkaoqininfo(organisation: string, ID: string, fileName = '下载'): Promise<void> {
  const rows = await GetTableRow({
    ProjectID: organisation,
    ID,
    where: where`AuditStatus=${approvalStates.agreed}`,
    order: 'CreatedTime asc'
  })
  const [first] = rows
  if (!first) return
  const names = first.SysCustomTableColumns.toSorted((one, other) => (one.FormSort ?? 0) - (other.FormSort ?? 0)).map(
    ({ HeaderName }) => HeaderName
  )
  const people = [...new Set(rows.map(({ CreatedBy }) => CreatedBy))]
  // Cells are identified by position, because captions may contain any character.
  const cells = people
    .flatMap(person => rows.filter(({ CreatedBy }) => CreatedBy === person))
    .map(({ ID, CreatedBy, SysCustomTableColumns }) => [
      ID,
      CreatedBy,
      ...names.map(name => SysCustomTableColumns.find(({ HeaderName }) => HeaderName === name)?.ShowValue)
    ])
  await tableToExcel(
    ['ID', 'CreatedBy', ...names].map((name, place) => ({ name, key: String(place) })),
    cells,
    fileName
  )
}
