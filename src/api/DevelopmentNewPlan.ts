/** Project plans of the newer kind, each under a class. */
import { del, get, optional, post, put, rows } from './endpoint'

/** `null` if there is no plan of that name. */
export const getProjectNewPlanClass = get('/api/Pro/{ProjectInfo_ID}/ProjectNewPlanClass/TryGet', optional())
export const getNewProjectPlan = get.apart('/api/Pro/{ProjectInfo_ID}/ProjectNewPlan/New', rows)
export const AddProjectPlanNew = post('/api/Pro/{ProjectInfo_ID}/ProjectNewPlan/New')
export const setProjectPlanNew = put('/api/Pro/{ProjectInfo_ID}/ProjectNewPlan/New/{ID}')
export const UpdateIsMilestone = put.anyState('/api/Pro/{ProjectInfo_ID}/ProjectNewPlan/New/{id}')
export const deleteProjectPlanNew = del('/api/Pro/{ProjectInfo_ID}/ProjectNewPlan/New/{id}')
/** `num`: 0 up, 1 down; of the level 2 up, 3 down. */
export const SetMoveUpDown = post.bare('/api/Pro/{ProjectInfo_ID}/ProjectNewPlan/{id}/MoveUpDown/{num}?Neighbour_ID={neighbour}')
export const SetLevelUpDown = post.bare(
  '/api/Pro/{ProjectInfo_ID}/ProjectNewPlan/{id}/LevelUpDown/{num}?SeenState={parent}&Neighbour_ID={neighbour}'
)
