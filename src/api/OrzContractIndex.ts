/** The organisation's business: contracts, customers, suppliers, collections. */
import type { WorkDay } from '@/entities/attendance'
import type { NamedID } from '@/entities/user'
import type { WorkflowTemplate } from '@/entities/workflow'
import { guid, where } from '@/utils/where'
import {
  type AnyRecord,
  type CallOptions,
  del,
  done,
  type Flags,
  get,
  type ListQuery,
  listed,
  listOf,
  maybeRecord,
  paged,
  post,
  put,
  rows,
  verb,
  withLists
} from './endpoint'

/**
 * Answer of the contract list: the rows are in `data` and the four totals stand beside them, so
 * one request gives both.
 */
interface ContractPage {
  data: AnyRecord[]
  TotalContractAmount: number
  TotalExpenditure: number
  TotalProfit: number
  TotalUnReceivedAmount: number
}
/**
 * Shared by the three GetCollectList calls further down, whose answers carry the same three totals
 * next to their rows.
 */
interface CollectionPage {
  data: AnyRecord[]
  TotalReceivableAmount: number
  TotalReceivedAmount: number
  TotalUnReceivedAmount: number
}

/** A single unit, or an area with its units. */
interface CustomerNode extends NamedID {
  /**
   * Tells an area from a single unit. It is optional like `Children`, so a plain unit may carry
   * neither.
   */
  IsArea?: boolean
  /**
   * One level only: the children are plain `NamedID`s without `Children` of their own, so code
   * that walks them needs no recursion.
   */
  Children?: readonly NamedID[]
}

/**
 * `'data'` names the field of `ContractPage` that holds the list; it has to match the interface.
 * The path takes `OrzID`, whereas the writes below take `Organization_ID`.
 */
export const OrzBusinessContract = get('/api/Orz/{OrzID}/OrzBusinessContract/V2', withLists<ContractPage>('data'))
export const OrzBusinessContractDetail = get.bare('/api/Orz/{OrzID}/OrzBusinessContract/{ID}')
export const addOrzBusinessContract = post('/api/Orz/{Organization_ID}/OrzBusinessContract')
export const putOrzBusinessContract = put('/api/Orz/{Organization_ID}/OrzBusinessContract/{ID}')
export const deleteOrzBusinessContract = del('/api/Orz/{Organization_ID}/OrzBusinessContract/{ID}')

/**
 * The list fills `{OrzID}`, the three writes fill `{Organization_ID}`: each call needs the key
 * that its own path names.
 */
export const getOrzCustomerOpportunities = get('/api/Orz/{OrzID}/OrzCustomerOpportunities', rows)
export const addOrzCustomerOpportunities = post('/api/Orz/{Organization_ID}/OrzCustomerOpportunities')
export const putOrzCustomerOpportunities = put('/api/Orz/{Organization_ID}/OrzCustomerOpportunities/{ID}')
export const deleteOrzCustomerOpportunities = del('/api/Orz/{Organization_ID}/OrzCustomerOpportunities/{ID}')

/**
 * Reads the NewGet variant of the path, whereas the name list below reads the plain path with a
 * fixed filter.
 */
export const getOrzCommissionedUnit = get('/api/Orz/{OrzID}/OrzCommissionedUnit/NewGet', listed)
/**
 * The filter is part of the URL. `1=1` is true for every entry, so only `parent_Id=null` narrows
 * the list, to entries without a parent; units of an area are expected in its `Children`.
 */
export const getOrzCommissionedUnitName = get.bare(
  '/api/Orz/{OrzID}/OrzCommissionedUnit?where=1=1 and parent_Id=null',
  listOf<CustomerNode>()
)
export const getOrzCommissionedUnitInfo = get.bare('/api/Orz/{OrzID}/OrzCommissionedUnit/{id}')
export const addOrzCommissionedUnit = post('/api/Orz/{OrzID}/OrzCommissionedUnit')
/**
 * Changing a unit takes the organisation as `Organization_ID` and the unit as `ID`; creating and
 * deleting take `OrzID`, and deleting takes `id`.
 */
export const putOrzCommissionedUnit = put('/api/Orz/{Organization_ID}/OrzCommissionedUnit/{ID}')
export const deleteOrzCommissionedUnit = del('/api/Orz/{OrzID}/OrzCommissionedUnit/{id}')

/** Replaces all contacts of a unit: `param` is their list, `id` the unit's ID. */
export const addOrzCommissionedContact = post.anyState('/api/Orz/{OrzID}/OrzCommissionedContact/{id}', done)
/**
 * Has the same URL as the call above, so only the method, PUT instead of POST, tells the two
 * apart.
 */
