/** Tenders. */
import type { WorkMenuItem } from '@/entities/menu'
import { type AnyRecord, get, listOf, optional, rows } from './endpoint'

/**
 * Shares its name with the function of the supervision module but asks another path, so a wrong
 * import would still compile easily.
 */
export const GetUserWorksAndNaves = get('/api/TenderPro/{ProjectInfo_ID}/TenderProjectWorkNav/GetUserWorksAndNaves', listOf<WorkMenuItem>())
export const GetProcess = get('/api/TenderPro/{ProjectInfo_ID}/TenderProjectWorkNav/GetProcess', rows)

/**
 * This read and those below take only the project's ID and name no record, so each path stands for
 * one part of the project's tender.
 */
export const GetTenderProjectInfo = get('/api/TenderPro/{ProjectInfo_ID}/TenderProjectInfo')
export const GetTenderProjectRegistration = get('/api/TenderPro/{ProjectInfo_ID}/TenderProjectRegistration')
export const GetTenderRaiseDoubts = get('/api/TenderPro/{ProjectInfo_ID}/TenderRaiseDoubts')
export const GetTenderProjectFile = get('/api/TenderPro/{ProjectInfo_ID}/TenderProjectFile')
export const GetTenderProjectSubmit = get('/api/TenderPro/{ProjectInfo_ID}/TenderProjectSubmit')
export const GetTenderProjectSecurityDeposit = get('/api/TenderPro/{ProjectInfo_ID}/TenderProjectSecurityDeposit')
export const GetTenderProjectBidResult = get('/api/TenderPro/{ProjectInfo_ID}/TenderProjectBidResult')
export const GetTenderProjectRefund = get('/api/TenderPro/{ProjectInfo_ID}/TenderProjectRefund')
/**
 * Read with `optional()`, as is the bid information below; the reads between and above pass no
 * reader.
 */
export const GetTenderProjectQuotes = get('/api/TenderPro/{ProjectInfo_ID}/TenderProjectQuotes', optional())
export const GetTenderProjectArchive = get('/api/TenderPro/{ProjectInfo_ID}/TenderProjectArchive')
/**
 * `List` is typed as possibly null even when there is a record, so callers have to check both
 * before they walk it.
 */
export const GetTenderProjectBidInfo = get(
  '/api/TenderPro/{ProjectInfo_ID}/TenderProjectBidInfo',
  optional<AnyRecord & { List: AnyRecord[] | null }>()
)
