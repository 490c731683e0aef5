/** The user's messages. */
import type { SystemMessage } from '@/entities/message'
import { as, count, get, listOf, put } from './endpoint'

/**
 * Neither this path nor that of the count has a placeholder for the user.
 */
export const getSystemNotice = get('/api/SystemNotice/GetListByUserID', listOf<SystemMessage>())
export const GetCountByUserID = get('/api/SystemNotice/GetCountByUserID', count)
export const readSystemNotice = put.anyState.bare('/api/SystemNotice/{ID}')
/**
 * Takes no `ID`, unlike the call above for one message, and its answer is typed as a string.
 */
export const allReadSystemNotice = put('/api/SystemNotice/AllRead', as<string>())
