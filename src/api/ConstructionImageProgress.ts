/** Buildings and their progress by month. */
import { delWithBody, done, get, getOnce, maybeRecord, post, rows } from './endpoint'

export const getProjectBuilding = get('/api/Pro/{ProjectInfo_ID}/ProjectBuilding', rows)
export const addProjectBuilding = post('/api/Pro/{ProjectInfo_ID}/ProjectBuilding')
/**
 * The building goes into the path as lower-case id, as in MoveUpProjectBuilding.
 */
export const deleteProjectBuilding = delWithBody('/api/Pro/{ProjectInfo_ID}/ProjectBuilding/{id}')
/** `DownUp`: MoveUp or MoveDown. */
export const MoveUpProjectBuilding = getOnce.bare('/api/Pro/{ProjectInfo_ID}/ProjectBuilding/{id}/{DownUp}?Neighbour_ID={neighbour}', done)

/**
 * The URL names just the project, so the building that the progress belongs to has to be given in
 * the body.
 */
export const addProjectBuildingProgress = post.apart('/api/Pro/{ProjectInfo_ID}/ProjectBuildingProgress', maybeRecord)
