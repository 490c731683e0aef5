/** Models of a project for the viewer, and the notes, views and properties that people add to them. */
import { guid, where } from '@/utils/where'
import { type AnyRecord, as, type CallOptions, del, get, listed, listOf, post, postAction, postAnytime, put, rows } from './endpoint'

/** Some endpoints expect form data instead of JSON. */
const form = (fields: object): URLSearchParams =>
  new URLSearchParams(Object.entries(fields).map(([name, value]) => [name, String(value ?? '')]))

const renewToken = postAnytime('/api/Home/LoginByToken', as<{ Token: string }>())
/** Some servers need a separate session for the viewer. Without one, the current token is used. */
export const logInByToken = async (Token: string): Promise<string> => {
  const answer = await renewToken(form({ Token }), { quiet: true }).catch(() => undefined)
  return answer?.Token || Token
}

const modelList = post.apart('/api/Pro/{ProjectID}/ProjectModel/List', listOf<{ ID: string; Name: string; DBName: string }>())
export const getModelRecords = (ProjectID: string, ids: readonly string[], options?: CallOptions) =>
  modelList(form({ where: ids.map(id => String(where`ID=${guid(id)}`)).join(' OR ') }), { ProjectID }, options)

export const getAllTree = get(
  '/api/Pro/{ProjectID}/ProjectModel/AllTree',
  listOf<{ glid: string; pGlid: string; name: string; level: number }>()
)

/** An element, by the ID of its model and its own number. */
export interface Component {
  glid: string
  name: string
}
export const getComponent = get('/api/Pro/{ProjectID}/ProjectModel/Component', as<Component>())
/** The kinds of records that are linked to an element. Elements of several models may have the same number: `modelID` tells them apart. */
export const getRelationTables = get('/api/Pro/{ProjectID}/ComponentRelationModule/{glid}/GetModule', as<{ TableName: string }[] | null>())
export const getPropertyRows = get(
  '/api/Pro/{ProjectID}/ProjectModel/Tree/?type=property',
  as<{ type: string; name: string; value: string }[] | null>()
)
export const getCostInfo = get('/api/Pro/{ProjectID}/ProjectModel/{glid}/CostInfo', rows)
export const getComponentFiles = get('/api/Pro/{ProjectID}/ProjectFiles/Component', rows)
export const getComponentPlans = get('/api/Pro/{ProjectID}/ProjectProcessPlan/GetProcessPlanCompnentRelation', rows)
export const getRelationInfo = get(
  '/api/Pro/{ProjectID}/ComponentRelationModule/GetComponentRelationInfo?fileType=2',
  as<{ RelationInfo?: { BaseData?: AnyRecord; SysUser?: { UserID: string; UserName: string } }[] }[] | null>()
)

/** A property that a user has added to an element. */
export interface ExtendProperty extends AnyRecord {
  Name: string
  ComponentName: string
  Component_ID: string
  ProjectModel_ID: string
}
export const getExtendProperties = get.bare('/api/Pro/ProjectModelExtendProperty/{ModelID}/{glid}', as<ExtendProperty[] | null>())
export const addExtendProperty = post('/api/Pro/ProjectModelExtendProperty')
export const editExtendProperty = put.apart('/api/Pro/ProjectModelExtendProperty/{ID}')
export const deleteExtendProperty = del('/api/Pro/ProjectModelExtendProperty/{ID}')

/** A saved view, with the models that were open. */
export interface ModelView extends AnyRecord {
  Name?: string
  Description?: string
  View: string
  Pivot: string
  /** JSON text of a list of {modelId, modelName}. */
  Models: string
  /** JSON text of the picture's file. */
  AnnexFile: string
  IsDefault?: boolean
}
/** The pagination in the URL has no effect: the server returns all rows. */
export const getModelViews = get.bare('/api/Pro/{ProjectID}/ProjectModelview?where=1=1&skip=0&skip=10', as<ModelView[] | null>())
const addView = postAction.apart('/api/Pro/{ProjectID}/ProjectModelView', as<ModelView>())
const editView = put.apart('/api/Pro/{ProjectID}/ProjectModelView/{ID}', as<ModelView>())
export const addModelView = (ProjectID: string, view: Omit<ModelView, 'ID'>) => addView(form(view), { ProjectID })
export const editModelView = (ProjectID: string, view: ModelView) => editView(form(view), { ProjectID, ID: view.ID })
export const deleteModelView = del('/api/Pro/{ProjectID}/ProjectModelView/{ID}', as<string>())
/** The ID with only zeros removes the default view. */
export const setDefaultView = put.anyState.bare('/api/Pro/{ProjectID}/ProjectModelView/{ID}/SetDefaultView', as<string>())

export const getBids = get('/api/Pro/{ProjectID}/ProjectBidStart', listed)
/** Contracts, changes, agreements, forms and codes, by the name of their list. */
export const getPinned = get('/api/Pro/{ProjectID}/{list}', rows)

export interface ModelReply extends AnyRecord {
  Content: string
  CreatedTime: string
  CreatedUserInfo: string
  hasPic?: boolean
}
export interface ModelNote extends ModelReply {
  Name: string
  ProjectModelCommentReplies?: ModelReply[] | null
}
export const getModelNotes = get('/api/Pro/{ProjectID}/ProjectModelViewport', listOf<ModelNote>())
export const editModelNote = put.apart('/api/Pro/{ProjectID}/ProjectModelViewport/{ID}')
export const deleteModelNote = del('/api/Pro/{ProjectID}/ProjectModelViewport/{ID}')

export interface ClashReport extends AnyRecord {
  Name: string
  DataType: number
}
export const getClashReports = get.bare('/api/Pro/{ProjectID}/ProjectOptimizationproposal', as<ClashReport[] | null>())
export interface Clash extends AnyRecord {
  Name: string
  DataType: number
  LeftModleID?: string | null
  LeftGliID?: string | null
  RightModleID?: string | null
  RightGliID?: string | null
  GridPoints?: string | null
  /** JSON text of a list of addresses. */
  ImageUrl?: string | null
}
export const getClashes = get(
  '/api/Pro/{ProjectID}/ProjectOptimizationproposalDetail/GetProjectOptimizationproposalDetialList',
  as<{ details?: Clash[] | null }>()
)
export const getClash = get.bare('/api/Pro/{ProjectID}/ProjectOptimizationproposalDetail/{ID}', as<Clash>())

/** Elements whose task was finished by a date. */
export const getFinishedElements = get(
  '/api/Pro/{ProjectID}/ProjectProcessPlan/Component',
  as<{ ModelID: string; NumberID: string }[] | null>()
)
