/** Report files. */
import { type AnyRecord, del, get, listOf, post, put } from './endpoint'

export interface ReportFile extends AnyRecord {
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
/**
 * No list fields are named here, so a row's SysReportFileAnnexes can still be null. Only an empty
 * response becomes an empty list.
 */
export const getReportFile = get('/api/Pro/{ProjectInfo_ID}/ProjectReportFile', listOf<ReportFile>())
export const setFileName = put('/api/Pro/{ProjectInfo_ID}/ProjectReportFile/{ID}')
export const deleteFile = del('/api/Pro/{ProjectInfo_ID}/ProjectReportFile/{id}')

export const AddAnnex = post.anyState('/api/Pro/{ProjectInfo_ID}/ProjectReportFileAnnex/{ID}/AddAnnex')
/**
 * Only the URL is sent, so `ID` isn't repeated in the query. Resolves to nothing if there is no
 * instance.
 */
export const getWorkFlowInstance = get.bare('/api/SystemWorkFlowInstance/Instance/{ID}')
