/** Plans and tasks, and what their approval needs. */
import type { WorkflowStep, WorkflowTemplate } from '@/entities/workflow'
import { del, done, get, listOf, post, put, rows } from './endpoint'

export const getPlanList = get.apart('/api/Pro/{id}/ProjectOther', rows)
export const getPlanDetail = get.bare('/api/Pro/{projectID}/ProjectOther/{id}')
export const AddProjectOther = post.apart('/api/Pro/{id}/ProjectOther?associateFlag={associateFlag}')
export const editProjectOther = put.apart('/api/Pro/{id}/ProjectOther/{ID}?associateFlag={associateFlag}')
export const deletePlan = del('/api/Pro/{projectID}/ProjectOther/{id}')
/** `people` are the IDs of the executors whom the confirm dialog has named, joined by commas. */
export const getPlanReminders = post.bare('/api/Pro/{id}/ProjectOther/{ID}/Reminders?SeenState={people}')
export const getLabels = get.bare('/api/Pro/{projectID}/ProjectOther/GetTags?navToken={NavToken}', listOf<string>())
/** Assign a task: the first to its executors, the second to other people. */
export const ReleaseTask = post.apart('/api/Pro/{projectID}/ProjectOther/{id}/TransferTask/2', done)
export const ReleaseTask1 = post.apart('/api/Pro/{projectID}/ProjectOther/{id}/TransferTask/1', done)
export const FinishTask = post.apart('/api/Pro/{projectID}/ProjectOther/{id}/CompleteTask', done)
export const ViewTask = get('/api/Pro/{projectID}/ProjectOther/{ID}/ViewTask')

export const ProjectOtherTaskReply = get.apart('/api/Pro/{projectID}/ProjectOtherTaskReply', rows)
export const SendProjectOtherTaskReply = post.apart('/api/Pro/{projectID}/ProjectOtherTaskReply')

/** `num`: 1 up, 0 down, unlike the plans. */
export const SetMoveUpDown = post.bare(
  '/api/Pro/{ProjectInfo_ID}/ProjectOther/{id}/MoveUpDown/{num}?navToken={navToken}&Neighbour_ID={neighbour}'
)
export const getPlanSystemNotice = get.bare('/api/SystemNotice/RecordID/{ID}', rows)

/** `id` is the token of the menu entry. */
export const getSystemWorkFlowTemplate = get('/api/SystemWorkFlowTemplate/{id}/Get', listOf<WorkflowTemplate>())
export const getTemplateStep = post.apart('/api/SystemWorkFlowTemplate/TemplateStep/{id}', listOf<WorkflowStep>())
