/** Cost consulting. */
import type { TaskGroup } from '@/entities/taskProgress'
import type { ApprovalRow } from '@/entities/workflow'
import { type AnyRecord, get, named, optional, post, putAction, rows, statistics } from './endpoint'

/**
 * BidPro.ts and InvestPro.ts export this name as well, each for its own path.
 */
export const GetProcess = get('/api/CostPro/{ProjectInfo_ID}/CostProjectWorkNav/GetProcess', rows)
/**
 * The person goes into the query as SeenState and the item into the path, so the URL alone says
 * who is reminded of what.
 */
export const Reminders = post.bare('/api/CostPro/{ProjectInfo_ID}/CostProjectWorkNav/{Item_ID}/Reminders?SeenState={person}')

export const GetCostProjectInfo = get.bare('/api/CostPro/{ProjectInfo_ID}/CostProjectInfo')

export const GetCostProjectWorkTask = get.bare('/api/CostPro/{ProjectInfo_ID}/CostProjectWorkTask', rows)
export const GetGetFormFiles = get.bare('/api/CostPro/{ProjectInfo_ID}/CostProjectWorkTask/{Item_ID}/GetFormFiles', rows)

export const GetCostProjectQuantityWorkTask = get.bare('/api/CostPro/{ProjectInfo_ID}/CostProjectQuantityWorkTask', rows)
export const GetCostProjectQuantityWorkTaskPer = get.bare('/api/CostPro/{ProjectInfo_ID}/CostProjectQuantityWorkTaskPer', rows)

/**
 * The reply may hold no list at all, which differs from an empty one, so check it before looping.
 */
export const GetNewTaskProgress = get.bare(
  '/api/CostPro/{ProjectInfo_ID}/CostProjectWorkTaskProgress/NewTaskProgress',
  optional<TaskGroup[]>()
)
/**
 * Despite its name this is a write: it is built with putAction, not with get.
 */
export const GetParamUpdate = putAction('/api/CostPro/{ProjectInfo_ID}/CostProjectWorkTaskProgress/ParamUpdate')

/**
 * Two levels can be empty: the reply as a whole and the CostProjectQuality inside it.
 */
export const GetGetFirstData = get.bare(
  '/api/CostPro/{ProjectInfo_ID}/CostProjectQuality/GetFirstData',
  optional<{ CostProjectQuality: AnyRecord | null }>()
)
export const GetCostProjectFeedback = get.bare('/api/CostPro/{ProjectInfo_ID}/CostProjectFeedback', optional())
export const GetCostProjectCheckAmount = get('/api/CostPro/{ProjectInfo_ID}/CostProjectCheckAmount?where=1=1', rows)
export const GetCostProjectIssueReport = get.bare('/api/CostPro/{ProjectInfo_ID}/CostProjectIssueReport', rows)
/**
 * Besides the reply itself, ArchiveInfo and FinalCostListings may each be null or missing, while
 * AnnexFile is either text or missing.
 */
export const GetGetArchiveInfo = get.bare(
  '/api/CostPro/{ProjectInfo_ID}/CostProjectArchive/GetArchiveInfo',
  optional<{ ArchiveInfo?: AnyRecord | null; FinalCostListings?: AnyRecord[] | null; AnnexFile?: string }>()
)
/**
 * The path starts with the project's ID and has no CostPro segment, unlike its neighbours.
 */
export const GetCostOwnersOpinion = get('/api/{ProjectInfo_ID}/CostOwnersOpinion?where=1=1', rows)
/** The approval of the project itself, if there is one. */
export const GetInstance = get.bare('/api/SystemWorkFlowInstance/Instance/{ProjectInfo_ID}', optional<ApprovalRow>())

export const GetOrzBusinessContract = get.bare('/api/Orz/Gobal/{Organization_ID}/OrzBusinessContract', named)
/**
 * Same path and reader as GetOrzBusinessContract, without the bare variant. A change to the path
 * has to be made in both.
 */
export const GetOrzBusinessContract2 = get('/api/Orz/Gobal/{Organization_ID}/OrzBusinessContract', named)

/**
 * Needs two IDs, the organisation's before the project's. Swapping them still gives a well-formed
 * URL, so the mistake would not show here. The final 1 is a fixed part of the path.
 */
export const GetCostProjectContractRelation = get.bare('/api/Orz/{Organization_ID}/ProjectContractRelation/{ProjectInfo_ID}/1')

export const GetCostProjectReceivablePlan = get.bare('/api/CostPro/{ProjectInfo_ID}/CostProjectReceivablePlan', rows)
export const GetReceivablePlansStatistics = get.bare(
  '/api/CostPro/{ProjectInfo_ID}/CostProjectReceivablePlan/GetReceivablePlansStatistics',
  statistics
)

export const GetCostProjectBilling = get('/api/CostPro/{ProjectInfo_ID}/CostProjectBilling', rows)
export const GetCostProjectInvoice = get('/api/CostPro/{ProjectInfo_ID}/CostProjectInvoice', rows)
export const GetCostProjectReceivable = get('/api/CostPro/{ProjectInfo_ID}/CostProjectReceivable', rows)
