/** Meetings and their minutes, with the users who have read them, and reminders for the others. */
import { cloudMeeting } from '@/entities/cloudMeeting'
import { parseList } from '@/entities/json'
import { onlineMeeting } from '@/entities/meeting'
import { minutes as entity, minutesSummary } from '@/entities/minutes'
import { readSummary } from '@/entities/summary'
import { area, duringApproval, plainAreas, type RequestContext } from '../../area'
import { moment, now } from '../../clock'
import { throwHttpError } from '../../httpError'
import { type Row, table } from '../../rows'
import { mustBeAuthor } from '../../saving'
import { urge } from '../../workflow/urge'

interface Minutes extends Row {
  Title: string
  /** JSON text of the users who have read the minutes. */
  Readable?: string
}
interface Announced extends Row {
  BeginTime?: string
  EndTime?: string
}
interface SignIn extends Row {
  ProjectOnlineMeeting_ID: string
  /** As typed. */
  UserName?: string
  /** The account with this name. Missing if somebody else has signed in on the user's phone. */
  UserID?: string | null
}
interface CloudMeeting extends Row {
  StartTime: string
  EndTime: string
  MeetingStatus?: number
}
/**
 * A running meeting counts as ahead too, as there is no state of its own for it.
 */
const meetingStates = { ahead: 0, cancelled: 1, over: 2 }

const minutes = table<Minutes>('ProjectMeetingSummary')
const announced = table<Announced>(onlineMeeting.name)
const signIns = table<SignIn>('ProjectOnlineMeetingSignIn')

/** Sign-in is open only during the meeting. */
function checkSignIn({ ProjectOnlineMeeting_ID, UserName }: SignIn, { scope, user }: RequestContext): Partial<SignIn> {
  // The lookup is limited to the scope of the request, so the ID of a meeting in another project
  // gives 404 as well.
  const meeting = announced.find(ProjectOnlineMeeting_ID, scope) ?? throwHttpError('该会议不存在或已被删除', 404)
  const { BeginTime, EndTime } = meeting
  // Both ends are included: for a meeting from 09:00 to 10:00, sign-in still works at exactly
  // 10:00. If either time is missing, sign-in stays closed.
  const isRunning = BeginTime && EndTime && moment(BeginTime) <= now() && now() <= moment(EndTime)
  if (!isRunning) throwHttpError('不在签到时间范围内')
  // The names must match exactly; another spelling gives null. The sign-in is accepted in both
  // cases, but only a match links it to the account.
  return { UserID: UserName === user.UserName ? user.ID : null }
}

const minutesArea = area(minutes, {
  approval: { as: ['ProjectMeetingSummaries'], summary: readSummary(entity, minutesSummary) },
  actions: {
    'POST {ID}/Readed': duringApproval(({ record, user }) => {
      // Leaves out the user's own entry before adding it again at the end, so repeated reading
      // creates no duplicates: if A reads again, [A, B] becomes [B, A].
      const others = parseList<{ UserID: string }>(record.Readable).filter(({ UserID }) => UserID !== user.ID)
      return { data: minutes.update(record.ID, { Readable: JSON.stringify([...others, { UserID: user.ID }]) }) }
    }),
    'POST {ID}/Reminders': duringApproval(({ record, ...call }) => urge(call, record, [call.query('userID') ?? '']))
  }
})

export default [
  minutesArea,
  ...plainAreas('ProjectNotification', { order: 'CreatedTime desc' }),
  area(announced, {
    children: [
      [signIns, 'ProjectOnlineMeeting_ID'],
      [table('ProjectOnlineMeetingDynamic'), 'ProjectOnlineMeeting_ID']
    ],
    fields: onlineMeeting.fields,
    // Equal times are refused too. A meeting with only one of the times can be saved, but nobody
    // can sign in to it until both are set.
    beforeSave: ({ BeginTime, EndTime }) =>
      BeginTime && EndTime && moment(EndTime) <= moment(BeginTime) ? throwHttpError('结束时间应晚于开始时间') : undefined
  }),
  area(signIns, { guard: mustBeAuthor, beforeSave: checkSignIn }),
  area(table<CloudMeeting>(cloudMeeting.name), {
    computed: {
      // Only a cancellation is taken from the stored state. The other states follow from the clock
      // at each read, so no job has to update them when a meeting ends.
      MeetingStatus({ MeetingStatus, EndTime }) {
        if (MeetingStatus === meetingStates.cancelled) return meetingStates.cancelled
        // The start time plays no part. A meeting that ends at 10:00 is ahead up to and including
        // 10:00, and over after that.
        return moment(EndTime) < now() ? meetingStates.over : meetingStates.ahead
      }
    },
    fields: cloudMeeting.fields,
    // Compares the times as text, so both must be written in the same format. The negation
    // matters: a comparison with a missing time is false, so a meeting without a start or an end
    // is refused, unlike the announced meetings above. Rewriting it as EndTime <= StartTime would
    // let such a meeting through.
    beforeSave: ({ StartTime, EndTime }) => (!(EndTime > StartTime) ? throwHttpError('结束时间应晚于开始时间') : undefined)
  }),
  // People from outside the organisation can be invited, too.
  ...plainAreas('ProjectCurrencyMeeting', {
    publicBy: 'ID',
    children: [[table('ProjectCurrencyMeetingDynamic'), 'ProjectCurrencyMeeting_ID']]
  }),
  ...plainAreas('ProjectCurrencyMeetingReadRecord', { publicBy: 'ProjectCurrencyMeeting_ID', readOnly: true })
]
