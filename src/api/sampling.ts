/** Witnessed samples. */
import { del, get, post, put, rows } from './endpoint'

export const getSampleList = get('/api/Pro/{ProjectInfo_ID}/ProjectSampleTestimony', rows)
export const addSample = post('/api/Pro/{ProjectInfo_ID}/ProjectSampleTestimony')
/** Also marks the sample as sent for testing. */
export const setSample = put('/api/Pro/{ProjectInfo_ID}/ProjectSampleTestimony/{ID}')
export const deleteSample = del('/api/Pro/{ProjectInfo_ID}/ProjectSampleTestimony/{id}')
