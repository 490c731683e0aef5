/** Process-cost consulting. */
import type { WorkflowTemplate } from '@/entities/workflow'
import { del, delWithBody, done, get, listOf, named, post, put, rows, settings, statistics } from './endpoint'

/**
 * Neither this path nor that of the change names a record, so the project's ID alone decides what
 * is read or written.
 */
export const GetCostEditingProject = get.bare('/api/ReviewPro/{ProjectInfo_ID}/CostEditingProject')
export const putCostEditingProject = put('/api/ReviewPro/{ProjectInfo_ID}/CostEditingProject')

/**
 * The order is fixed in the URL: ascending by `CreatedTime`, so the oldest stage comes first.
 */
export const GetCostEditingProjectStage = get.bare('/api/ReviewPro/{ProjectInfo_ID}/CostEditingProjectStage?order=CreatedTime asc', rows)
export const addCostEditingProjectStage = post('/api/ReviewPro/{ProjectInfo_ID}/CostEditingProjectStage')
/**
 * Change and deletion name the stage `id`. Receivable plans and billings below use `ID` instead.
 */
export const putCostEditingProjectStage = put('/api/ReviewPro/{ProjectInfo_ID}/CostEditingProjectStage/{id}')
export const deleteCostEditingProjectStage = delWithBody('/api/ReviewPro/{ProjectInfo_ID}/CostEditingProjectStage/{id}')

/** A project below a stage. To create one, `ProjectInfo_ID` is the organisation's ID; to change one, its own. */
export const addCreateModuleProject = post('/api/Orz/{ProjectInfo_ID}/ProjectInfo/CreateModuleProject', done)
/**
 * Goes to /api/CostPro/, unlike the creation above, and carries no second ID: `ProjectInfo_ID`
 * alone picks the project to change.
 */
export const putCreateModuleProject = put('/api/CostPro/{ProjectInfo_ID}/CostProjectInfo')

/**
 * Needs both the organisation and the project. The fixed 7 at the end is repeated in the write
 * below; the two must agree, or the write would go to another address than the read.
 */
export const GetProjectContractRelation = get.bare('/api/Orz/{Orz_ID}/ProjectContractRelation/{ProjectInfo_ID}/7')
export const putProjectContractRelation = post.anyState('/api/Orz/{Orz_ID}/ProjectContractRelation/{ProjectInfo_ID}/7', done)

/**
 * Contracts of the organisation to choose from, so no project is named. `Orz_ID` has an underscore
 * here, as in the relation above.
 */
export const GetOrzBusinessContract = get('/api/Orz/Gobal/{Orz_ID}/OrzBusinessContract', named)

/**
 * List and creation share one path, and the record's `ID` is added for change and deletion; the
 * billings below are built the same way.
 */
export const GetCostEditingProjectReceivablePlan = get('/api/ReviewPro/{ProjectInfo_ID}/CostEditingProjectReceivablePlan', rows)
export const addCostEditingProjectReceivablePlan = post('/api/ReviewPro/{ProjectInfo_ID}/CostEditingProjectReceivablePlan')
export const putCostEditingProjectReceivablePlan = put('/api/ReviewPro/{ProjectInfo_ID}/CostEditingProjectReceivablePlan/{ID}')
export const deleteCostEditingProjectReceivablePlan = del('/api/ReviewPro/{ProjectInfo_ID}/CostEditingProjectReceivablePlan/{ID}')
/**
 * The last segment is a fixed word in the place where a change has `{ID}`, so the figures are
 * asked for the project and not for one plan.
 */
export const GetReceivablePlansStatistics = get.bare(
  '/api/ReviewPro/{ProjectInfo_ID}/CostEditingProjectReceivablePlan/GetReceivablePlansStatistics',
  statistics
)

/**
 * Billings come first in this part: the invoice and the receivable below are looked up by the `ID`
 * of a billing, which this list provides.
 */
export const GetCostEditingProjectBilling = get('/api/ReviewPro/{ProjectInfo_ID}/CostEditingProjectBilling', rows)
export const addCostEditingProjectBilling = post('/api/ReviewPro/{ProjectInfo_ID}/CostEditingProjectBilling')
export const putCostEditingProjectBilling = put('/api/ReviewPro/{ProjectInfo_ID}/CostEditingProjectBilling/{ID}')
export const deleteCostEditingProjectBilling = del('/api/ReviewPro/{ProjectInfo_ID}/CostEditingProjectBilling/{ID}')

/** `ID` is the billing's. */
export const GetCostEditingProjectInvoice = get.bare('/api/ReviewPro/{ProjectInfo_ID}/CostEditingProjectInvoice/{ID}')
/**
 * The path ends in Save and has no place for the billing's `ID`, unlike the read above.
 */
export const addCostEditingProjectInvoice = post('/api/ReviewPro/{ProjectInfo_ID}/CostEditingProjectInvoice/Save', done)

/** `ID` is the billing's. */
export const GetCostEditingProjectReceivable = get.bare('/api/ReviewPro/{ProjectInfo_ID}/CostEditingProjectReceivable/{ID}')
export const addCostEditingProjectReceivable = post('/api/ReviewPro/{ProjectInfo_ID}/CostEditingProjectReceivable/Save', done)
/**
 * Reads the same path as the call for one billing but without an `ID`, and so gives rows for the
 * project instead of a single record.
 */
export const GetCostProjectReceivable = get('/api/ReviewPro/{ProjectInfo_ID}/CostEditingProjectReceivable', rows)

/**
 * Descending by `CreatedTime`, so the latest news comes first, the reverse of the stages.
 */
export const GetCostEditingProjectNews = get.bare('/api/ReviewPro/{ProjectInfo_ID}/CostEditingProjectNews?order=CreatedTime desc', rows)
export const AddCostEditingProjectNews = post('/api/ReviewPro/{ProjectInfo_ID}/CostEditingProjectNews')
/**
 * Names the record `id`, whereas the deletion below names it `ID`.
 */
export const putCostEditingProjectNews = put('/api/ReviewPro/{ProjectInfo_ID}/CostEditingProjectNews/{id}')
export const deleteCostEditingProjectNews = delWithBody('/api/ReviewPro/{ProjectInfo_ID}/CostEditingProjectNews/{ID}')

export const GetCostEditingProjectFileClass = get('/api/ReviewPro/{ProjectInfo_ID}/CostEditingProjectFileClass', rows)
export const GetCostEditingProjectFile = get('/api/ReviewPro/{ProjectInfo_ID}/CostEditingProjectFile', rows)

/** `ProjectInfo_ID` is the organisation's ID. */
export const GetOrzSetting = get.bare('/api/Orz/Gobal/{ProjectInfo_ID}/OrzSetting?where=IsHide=false', settings)
/** Workflows that belong to no menu entry. */
export const GetNotNavToken = get.bare('/api/SystemWorkFlowTemplate/NotNavToken?orzID={OrzID}', listOf<WorkflowTemplate>())
