/** The user's messages. */
import { count, get, put, rows } from './endpoint'

export const getSystemNotice = get('/api/SystemNotice/GetListByUserID', rows)
export const GetCountByUserID = get('/api/SystemNotice/GetCountByUserID', count)
export const readSystemNotice = put.bare('/api/SystemNotice/{ID}')
export const allReadSystemNotice = put('/api/SystemNotice/AllRead')
