/** Report files. */
import { del, get, post, put, rows } from './endpoint'

export const getReportFile = get('/api/Pro/{ProjectInfo_ID}/ProjectReportFile', rows)
export const setFileName = put('/api/Pro/{ProjectInfo_ID}/ProjectReportFile/{ID}')
export const deleteFile = del('/api/Pro/{ProjectInfo_ID}/ProjectReportFile/{id}')

export const AddAnnex = post('/api/Pro/{ProjectInfo_ID}/ProjectReportFileAnnex/{ID}/AddAnnex')
export const getWorkFlowInstance = get.bare('/api/SystemWorkFlowInstance/Instance/{ID}')
