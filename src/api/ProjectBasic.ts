/** The project itself. */
import { done, get, postAction, put } from './endpoint'

/**
 * Reading takes the project's ID as `ProjectInfo_ID`; the two writes take it as `ID`.
 */
export const getProjectInfo = get('/api/Pro/ProjectInfo/{ProjectInfo_ID}')
export const setProjectInfo = put('/api/Pro/ProjectInfo/{ID}')
export const setProjectCode = postAction('/api/Pro/ProjectInfo/{ID}/ResetCode', done)
