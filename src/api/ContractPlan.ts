/** Contract plans. */
import { del, done, get, listOf, post, put, rows } from './endpoint'

export const getProjectContractPlan = get('/api/Pro/{ProjectInfo_ID}/ProjectContractPlan', rows)
export const addContractPlan = post('/api/Pro/{ProjectInfo_ID}/ProjectContractPlan')
export const setContractPlan = put('/api/Pro/{ProjectInfo_ID}/ProjectContractPlan/{ID}')
/**
 * Takes id where setContractPlan takes ID. JavaScript property names are case-sensitive, so the
 * two are different keys.
 */
export const deleteContractPlan = del('/api/Pro/{ProjectInfo_ID}/ProjectContractPlan/{id}')
/** Makes a bid of a plan. */
export const PostBidStart = post.apart('/api/Pro/{ProjectInfo_ID}/ProjectContractPlan/PostBidStart', done)

/**
 * A list of pairs, not a map: search it by Key. Compare a found Value with undefined, since 0 is
 * falsy too.
 */
export const GetProjectStateList = get.bare('/api/Pro/Gobal/{ProjectInfo_ID}/GetProjectStateList', listOf<{ Key: string; Value: number }>())
