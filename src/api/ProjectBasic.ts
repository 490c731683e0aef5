/** The project itself. */
import { done, get, post, put } from './endpoint'

export const getProjectInfo = get('/api/Pro/ProjectInfo/{ProjectInfo_ID}')
export const setProjectInfo = put('/api/Pro/ProjectInfo/{ID}')
export const setProjectCode = post('/api/Pro/ProjectInfo/{ID}/ResetCode', done)
