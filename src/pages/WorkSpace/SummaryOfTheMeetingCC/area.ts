/*
 * Describes the minutes of project meetings, including who took part and who kept the record.
 * Members can be picked from the project's users or typed as text, while a record has one list for
 * both; an empty `UserID` marks those who were typed. `fill` splits that list into two form fields
 * and `complete` merges them again, with `names` and `peopleNamed` converting between people and
 * text.
 */
import { crud } from '@/api/crud'
import {
  addProjectMeetingSummary,
  deleteProjectMeetingSummary,
  editProjectMeetingSummary,
  getProjectMeetingSummary
} from '@/api/MeetingSummary'
import { meetingKinds, minutes, minutesSummary } from '@/entities/minutes'
import { archiveState } from '@/entities/summary'
import type { Person } from '@/entities/user'
import { defineRecordArea } from '@/shapes/area/area'
import { attachments, line, moment, paragraph } from '@/shapes/area/fields'
import { auditTabs } from '@/shapes/area/states'
import { addedBy, hideIfEmpty, longField } from '@/shapes/blocks/blocks'
import { defineSharedList } from '@/store/sharedLists'
import { useUser } from '@/store/user'
import { currentTime } from '@/utils/clock'
import Readers from './parts/Readers.vue'

/**
 * Has to be one of the characters at which `peopleNamed` splits, or joined names would come back
 * as a single person. So 甲、乙 is read as two people and shown as 甲，乙 the next time. Blanks around a
 * name are trimmed, and empty entries, such as the one after a trailing comma, are dropped.
 */
const separator = '，'
/** Users separate names with whatever comma their keyboard offers. */
const peopleNamed = (text: unknown): Person[] =>
  String(text ?? '')
    .split(/[,，、;；]/)
    .map(name => ({ UserID: '', UserName: name.trim() }))
    .filter(({ UserName }) => UserName)
/**
 * Loses the `UserID` of each person, so picked members must not go through it.
 */
const names = (people: readonly Person[]): string => people.map(({ UserName }) => UserName).join(separator)

/**
 * These records are headed by `Title`, so the form, the card and the detail block use that code
 * for the name of the meeting. The blocks for readers and content appear only if there are members
 * or text.
 */
export const projectMinutes = defineRecordArea(minutes, {
  name: '会议',
  api: crud(getProjectMeetingSummary, addProjectMeetingSummary, editProjectMeetingSummary, deleteProjectMeetingSummary),
  sharedList: defineSharedList('projectManagement', 'SET_MEETINGIST', 'MeetingList'),
  pages: { folder: '/pages/WorkSpace/SummaryOfTheMeetingCC', form: 'addSummaryOfTheMeetingCC' },
  heading: 'Title',
  list: {
    title: at => at.name,
    tabs: auditTabs,
    card: [
      {
        subject: 'Title',
        who: addedBy,
        rows: [hideIfEmpty('会议主题', 'Theme'), hideIfEmpty('会议时间', 'MeetingDate')]
      }
    ],
    add: { text: '增加' }
  },
  formOnly: ['SelectMeetingMembers', 'WriteMeetingMembers', 'RecorderNames', 'promoter'],
  // A function, so that each new form gets the time at which it is opened. The first kind of
  // meeting is preselected.
  initial: () => ({ MeetingType: meetingKinds[0], MeetingDate: currentTime().format('YYYY-MM-DD HH:mm'), promoter: useUser().UserName }),
  // Separates the members by `UserID`: those who have one return to the picker, the others to the
  // text field. The initiator is the user who created the record, not the one who edits it.
  fill: ({ MeetingMembers, Recorders, CreatedUserInfo }) => ({
    SelectMeetingMembers: MeetingMembers.filter(({ UserID }) => UserID),
    WriteMeetingMembers: names(MeetingMembers.filter(({ UserID }) => !UserID)),
    RecorderNames: names(Recorders),
    promoter: CreatedUserInfo.UserName
  }),
  // `promoter` is shown but disabled, as it follows from the user and isn't entered.
  form: () => [
    { code: 'Title', label: '会议名称', placeholder: '请输入' },
    line('Theme', '会议主题'),
    line('Address', '会议地点'),
    { code: 'MeetingType', label: '会议类型', el: 'picks', list: meetingKinds, required: false },
    moment('MeetingDate', '会议时间'),
    {
      code: 'SelectMeetingMembers',
      label: '选择成员',
      el: 'OrzMemberList',
      apiType: 'ProSysUser',
      required: false,
      title: '选择成员',
      placeholder: '请选择成员'
    },
    { code: 'WriteMeetingMembers', label: '会议成员', placeholder: '以逗号分隔人员名称', required: false },
    { code: 'RecorderNames', label: '记录人员', placeholder: '以逗号分隔人员名称', required: false },
    { code: 'promoter', label: '发起人', disabled: true, required: false },
    paragraph('Content', '会议内容'),
    attachments
  ],
  // `RecorderNames` and `promoter` are taken out of the values; the first returns as a list of
  // people. Typed members come before picked ones, so 甲,乙 and one picked user give three. Nothing
  // is merged: a person who is both typed and picked is listed twice. The token goes with new
  // minutes only.
  complete: ({ RecorderNames, promoter, ...values }, { at, editing }) => ({
    ...values,
    MeetingMembers: [...peopleNamed(values.WriteMeetingMembers), ...((values.SelectMeetingMembers ?? []) as Person[])],
    Recorders: peopleNamed(RecorderNames),
    ...(!editing && { NavToken: at.token })
  }),
  // Follows the name of the page, as the list title does, so both agree.
  detailTitle: at => `${at.name}详情`,
  menu: '其他',
  blocks: [
    {
      subject: 'Title',
      rows: [
        ['会议主题', 'Theme'],
        ['会议地点', 'Address'],
        ['会议类型', 'MeetingType'],
        ['会议时间', 'MeetingDate'],
        ['发起人', 'CreatedUserInfo'],
        archiveState
      ]
    },
    { when: ({ MeetingMembers }) => MeetingMembers.length, part: Readers },
    { when: ({ Content }) => Content, rows: [longField('会议内容', 'Content')] }
  ],
  approval: {
    table: 'ProjectMeetingSummaries',
    rows: minutesSummary
  }
})
