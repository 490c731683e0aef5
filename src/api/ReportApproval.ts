/** Approvals by the authorities and their templates. */
import { del, done, get, named, post, put, putAction, putOnce, rows } from './endpoint'

/**
 * Differs from `GetProjectReportApproval` below only in the case of the first letter. This one
 * reads the list, the other a single approval by `ID`, so check the import.
 */
export const getProjectReportApproval = get('/api/Pro/{ProjectInfo_ID}/ProjectReportApproval', rows)
export const GetProjectReportApproval = get.bare('/api/Pro/{ProjectInfo_ID}/ProjectReportApproval/{ID}')
export const addReportApproval = post('/api/Pro/{ProjectInfo_ID}/ProjectReportApproval')
export const setReportApproval = put('/api/Pro/{ProjectInfo_ID}/ProjectReportApproval/{ID}')
/**
 * Sends to the same URL as `setReportApproval`; the caller passes the approval as `id` instead of
 * `ID`.
 */
export const SaveReportApproval = put('/api/Pro/{ProjectInfo_ID}/ProjectReportApproval/{id}')
export const StepReportApproval = putAction('/api/Pro/{ProjectInfo_ID}/ProjectReportApproval/{id}/Circulate')
/** `num`: 1 up, 0 down. */
export const SetMoveUpDown = putOnce.bare('/api/Pro/{ProjectInfo_ID}/ProjectReportApproval/{id}/MoveUpDown/{num}?Neighbour_ID={neighbour}')
export const deleteReportApproval = del('/api/Pro/{ProjectInfo_ID}/ProjectReportApproval/{id}')

/**
 * Templates are read and created without a project. One comes in only with `ExportTemplate`, which
 * needs the project and the template's `id`.
 */
export const GetTemplate = get.bare('/api/ReportApprovalVersion', named)
export const GenerateTemplate = post('/api/ReportApprovalVersion')

/** Creates the approvals of a project from a template. */
export const ExportTemplate = post.anyState('/api/ReportApprovalVersion/{ProjectInfo_ID}/CreateReportApproval/{id}', done)
