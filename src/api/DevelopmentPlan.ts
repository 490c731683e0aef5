/** Project plans. */
import { del, done, get, post, postAction, put, rows } from './endpoint'

export const getProjectPlan = get.apart('/api/Pro/{ProjectInfo_ID}/ProjectPlan/New', rows)
export const AddProjectPlanNew = post('/api/Pro/{ProjectInfo_ID}/ProjectPlan/New')
export const AddNewCreatePlans = postAction('/api/Pro/{ProjectInfo_ID}/ProjectPlan/New/NewCreatePlans', done)
export const setProjectPlanNew = put('/api/Pro/{ProjectInfo_ID}/ProjectPlan/New/{ID}')
export const UpdateIsMilestone = put.anyState('/api/Pro/{ProjectInfo_ID}/ProjectPlan/New/{id}')
export const deleteProjectPlanNew = del('/api/Pro/{ProjectInfo_ID}/ProjectPlan/New/{id}')
/** `num`: 0 up, 1 down; of the level 2 up, 3 down. */
export const SetMoveUpDown = post.bare('/api/Pro/{ProjectInfo_ID}/ProjectPlan/{id}/MoveUpDown/{num}?Neighbour_ID={neighbour}')
export const SetLevelUpDown = post.bare(
  '/api/Pro/{ProjectInfo_ID}/ProjectPlan/{id}/LevelUpDown/{num}?SeenState={parent}&Neighbour_ID={neighbour}'
)
/** The tasks of a plan: `id` is the plan, `ID` the task. */
export const EditWorkSpace = put('/api/Pro/{ProjectInfo_ID}/ProjectPlan/{id}/Other/{ID}')
export const deleteWorkSpace = del('/api/Pro/{ProjectInfo_ID}/ProjectPlan/{id}/Other/{ID}')

/** `person` is the ID of the responsible user whom the confirm dialog has named. */
export const UrgeWorkSpace = post.bare('/api/Pro/{ProjectInfo_ID}/ProjectOther/{id}/RemindersPrincipal?SeenState={person}')
