/*
 * Defines the list, the form and the requests for briefings. The name of the menu entry runs
 * through all of it: it is the title of the list, the condition for its rows, the type stored with
 * a new record and a part of the form's title. The project of the page limits the lookup by ID and
 * is stored with each saved record.
 */
import { crud } from '@/api/crud'
import {
  addProjectCurrencyMeeting,
  deleteProjectCurrencyMeeting,
  editProjectCurrencyMeeting,
  getClarificaiton,
  getProjectCurrencyMeeting
} from '@/api/QRmobile'
import { clarification } from '@/entities/meeting'
import { defineRecordArea } from '@/shapes/area/area'
import { attachments, paragraph } from '@/shapes/area/fields'
import { addedBy, hideIfEmpty } from '@/shapes/blocks/blocks'
import { defineSharedList } from '@/store/sharedLists'
import { useUser } from '@/store/user'
import { where } from '@/utils/where'
import Gist from '../parts/meetings/Gist.vue'

/** Each menu entry with this page has its own type of briefing, which is named like the entry. */
export const clarifications = defineRecordArea(clarification, {
  name: '交底',
  api: {
    ...crud(getProjectCurrencyMeeting, addProjectCurrencyMeeting, editProjectCurrencyMeeting, deleteProjectCurrencyMeeting),
    // Users who scan the QR code may not belong to the project.
    find: ({ project: ProjectID }, ID, options) => getClarificaiton({ ProjectID, ID }, options)
  },
  sharedList: defineSharedList('QRmobile', 'SET_CLARIFICAITIONLIST', 'clarificaitonList'),
  pages: { folder: '/pages/WorkSpace/Clarificaiton', form: 'AddClarificaiton' },
  heading: 'Title',
  list: {
    title: at => at.name,
    size: 15,
    // The user is read at each query, not when this module loads, since the store may not be ready
    // by then.
    query: () => ({ ID: useUser().UserID }),
    // This must be the same value that `complete` stores, or new records would be missing from
    // their own list.
    where: at => where`MeetingType=${at.name}`,
    card: [
      {
        subject: 'Title',
        who: addedBy,
        rows: [hideIfEmpty('类别', 'Subtitle'), hideIfEmpty('时间', 'MeetingTime')],
        part: Gist
      }
    ]
  },
  form: ({ at }) => [
    { code: 'Title', label: '标题', placeholder: '请输入标题，限20个字', maxlength: 20 },
    { code: 'Subtitle', label: '类别', placeholder: '请输入类别', maxlength: 20, required: false },
    { code: 'MeetingTime', label: '时间', el: 'date', timeType: 'datetime', startYear: 2020, required: false },
    paragraph('Members', '参加人员'),
    {
      code: 'Executor',
      label: '执行人',
      el: 'OrzMemberList',
      apiType: 'ProSysUser',
      ProjectID: at.project,
      required: false,
      title: '选择人员',
      placeholder: '请选择'
    },
    attachments,
    { code: 'Remark', label: '内容', el: 'textArea', placeholder: '请输入内容……', required: false }
  ],
  // Only a new record gets its type here. When editing, the spread of `false` adds nothing, so the
  // name of the current entry doesn't overwrite the type.
  complete: (values, { at, editing }) => ({
    ...values,
    ProjectID: at.project,
    ...(!editing && { MeetingType: at.name })
  }),
  // The parentheses matter: without them, the name would follow only 添加, and the title for editing
  // would be just 编辑.
  formTitle: (editing, at) => (editing ? '编辑' : '添加') + at.name,
  button: '保 存',
  edited: '修改成功',
  blocks: []
})