export const putOrzCommissionedContact = put('/api/Orz/{OrzID}/OrzCommissionedContact/{id}')

export const getOrzCustomerVisitRecord = get('/api/Orz/{OrzID}/OrzCustomerVisitRecord', rows)
export const addOrzCustomerVisitRecord = post('/api/Orz/{OrzID}/OrzCustomerVisitRecord', maybeRecord)
export const putOrzCustomerVisitRecord = put('/api/Orz/{OrzID}/OrzCustomerVisitRecord/{ID}')
export const deleteOrzCustomerVisitRecord = del('/api/Orz/{OrzID}/OrzCustomerVisitRecord/{ID}')

/**
 * As with the opportunities, reading goes by `OrzID` and writing by `Organization_ID`. The visit
 * records above use `OrzID` throughout.
 */
export const getOrzSupplier = get('/api/Orz/{OrzID}/OrzSupplier', rows)
export const addOrzSupplier = post('/api/Orz/{Organization_ID}/OrzSupplier', maybeRecord)
export const putOrzSupplier = put('/api/Orz/{Organization_ID}/OrzSupplier/{ID}')
export const deleteOrzSupplier = del('/api/Orz/{Organization_ID}/OrzSupplier/{ID}')

export const getOrzMaterialPrice = get('/api/Orz/{OrzID}/OrzMaterialPrice', rows)

/** A material in the catalogue. */
interface Material extends NamedID {
  /**
   * Required like `Unit`, while the prices and codes below may be missing.
   */
  SizeModel: string
  Unit: string
  /**
   * The two prices are optional independently of each other, so a material may have both, one or
   * none. A missing price is not a price of zero.
   */
  AfterTaxPrice?: number
  PreTaxPrices?: number
  MaterialCode?: string
  ClassCode?: string
  PriceSource?: string
}
/**
 * Answers with materials, not with enquiries, although the path lies under OrzRFQRecord.
 */
export const getOrzRFQRecord = get.bare('/api/Orz/{OrzID}/OrzRFQRecord/GetMaterialsByName', listOf<Material>())
/** An enquiry is stored as the price of its material. */
export const addOrzRFQRecord = post('/api/Orz/{Organization_ID}/OrzRFQRecord', maybeRecord)

/**
 * Change and deletion go to OrzMaterialPrice, the path that `getOrzMaterialPrice` lists, so `ID`
 * must be that of a price record.
 */
export const putOrzRFQRecord = put('/api/Orz/{Organization_ID}/OrzMaterialPrice/{ID}')
export const deleteOrzRFQRecord = del('/api/Orz/{OrzID}/OrzMaterialPrice/{ID}')

/**
 * The only read under /api/Orz/ in this module that takes the organisation as `Organization_ID`;
 * the others take `OrzID`.
 */
export const getProjectList = get('/api/Orz/{Organization_ID}/ProjectInfo/ProjectList', paged)
export const OrzSchedulingPlan = get('/api/Orz/{OrzID}/OrzSchedulingPlan', listOf<WorkDay>())
/**
 * Kept private so that callers go through the function below, which adds the condition on the
 * project. `problemContent` is already in the URL, with nothing after the equals sign.
 */
const problems = get('/api/Orz/{OrzID}/OrzProblemHandling?problemContent=', rows)
/**
 * Takes `ProjectInfo_ID` out of the query and turns it into a condition, because the path has no
 * placeholder for it. For organisation A and project B, `problems` gets `OrzID` A, the remaining
 * list options and a `where` that compares `ProjectInfo_ID` with B. Since `where` comes after the
 * spread, it replaces a `where` in the caller's query and is not combined with it.
 */
export const getOrzProblemHandling = (
  { ProjectInfo_ID, ...rest }: { OrzID: string; ProjectInfo_ID: string } & ListQuery,
  options?: CallOptions
) => problems({ ...rest, where: where`ProjectInfo_ID=${guid(ProjectInfo_ID)}` }, options)
/** `id` is the token of the menu entry, `ProjectID` the organisation's ID. */
export const getSystemWorkFlowTemplate = get.bare(
  '/api/SystemWorkFlowTemplate/{id}/Get?orzID={ProjectID}&where=Enabled=true',
  listOf<WorkflowTemplate>()
)
export const getLaborFeeSummaryFilter = get('/api/Orz/{OrzID}/OrzCostProject/LaborFeeSummaryFilter', listed)
/**
 * The organisation's ID follows /api/ directly here, without the Orz segment that the next two
 * collection lists have.
 */
