/*
 * Defines the list, form and detail page of a project's video meetings. Meetings can be fetched
 * and added, but `crud` gets no function to edit or delete them. The single supported service is
 * filled in by `initial` and is also the only option in the form. `refuse` checks the times before
 * a meeting is saved.
 */
import { crud } from '@/api/crud'
import { addProjectCloudMeeting, getProjectCloudMeeting } from '@/api/NewVideoConference'
import { cloudMeeting } from '@/entities/cloudMeeting'
import { defineRecordArea } from '@/shapes/area/area'
import { line } from '@/shapes/area/fields'
import { addedBy, longField } from '@/shapes/blocks/blocks'
import MeetingTime from './parts/MeetingTime.vue'

/** The only supported service for video meetings. */
const service = '腾讯云会议'

export const meetings = defineRecordArea(cloudMeeting, {
  name: '',
  api: crud(getProjectCloudMeeting, addProjectCloudMeeting),
  pages: { folder: '/pages/WorkSpace/NewVideoConference', form: 'addNewVideoConference' },
  heading: 'Subject',
  list: {
    title: '视频会议',
    card: [
      {
        subject: 'Subject',
        state: ['MeetingStatus'],
        who: addedBy,
        rows: [['开始时间', 'StartTime']]
      }
    ],
    add: { text: '增加' }
  },
  // Has the same shape as a picked option, so the form starts with the service already chosen.
  initial: () => ({ OrzCloudMeetingClass: { UserID: '', UserName: service } }),
  form: () => [
    { code: 'Subject', label: '会议标题', placeholder: '请输入会议标题' },
    { code: 'OrzCloudMeetingClass', label: '会议类型', el: 'picks', list: [service] },
    { code: 'StartTime', label: '会议开始时间', el: 'date', timeType: 'datetime', startYear: 1950 },
    { code: 'EndTime', label: '会议结束时间', el: 'date', timeType: 'datetime', startYear: 1950 },
    line('Remark', '备注')
  ],
  // Compares the times as text, which follows the calendar as long as both have the same format.
  // Equal times are refused too: 09:00 to 09:00 gives the message, while 09:00 to 09:30 gives
  // false and passes.
  refuse: ({ values }) => (values.EndTime ?? '') <= (values.StartTime ?? '') && '结束时间应晚于开始时间',
  button: '保 存',
  detailTitle: '会议详情',
  blocks: [
    { subject: 'Subject', state: ['MeetingStatus'], part: MeetingTime },
    {
      rows: [
        ['会议类型', 'OrzCloudMeetingClass'],
        ['发起人', 'CreatedUserInfo'],
        longField('原因描述', 'ReasonDetail'),
        longField('备注', 'Remark')
      ]
    }
  ]
})
