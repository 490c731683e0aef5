/** Video meetings. */
import { get, rows } from './endpoint'

export const getProjectCloudMeeting = get.bare('/api/Pro/{ProjectInfo_ID}/ProjectCloudMeeting', rows)
