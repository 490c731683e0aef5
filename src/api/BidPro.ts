/** Bid agency. */
import type { WorkMenuItem } from '@/entities/menu'
import { as, get, listOf, optional, rows, type Setting, statistics } from './endpoint'

/**
 * InvestPro.ts exports the same name for its own path, so a module that needs both has to rename
 * one on import. That one asks for an order by Sort in its URL; this one states no order.
 */
export const GetUserWorksAndNaves = get('/api/BidPro/{ProjectInfo_ID}/BidProjectWorkNav/GetUserWorksAndNaves', listOf<WorkMenuItem>())
export const GetProcess = get('/api/BidPro/{ProjectInfo_ID}/BidProjectWorkNav/GetProcess', rows)

export const GetBidProjectInfo = get('/api/BidPro/{ProjectInfo_ID}/BidProjectInfo')

export const GetBidProjectReceivablePlan = get('/api/BidPro/{ProjectInfo_ID}/BidProjectReceivablePlan', rows)
/**
 * Ends in the same path segment as GetReceivablePlansStatistics in CostPro.ts and uses the same
 * reader, but covers bid projects.
 */
export const GetZBReceivablePlansStatistics = get.bare(
  '/api/BidPro/{ProjectInfo_ID}/BidProjectReceivablePlan/GetReceivablePlansStatistics',
  statistics
)

export const GetBidProjectBilling = get('/api/BidPro/{ProjectInfo_ID}/BidProjectBilling', rows)
export const GetBidProjectInvoice = get('/api/BidPro/{ProjectInfo_ID}/BidProjectInvoice', rows)
export const GetBidProjectReceivable = get('/api/BidPro/{ProjectInfo_ID}/BidProjectReceivable', rows)

/** The ID of the project's current version, if it has one. */
export const GetProjectBidPerformanceVersion = get.bare(
  '/api/BidPro/{ProjectInfo_ID}/BidProjectPerformance/GetProjectBidPerformanceVersion',
  optional<string>()
)
export const GetBidProjectPerformance = get('/api/BidPro/{ProjectInfo_ID}/BidProjectPerformance', rows)

/**
 * The order and filter are fixed in the URL: newest first, and 1=1 holds for every row, so the
 * filter narrows nothing. Query strings split at the first equals sign, which makes the value of
 * where "1=1".
 */
export const GetBidProjectFileSettlementFee = get(
  '/api/BidPro/{ProjectInfo_ID}/BidProjectFileSettlementFee?order=CreatedTime desc&where=1=1',
  rows
)
/**
 * Lies under /api/Pro/Gobal, not /api/BidPro. The key is part of the URL, so this reads just the
 * one setting.
 */
export const GetSetting = get.bare('/api/Pro/Gobal/{ProjectInfo_ID}/Setting?key=BidRegistrationIsOpen', as<Setting>())
export const GetBidProjectRegistration = get.bare('/api/BidPro/{ProjectInfo_ID}/BidProjectRegistration')
export const GetBidProjectRegistrationDetail = get.bare(
  '/api/BidPro/{ProjectInfo_ID}/BidProjectRegistrationDetail?order=Sort asc&where=1=1',
  rows
)
/**
 * Oldest first, whereas GetBidProjectPublicity asks for newest first: the first row is the
 * earliest here and the latest there.
 */
export const GetBidProjectTenderDoc = get('/api/BidPro/{ProjectInfo_ID}/BidProjectTenderDoc?order=CreatedTime asc&where=1=1', rows)
export const GetBidProjectPublicity = get('/api/BidPro/{ProjectInfo_ID}/BidProjectPublicity?order=CreatedTime desc', rows)
export const GetBidProjectOpenBid = get.bare('/api/BidPro/{ProjectInfo_ID}/BidProjectOpenBid')
export const GetBidProjectContract = get.bare('/api/BidPro/{ProjectInfo_ID}/BidProjectContract')
export const GetBidProjectArchive = get.bare('/api/BidPro/{ProjectInfo_ID}/BidProjectArchive', rows)

export const getBidProjectFileClass = get('/api/BidPro/{ProjectInfo_ID}/BidProjectFileClass', rows)
export const getBidProjectFile = get('/api/BidPro/{ProjectInfo_ID}/BidProjectFile', rows)