export const getOrzReportCostProjectCollection = get(
  '/api/{OrzID}/OrzReportCostProjectCollection/NewPro/GetCollectList',
  withLists<CollectionPage>('data')
)
export const getOrzCostEditingProjectCollect = get(
  '/api/Orz/{OrzID}/OrzCostEditingProject/GetCollectList',
  withLists<CollectionPage>('data')
)
export const getBidProjectCollectionCollect = get(
  '/api/Orz/{OrzID}/BidProjectCollection/NewPro/GetCollectList',
  withLists<CollectionPage>('data')
)
/**
 * Invoices and, below them, receivables come from the same three sources: CostProjectCollection,
 * OrzCostEditingProject and BidProjectCollection. The six calls differ only in their paths, so a
 * change to one probably concerns its counterparts.
 */
export const getCostProjectCollectionInvoice = get('/api/Orz/{OrzID}/CostProjectCollection/GetInvoiceList', rows)
export const getOrzCostEditingProjectInvoice = get('/api/Orz/{OrzID}/OrzCostEditingProject/GetInvoiceList', rows)
export const getBidProjectCollectionInvoice = get('/api/Orz/{OrzID}/BidProjectCollection/GetInvoiceList', rows)
export const getCostProjectCollectionReceivable = get('/api/Orz/{OrzID}/CostProjectCollection/GetReceivableList', rows)
export const getOrzCostEditingProjectReceivable = get('/api/Orz/{OrzID}/OrzCostEditingProject/GetReceivableList', rows)
export const getBidProjectCollectionReceivable = get('/api/Orz/{OrzID}/BidProjectCollection/GetReceivableList', rows)
/**
 * `where=1=1` is true for every row and by itself filters nothing. From here on most paths go by
 * project, not by organisation.
 */
export const getCostProjectLackDocument = get('/api/CostPro/{ProjectInfo_ID}/CostProjectLackDocument?where=1=1', rows)
export const getCostProjectSupplyDocument = get('/api/CostPro/{ProjectInfo_ID}/CostProjectSupplyDocument?where=1=1', rows)

export const getCostProjectFileClass = get('/api/CostPro/{ProjectInfo_ID}/CostProjectFileClass', rows)
export const getCostProjectFile = get('/api/CostPro/{ProjectInfo_ID}/CostProjectFile', rows)

export const getCostProjectDraft = get('/api/CostPro/{ProjectInfo_ID}/CostProjectDraft', rows)
/**
 * The rows are in `data` as in the contract list, but the type promises no totals beside them.
 */
export const CostProjectWorkTaskPerformance = get(
  '/api/CostPro/{ProjectInfo_ID}/CostProjectWorkTaskPerformance/NewGet',
  withLists<{ data: AnyRecord[] }>('data')
)
/**
 * The order is fixed in the URL: ascending by `CreatedTime`, so the oldest import comes first.
 */
export const CostProjectPerformanceImport = get.bare(
  '/api/CostPro/{ProjectInfo_ID}/CostProjectPerformanceImport?where=1=1&order=CreatedTime asc',
  rows
)

export const CostProjectWorkTaskInfo = get.bare('/api/CostPro/{ProjectInfo_ID}/CostProjectWorkTask/{ID}')
/**
 * Extends the path of the task above by a fixed segment and needs the same two IDs, but reads rows
 * instead of one record.
 */
export const CostProjectWorkTaskInfoGetFormFiles = get.bare('/api/CostPro/{ProjectInfo_ID}/CostProjectWorkTask/{ID}/GetFormFiles', rows)

/** A notice to the members of a project. */
export interface ProjectNotice extends AnyRecord {
  Title: string
  /** Markup. */
  Content?: string
  /**
   * Tells a project notice (项目通知) from a company notice (企业通知). It may be missing, so code that
   * branches on it needs a third case.
   */
  InformationType?: '项目通知' | '企业通知'
  CreatedTime: string
}
export const getProjectNotification = get('/api/Pro/{ProjectInfo_ID}/ProjectNotification', listOf<ProjectNotice>())
/**
 * Built from `verb` directly and typed with `Flags`, unlike the other deletions here, which use
 * `del`.
 */
export const deleteProjectNotification = verb<Flags>('DELETE', 'query')('/api/Pro/{ProjectInfo_ID}/ProjectNotification/{ID}')
