/*
 * Opens the detail page of a report and hands over the whole report as JSON, next to its ID.
 */
import type { ReportFile } from '@/api/WordPage'
import { openPage } from '@/runtime/stack'

export const openReport = (report: ReportFile, ProjectID: string): void =>
  openPage('/pages/WorkSpace/WordPage/Detail', { ID: report.ID, ProjectID, detailInfo: JSON.stringify(report) })
