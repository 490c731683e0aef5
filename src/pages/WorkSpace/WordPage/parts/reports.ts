import type { AnyRecord } from '@/api/endpoint'
import { openPage } from '@/runtime/stack'

export interface Report extends AnyRecord {
  Name: string
  AnnexFile?: unknown
  AuditStatus?: number
  CreatedTime?: string
  CreatedUserInfo?: unknown
  Length?: number
  ProjectType?: number
  /** Its scanned copies, each a record with a file. */
  SysReportFileAnnexes?: AnyRecord[] | null
}

export const openReport = (report: Report, ProjectID: string): void =>
  openPage('/pages/WorkSpace/WordPage/Detail', { ID: report.ID, ProjectID, detailInfo: JSON.stringify(report) })
