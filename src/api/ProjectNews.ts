/** News of the project. */
import { del, get, maybeRecord, post, put, rows } from './endpoint'

export const getProjectNews = get('/api/Pro/{ProjectInfo_ID}/ProjectNews', rows)
export const addProjectNews = post('/api/Pro/{ProjectInfo_ID}/ProjectNews', maybeRecord)
/**
 * A change names the record `id` and a deletion `ID`, the reverse of what the monthly reports do.
 */
export const putProjectNews = put('/api/Pro/{ProjectInfo_ID}/ProjectNews/{id}')
export const deleteProjectNews = del('/api/Pro/{ProjectInfo_ID}/ProjectNews/{ID}')
