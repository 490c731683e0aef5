/** Minutes of meetings. */
import { type AnyRecord, as, del, get, post, postAnytime, put, rows } from './endpoint'

export const getProjectMeetingSummary = get('/api/Pro/{ProjectInfo_ID}/ProjectMeetingSummary', rows)
export const addProjectMeetingSummary = post.apart('/api/Pro/{ProjectInfo_ID}/ProjectMeetingSummary')
export const editProjectMeetingSummary = put.apart('/api/Pro/{ProjectInfo_ID}/ProjectMeetingSummary/{ID}')
/**
 * The record sits one level down, in the data field of the reply.
 */
export const ReadedProjectMeetingSummary = postAnytime.anyState(
  '/api/Pro/{ProjectInfo_ID}/ProjectMeetingSummary/{ID}/Readed',
  as<{ data: AnyRecord }>()
)
/**
 * The placeholder is UserID although the query parameter it fills is userID. Both the meeting and
 * the person are in the URL.
 */
export const getPlanReminders = post.anyState.bare('/api/Pro/{ProjectInfo_ID}/ProjectMeetingSummary/{ID}/Reminders?userID={UserID}')
export const deleteProjectMeetingSummary = del('/api/Pro/{ProjectInfo_ID}/ProjectMeetingSummary/{id}')
