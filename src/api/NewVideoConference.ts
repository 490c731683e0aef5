/** Video meetings. */
import { get, post, rows } from './endpoint'

/**
 * Listing and creating share one path, so both need `ProjectInfo_ID`.
 */
export const getProjectCloudMeeting = get('/api/Pro/{ProjectInfo_ID}/ProjectCloudMeeting', rows)
export const addProjectCloudMeeting = post('/api/Pro/{ProjectInfo_ID}/ProjectCloudMeeting')
