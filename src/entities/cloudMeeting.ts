import { dateTime, related, text } from './codecs'
import { defineEntity, type RecordOf } from './entity'
import { states } from './states'

/** A video meeting on an outside service. */
export const cloudMeeting = defineEntity('ProjectCloudMeeting', {
  Subject: text,
  MeetingStatus: states(['未开始', '已取消', '已结束'], ['s0', 's2', 's3']),
  StartTime: dateTime,
  EndTime: dateTime,
  // The form has the name of the service, but not the ID that it has on the server.
  OrzCloudMeetingClass: { ...related(), write: ({ UserName: Name }) => (Name ? { Name } : null) },
  ReasonDetail: text,
  Remark: text
})
export type CloudMeeting = RecordOf<typeof cloudMeeting.fields>
