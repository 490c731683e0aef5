/** Daily, weekly and monthly reports, which are read-only in the app. */
import dayjs from 'dayjs'
import isoWeek from 'dayjs/plugin/isoWeek'
import { crud } from '@/api/crud'
import { getProjectMonthly } from '@/api/MonthlyReport'
import { type MonthlyReport, monthlyReport } from '@/entities/monthlyReport'
import { archiveState } from '@/entities/summary'
import { defineRecordArea, type List } from '@/shapes/area/area'
import { addedBy, longField } from '@/shapes/blocks/blocks'
import { defineSharedList } from '@/store/sharedLists'
import { where } from '@/utils/where'

dayjs.extend(isoWeek)

/** The day, the week or the month that a report covers. Days around New Year may lie in a week of the other year. */
function covered({ RecordTime, RecordType }: MonthlyReport): string {
  const time = dayjs(RecordTime || Number.NaN)
  if (!time.isValid()) return RecordTime
  if (RecordType === '日报') return time.format('YYYY年MM月DD日')
  if (RecordType === '周报') return `${time.isoWeekYear()}年第${time.isoWeek()}周`
  return RecordType === '月报' ? time.format('YYYY年第MM月') : RecordTime
}

/** Reports that were filled in as forms: those of one type, or all. */
export const formBased = (kind?: string) => (kind === undefined ? where`UIType=${0}` : where`UIType=${0} And RecordType.Contains(${kind})`)

export const reports = (list: Omit<List<MonthlyReport>, 'card'>) =>
  defineRecordArea(monthlyReport, {
    name: '报告',
    api: crud(getProjectMonthly),
    sharedList: defineSharedList('projectManagement', 'SET_MONTHLTREPORTLIST', 'MonthlyReportList'),
    pages: { folder: '/pages/WorkSpace/MonthlyReport' },
    list: {
      card: [
        // Only reports that were filled in as forms can be approved.
        { subject: 'Name', when: ({ UIType }) => UIType, who: addedBy },
        { subject: 'Name', when: ({ UIType }) => !UIType, state: ['AuditStatus'], who: addedBy }
      ],
      ...list
    },
    detailTitle: '详情',
    blocks: [
      {
        subject: 'Name',
        state: ['AuditStatus'],
        rows: [['报告时间', covered], ['类型', 'RecordType'], ['天气', 'Weather'], archiveState, longField('内容', 'FormData', 'rich')]
      }
    ]
  })
