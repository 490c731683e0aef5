/** Clarifications, meetings, certified workers and safety checks. */
import type { AssessTemplate } from '@/entities/assessment'
import type { ProjectMember } from '@/entities/user'
import { del, delWithBody, get, listOf, maybeRecord, post, put, rows } from './endpoint'

/**
 * The calls for these meetings take the project as `ProjectID`, except the two deletions, which
 * take `ProjectInfo_ID`.
 */
export const getProjectCurrencyMeeting = get('/api/Pro/{ProjectID}/ProjectCurrencyMeeting', rows)
/**
 * Reads through /api/Public/, as do the dynamics and the read records below. The list of meetings
 * and all writes go through /api/Pro/.
 */
export const getClarificaiton = get('/api/Public/{ProjectID}/ProjectCurrencyMeeting/{ID}')
export const addProjectCurrencyMeeting = post('/api/Pro/{ProjectID}/ProjectCurrencyMeeting')
export const editProjectCurrencyMeeting = put('/api/Pro/{ProjectID}/ProjectCurrencyMeeting/{ID}')
export const deleteProjectCurrencyMeeting = del('/api/Pro/{ProjectInfo_ID}/ProjectCurrencyMeeting/{ID}')
export const getCurrencyMeetingDynamic = get('/api/Public/{ProjectID}/ProjectCurrencyMeetingDynamic', rows)
export const addMeetingDynamic = post('/api/Pro/{ProjectID}/ProjectCurrencyMeetingDynamic')
export const deleteMeetingDynamic = del.anyState('/api/Pro/{ProjectInfo_ID}/ProjectCurrencyMeetingDynamic/{ID}')
export const getCurrencyMeetingReadRecord = get('/api/Public/{ProjectID}/ProjectCurrencyMeetingReadRecord', rows)

/**
 * Online meetings follow the pattern of the group above and add sign-ins. Here all paths, reads
 * included, lie under /api/Pro/.
 */
export const getProjectOnlineMeeting = get('/api/Pro/{ProjectID}/ProjectOnlineMeeting', rows)
export const getOnlineMeetingDetail = get.bare('/api/Pro/{ProjectID}/ProjectOnlineMeeting/{ID}')
export const addOnlineMeeting = post('/api/Pro/{ProjectID}/ProjectOnlineMeeting')
export const editOnlineMeeting = put('/api/Pro/{ProjectID}/ProjectOnlineMeeting/{ID}')
/**
 * Uses `delWithBody`, while the meetings above are deleted with `del`, so the two calls are not
 * interchangeable.
 */
export const deleteOnlineMeeting = delWithBody('/api/Pro/{ProjectID}/ProjectOnlineMeeting/{ID}')
export const getOnlineMeetingSignIn = get('/api/Pro/{ProjectID}/ProjectOnlineMeetingSignIn', rows)
/**
 * Signing in takes the project as `ProjectInfo_ID`, reading the sign-ins takes it as `ProjectID`.
 */
export const MeetingSignIn = post('/api/Pro/{ProjectInfo_ID}/ProjectOnlineMeetingSignIn')
export const getOnlineMeetingDynamic = get('/api/Pro/{ProjectID}/ProjectOnlineMeetingDynamic', rows)
export const addOnlineMeetingDynamic = post('/api/Pro/{ProjectID}/ProjectOnlineMeetingDynamic')
export const deleteOnlineMeetingDynamic = del.anyState('/api/Pro/{ProjectInfo_ID}/ProjectOnlineMeetingDynamic/{ID}')

/**
 * The project's key changes within this group: `ProjectID` for the list, `ProjectInfo_ID` for
 * adding and editing, `projectID` for deleting. The safety checks below do the same, and their
 * detail also takes `projectID`.
 */
export const getProjectWorker = get('/api/Pro/{ProjectID}/ProjectWorker', rows)
export const addProjectWorker = post('/api/Pro/{ProjectInfo_ID}/ProjectWorker', maybeRecord)
export const editProjectWorker = put('/api/Pro/{ProjectInfo_ID}/ProjectWorker/{ID}')
export const delProjectWorker = del('/api/Pro/{projectID}/ProjectWorker/{ID}')

export const getProjectSaveAssess = get('/api/Pro/{ProjectID}/ProjectSaveAssess', rows)
export const getProjectSaveAssessDetail = get.bare('/api/Pro/{projectID}/ProjectSaveAssess/{ID}')
export const addProjectSaveAssess = post('/api/Pro/{ProjectInfo_ID}/ProjectSaveAssess')
export const editProjectSaveAssess = put('/api/Pro/{ProjectInfo_ID}/ProjectSaveAssess/{ID}')
export const delProjectSaveAssess = del('/api/Pro/{projectID}/ProjectSaveAssess/{ID}')
/**
 * Template is a fixed word in the place where the detail has the `ID` of a check.
 */
export const getTemplate = get('/api/Pro/{projectID}/ProjectSaveAssess/Template', listOf<AssessTemplate>())
/**
 * Versions have a path of their own beside the checks, and here reading and adding both take
 * `ProjectID`.
 */
export const getProjectSaveAssessVersion = get('/api/Pro/{ProjectID}/ProjectSaveAssessVersion', rows)
export const addProjectSaveAssessVersion = post('/api/Pro/{ProjectID}/ProjectSaveAssessVersion', maybeRecord)

/**
 * Keep the segment `Gobal` as it is spelled: other calls under /api/Orz/ use it too.
 */
export const sysUserInfo = get('/api/Pro/Gobal/{id}/Member', listOf<ProjectMember>())
