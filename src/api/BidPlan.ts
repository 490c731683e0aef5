/** Bids and their state. */
import { del, get, listed, put, putOnce } from './endpoint'

export const getProjectBidStart = get.apart('/api/Pro/{ProjectInfo_ID}/ProjectBidStart', listed)
/**
 * Both IDs are taken from inside `ProjectBidStart`, while deleting expects them at the top level.
 */
export const setBidStart = put('/api/Pro/{ProjectBidStart.ProjectInfo_ID}/ProjectBidStart/{ProjectBidStart.ID}')
export const deleteBidStart = del('/api/Pro/{ProjectInfo_ID}/ProjectBidStart/{ID}')

/** Starts and ends a bid. */
export const putStaterContractPlan = putOnce.bare('/api/Pro/{ProjectInfo_ID}/ProjectBid/PutStater/{id}')
export const putEndContractPlan = putOnce.bare('/api/Pro/{ProjectInfo_ID}/ProjectBid/PutEnd/{id}')
