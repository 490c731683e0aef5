/** The records of a bid. */
import { get, listed, put, rows } from './endpoint'

/**
 * The bid itself is read through `listed`, the records that belong to it through `rows`.
 */
export const getProjectBid = get.apart('/api/Pro/{ProjectInfo_ID}/ProjectBid', listed)
export const setProjectBid = put('/api/Pro/{ProjectInfo_ID}/ProjectBid/{ID}')

export const getProjectBidFile = get.apart('/api/Pro/{ProjectInfo_ID}/ProjectBidFile', rows)
export const getProjectBidOpen = get.apart('/api/Pro/{ProjectInfo_ID}/ProjectBidOpen', rows)
export const getProjectBidNotice = get.apart('/api/Pro/{ProjectInfo_ID}/ProjectBidNotice', rows)
export const getProjectAwardedContract = get.apart('/api/Pro/{ProjectInfo_ID}/ProjectAwardedContract', rows)

/**
 * Uses plain `get`, unlike the other reads here, which go through `get.apart`.
 */
export const getProjectBidRegistrationInfo = get('/api/Pro/{ProjectInfo_ID}/ProjectBidRegistrationInfo', rows)
export const getProjectBidTenderAnalyse = get.apart('/api/Pro/{ProjectInfo_ID}/ProjectBidTenderAnalyse', rows)
