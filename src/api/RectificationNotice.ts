/** Rectification notices. */
import { as, type CallOptions, del, get, post, put, putOnce, rows } from './endpoint'

export const getNoticeList = get('/api/Pro/{ProjectInfo_ID}/RectificationNotice', rows)
export const addNotice = post('/api/Pro/{RectificationNotice.ProjectInfo_ID}/RectificationNotice/RectificationNoticeRelationQS')
export const setNotice = put('/api/Pro/{ProjectInfo_ID}/RectificationNotice/{ID}')
export const deleteNotice = del('/api/Pro/{projectID}/RectificationNotice/{id}')
export const addReply = putOnce('/api/Pro/{projectID}/RectificationNotice/{id}/Reply')

const template = get('/Config/document_js/{Template}', as<string>())
/** The script with the print template of a notice. The date in the URL prevents an outdated copy from the cache. */
export const getDocument = ({ Template, CheckDate }: { Template: string; CheckDate: string }, options?: CallOptions) =>
  template({ Template, _: Date.parse(CheckDate.replaceAll('-', '/')) }, options)
