/** Meetings and their minutes: who has read them, and who is reminded to. */
import { parseList } from '@/entities/json'
import { area, plainAreas } from '../../area'
import { throwHttpError } from '../../httpError'
import { type Row, table } from '../../rows'
import { urge } from '../../workflow/urge'

interface Minutes extends Row {
  Title: string
  /** JSON text of those who have read them. */
  Readable?: string
}
interface CloudMeeting extends Row {
  StartTime: string
  EndTime: string
  /** 0: still to come. */
  MeetingStatus: number
}
const minutes = table<Minutes>('ProjectMeetingSummary')

const minutesArea = area(minutes, {
  approval: { as: ['ProjectMeetingSummaries'] },
  actions: {
    'POST {ID}/Readed': ({ record, user }) => {
      const others = parseList<{ UserID: string }>(record.Readable).filter(({ UserID }) => UserID !== user.ID)
      return { data: minutes.update(record.ID, { Readable: JSON.stringify([...others, { UserID: user.ID }]) }) }
    },
    'POST {ID}/Reminders': ({ record, ...call }) => urge(call, record, [call.query('userID') ?? ''])
  }
})

export default [
  minutesArea,
  ...plainAreas('ProjectNotification', { order: 'CreatedTime desc' }),
  ...plainAreas('ProjectOnlineMeeting ProjectOnlineMeetingSignIn'),
  area(table<CloudMeeting>('ProjectCloudMeeting'), {
    beforeSave: ({ StartTime, EndTime }, _, old) =>
      EndTime <= StartTime ? throwHttpError('结束时间应晚于开始时间') : old ? undefined : { MeetingStatus: 0 }
  }),
  // Whoever is invited may come from outside.
  ...plainAreas('ProjectCurrencyMeeting', { isPublic: true }),
  ...plainAreas('ProjectCurrencyMeetingReadRecord', { isPublic: true, readOnly: true })
]
