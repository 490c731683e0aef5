/*
 * Describes notices that ask for defects to be put right, from the check to the reply. One area
 * serves several types of notice: the URL's `QSType`, `DateType` and `Sponsor` filter the list and
 * are written into what `complete` returns. Adding and editing need more than the plain endpoints,
 * so both calls are replaced. The reply isn't part of the form but a separate action, which
 * changes what the detail page shows.
 */
import { crud } from '@/api/crud'
import { addNotice, deleteNotice, getNoticeList, setNotice } from '@/api/RectificationNotice'
import { parseList } from '@/entities/json'
import { rectification } from '@/entities/rectification'
import { archiveState } from '@/entities/summary'
import { defineRecordArea } from '@/shapes/area/area'
import { attachments, date } from '@/shapes/area/fields'
import { addedBy, longField } from '@/shapes/blocks/blocks'
import { defineSharedList } from '@/store/sharedLists'
import { combineFilters, where } from '@/utils/where'
import { withIssues } from './parts/document'
import { reply } from './parts/reply'

/**
 * Kept in a constant because the replaced `edit` below still ends in this one.
 */
const api = crud(getNoticeList, addNotice, setNotice, deleteNotice)

export const notices = defineRecordArea(rectification, {
  // Each menu entry has its own type of notice.
  name: '',
  api: {
    ...api,
    /** The server finds the issues that were raised on the day of the check. */
    add: ({ project: ProjectInfo_ID }, notice) =>
      addNotice({
        BeginEndDate: [(notice as { CheckDate?: string }).CheckDate],
        RectificationNotice: { ConstructionUnit: '', ...notice, ProjectInfo_ID },
        ProjectState: 0,
        navtoken: ''
      }),
    // Fills the issues into the document before it is saved. `QSProblems` is parsed into a list
    // first, and a missing description counts as empty text. A description without the placeholder
    // passes through unchanged, so saving a filled document again doesn't insert the issues twice.
    edit: (at, id, notice) => {
      const { Description, QSProblems } = notice as { Description?: string; QSProblems?: unknown }
      return api.edit(at, id, { ...notice, Description: withIssues(Description ?? '', parseList(QSProblems)) })
    }
  },
  sharedList: defineSharedList('zj_project', 'SET_RECTIFICATIONLIST', 'RectificationList'),
  pages: { folder: '/pages/WorkSpace/RectificationNoticeParam', form: 'AddNotice' },
  list: {
    title: ({ name }) => name,
    card: [{ subject: 'Name', state: ['IsReply'], who: addedBy }],
    size: 8,
    // `QSType` and `DateType` are part of the filter even when the URL lacks them, then as empty
    // text. The condition for `Sponsor` is left out if it is missing or empty.
    where: ({ query: { QSType = '', DateType = '', Sponsor } }) =>
      combineFilters(where`QSType=${QSType}`, where`DateType=${DateType}`, Sponsor && where`Sponsor=${Sponsor}`)
  },
  // The picker is limited to one person by its radio type and needs the project of the page.
  form: ({ at }) => [
    { code: 'Name', label: '名称', placeholder: '请输入' },
    { code: 'CheckDate', label: '检查日期', el: 'date' },
    date('ReplyDeadline', '整改回复日期'),
    {
      code: 'CheckUsers',
      label: '检查人员',
      el: 'OrzMemberList',
      apiType: 'ProSysUser',
      ProjectID: at.project,
      type: 'radio',
      title: '选择人员',
      placeholder: '请选择',
      required: false
    },
    attachments
  ],
  // Compares the dates as text, which works as long as both are written year first with padded
  // numbers: 2024-05-09 is less than 2024-05-10. The same day is accepted, and so is a missing
  // deadline. Without a check date the comparison is with empty text, which nothing precedes.
  refuse: ({ values: { CheckDate = '', ReplyDeadline } }) => !!ReplyDeadline && ReplyDeadline < CheckDate && '整改回复日期不能早于检查日期',
  // An edited notice keeps its type. Only a new one gets the type from the URL.
  complete(values, { at }) {
    // The test is on the URL, not on an editing flag. Without `QSType` the spread adds nothing and
    // the values stay as they are; with it, all three are set together and win over the values.
    const { QSType, DateType, Sponsor } = at.query
    return { ...values, ...(QSType && { QSType, DateType, Sponsor }) }
  },
  blocks: [
    {
      subject: 'Name',
      state: ['IsReply'],
      rows: [['检查时间', 'CheckDate'], ['整改回复期限', 'ReplyDeadline'], ['检察人员', 'CheckUsers'], archiveState]
    },
    {
      // Hidden until the notice is answered, as there is no reply to show before.
      when: ({ IsReply }) => IsReply,
      rows: [['回复时间', 'ReplyDateTime'], longField('回复内容', 'ReplyContent')]
    }
  ],
  // `reply` stays in the menu after the answer, but its own `refuse` then stops it with a message.
  actions: ({ edit, remove }) => [edit, reply, remove],
  next: () => [reply]
})
