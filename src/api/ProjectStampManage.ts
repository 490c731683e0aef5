/** Stamps. */
import { del, get, post, put, rows } from './endpoint'

/**
 * Change and deletion both name the stamp `ID`. The log of its use, read at the end, lies outside
 * the project's path.
 */
export const getProjectStampManage = get.apart('/api/Pro/{ProjectInfo_ID}/ProjectStampManage', rows)
export const addProjectStampManage = post('/api/Pro/{ProjectInfo_ID}/ProjectStampManage')
export const setProjectStampManage = put('/api/Pro/{ProjectInfo_ID}/ProjectStampManage/{ID}')
export const deleteProjectStampManage = del('/api/Pro/{ProjectInfo_ID}/ProjectStampManage/{ID}')

/** Where a stamp was used. */
export const GetStampManageTable = get('/api/System/ActionLog/', rows)
