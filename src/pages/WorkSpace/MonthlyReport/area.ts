/*
 * Sets up the form-based reports with one tab for all of them and a further tab for each entry of
 * `RecordType`.
 */
import { RecordType } from '@/common/status'
import { formBased, reports } from '../parts/reports'

export const allReports = reports({
  title: '周报月报',
  tabs: [{ text: '全部', where: formBased() }, ...RecordType.map(kind => ({ text: kind, where: formBased(kind) }))]
})
