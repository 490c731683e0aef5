/** Endpoints that only the desktop's model page uses. */
import { type AnyRecord, as, count, del, get, post, put, rows } from './endpoint'
import type { Clash, ClashReport, ModelReply } from './ModelViewer'

/** Changes to the colour, transparency or position of some elements of a model. */
export interface Adjustment extends AnyRecord {
  Name: string
  /** ID of the model. */
  MmodelID: string
  /** Numbers of the elements, joined by commas. */
  ElementIDs: string
  /** "#ff9900"; empty if it is unchanged. */
  Color: string
  /** Transparency in per cent. */
  Alpha: number
  /** "x,y,z" in millimetres. */
  OffsetXYZ: string
}
export const getAdjustments = get.bare('/api/Pro/{ProjectID}/ProjectModelComponentAdjust', as<Adjustment[] | null>())
export const addAdjustment = post.apart('/api/Pro/{ProjectID}/ProjectModelComponentAdjust', as<Adjustment>())
export const editAdjustment = put.apart('/api/Pro/{ProjectID}/ProjectModelComponentAdjust/{ID}')
export const deleteAdjustment = del('/api/Pro/{ProjectID}/ProjectModelComponentAdjust/{ID}')

/** A record of any type that is pinned to the model, by the name of its list. */
export const getPinnedRecord = get.bare('/api/Pro/{ProjectID}/{list}/{ID}')
/** Links elements to a record. The name of the field depends on the record type. */
export const linkElements = put.anyState.apart('/api/Pro/{ProjectID}/{list}/{ID}/Relation')

/** The history of an issue. */
export const getFlows = get.bare('/api/Pro/{ProjectID}/BasicTaskFlow/record/{ID}', rows)
export const getFlowParticipants = get.bare('/api/Pro/{ProjectID}/BasicTaskFlow/{ID}/Participant', rows)

export const getComponentTasks = get('/api/Pro/{ProjectID}/ProjectTask/Component', rows)
export const getCodeTags = get.bare('/api/Pro/{ProjectID}/Global/QRCodeInfo/Tags', as<string[] | null>())
export const getMediaFiles = get('/api/Pro/{ProjectID}/ProjectOtherFile', rows)
/** The QR code of an element. */
export const addElementCode = post.apart('/api/Pro/{ProjectID}/QRCodeComponent')

export const countModelNotes = get('/api/Pro/{ProjectID}/ProjectModelViewport/Count', count)
export const addModelReply = post.apart('/api/Pro/{ProjectID}/ProjectModelCommentReply', as<ModelReply>())
export const deleteModelReply = del.anyState('/api/Pro/{ProjectID}/ProjectModelCommentReply/{ID}')

export const addClashReport = post.apart('/api/Pro/{ProjectID}/ProjectOptimizationproposal', as<ClashReport>())
export const addClash = post.apart('/api/Pro/{ProjectID}/ProjectOptimizationproposalDetail', as<Clash>())
export const editClash = put.apart('/api/Pro/{ProjectID}/ProjectOptimizationproposalDetail/{ID}')
export const deleteClash = del('/api/Pro/{ProjectID}/ProjectOptimizationproposalDetail/{ID}')
