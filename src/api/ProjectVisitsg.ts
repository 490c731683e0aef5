/** Patrol visits. */
import { del, get, post, put, rows } from './endpoint'

export const getVisitsgList = get('/api/Pro/{ProjectInfo_ID}/ProjectVisitsg', rows)
export const addVisitsg = post('/api/Pro/{ProjectInfo_ID}/ProjectVisitsg')
export const setVisitsg = put('/api/Pro/{ProjectInfo_ID}/ProjectVisitsg/{ID}')
/**
 * Deletion takes `projectID` and `id`, whereas a change takes `ProjectInfo_ID` and `ID` for the
 * same two values.
 */
export const deleteVisitsg = del('/api/Pro/{projectID}/ProjectVisitsg/{id}')
