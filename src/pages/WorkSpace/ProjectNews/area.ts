/*
 * Describes project news as a record area that serves several categories with one definition. The
 * name of the menu entry titles the list, filters it, and is stored in each new record, which ties
 * the three together.
 */
import { crud } from '@/api/crud'
import { addProjectNews, deleteProjectNews, getProjectNews, putProjectNews } from '@/api/ProjectNews'
import { news, newsSummary } from '@/entities/news'
import { archiveState } from '@/entities/summary'
import { defineRecordArea } from '@/shapes/area/area'
import { attachments, date, line, richParagraph } from '@/shapes/area/fields'
import { hideIfEmpty } from '@/shapes/blocks/blocks'
import { defineSharedList } from '@/store/sharedLists'
import { where } from '@/utils/where'

/** Each menu entry with this page is a category, which is named like the entry. */
export const projectNews = defineRecordArea(news, {
  name: '',
  api: crud(getProjectNews, addProjectNews, putProjectNews, deleteProjectNews),
  sharedList: defineSharedList('PersonMid', 'SET_MESSAGENOTICELIST', 'MessageNoticeList'),
  pages: { folder: '/pages/WorkSpace/ProjectNews', form: 'AddProjectNews' },
  list: {
    title: at => at.name,
    size: 20,
    // This must compare with the same name that `complete` stores, or new records would not appear
    // in the list they were added from.
    where: at => where`NewsCategory=${at.name}`,
    card: [
      {
        subject: 'Name',
        who: ['CreatedUserInfo', 'CreatedTime'],
        rows: [hideIfEmpty('当前步骤', 'CurrentTaskName')]
      }
    ],
    empty: '暂无相关数据'
  },
  // The content can be written only while adding; when editing, its entry is false.
  form: ({ editing }) => [
    { code: 'Name', label: '名称', placeholder: '请输入' },
    date('CreatedTime', '时间'),
    line('Weather', '天气'),
    !editing && richParagraph('Content', '内容'),
    attachments
  ],
  // The category and the token are set for new records only, so an edit doesn't move a record to
  // the entry it was opened from. `Receiver` is an empty list as JSON text, both when adding and
  // when editing.
  complete: (values, { at, editing }) => ({ ...values, Receiver: '[]', ...(!editing && { NewsCategory: at.name, NavToken: at.token }) }),
  button: '确定',
  back: { edited: 2 },
  detailTitle: '详情',
  blocks: [
    { subject: 'Name', who: ['CreatedUserInfo', 'CreatedTime'], rows: [['天气', 'Weather'], archiveState] },
    { title: '内容', rich: 'Content' }
  ],
  approval: {
    table: 'ProjectNews',
    rows: newsSummary
  },
  // `start` is a list and may hold several actions or none, hence the spread.
  actions: ({ edit, start, remove }) => [edit, ...start, remove]
})
