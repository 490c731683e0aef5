/*
 * Defines the list and the form for a project's online meetings, with functions to add, edit and
 * delete them. The list is fetched for the current user, while a single meeting comes from an
 * endpoint of its own. `blocks` is empty, so this definition supplies no content for a detail
 * page.
 */
import { crud } from '@/api/crud'
import { addOnlineMeeting, deleteOnlineMeeting, editOnlineMeeting, getOnlineMeetingDetail, getProjectOnlineMeeting } from '@/api/QRmobile'
import { onlineMeeting } from '@/entities/meeting'
import { defineRecordArea } from '@/shapes/area/area'
import { attachments, paragraph } from '@/shapes/area/fields'
import { addedBy, hideIfEmpty } from '@/shapes/blocks/blocks'
import { defineSharedList } from '@/store/sharedLists'
import { useUser } from '@/store/user'
import Gist from '../parts/meetings/Gist.vue'

export const onlineMeetings = defineRecordArea(onlineMeeting, {
  name: '会议',
  api: {
    ...crud(getProjectOnlineMeeting, addOnlineMeeting, editOnlineMeeting, deleteOnlineMeeting),
    // Stands after the spread, so it takes precedence over any `find` that `crud` provides. The
    // endpoint expects the project under the name `ProjectID`.
    find: ({ project: ProjectID }, ID, options) => getOnlineMeetingDetail({ ProjectID, ID }, options)
  },
  sharedList: defineSharedList('QRmobile', 'SET_PROJECTONLINEMEETINGLIST', 'ProjectOnlineMeetingList'),
  pages: { folder: '/pages/WorkSpace/OnlineMeeting', form: 'AddOnlineMeeting' },
  list: {
    size: 15,
    // As a function, this reads the user when the query is built. A plain object would keep the
    // user from the time the module was loaded.
    query: () => ({ ID: useUser().UserID }),
    card: [
      {
        subject: 'Name',
        who: addedBy,
        rows: [['开始时间', 'BeginTime'], hideIfEmpty('会议地点', 'Location')],
        part: Gist
      }
    ]
  },
  // The theme, place, end time and process are marked as optional, so a meeting can be saved with
  // an open end.
  form: () => [
    { code: 'Name', label: '会议标题', placeholder: '请输入会议标题' },
    { code: 'Title', label: '会议主题', placeholder: '请输入会议主题', required: false },
    { code: 'Location', label: '会议地点', placeholder: '请输入会议地点', required: false },
    { code: 'BeginTime', label: '开始时间', el: 'date', timeType: 'datetime', startYear: 1950 },
    { code: 'EndTime', label: '结束时间', el: 'date', timeType: 'datetime', startYear: 1950, required: false },
    paragraph('Members', '参加人员'),
    paragraph('Description', '内容'),
    { code: 'Process', label: '会议流程', el: 'addFlow2', required: false },
    attachments
  ],
  // The form has no field for the project, so its ID is added from the page here.
  complete: (values, { at }) => ({ ...values, ProjectID: at.project }),
  formTitle: editing => (editing ? '修改' : '添加'),
  button: '保 存',
  edited: '修改成功',
  removal: { caption: '提示', title: '确定要删除吗' },
  removed: '删除成功！！',
  blocks: []
})
