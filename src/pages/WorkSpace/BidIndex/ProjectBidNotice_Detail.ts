/*
 * Shows the notice of an awarded tender from the record in the page's query. The winning price
 * stands out above the rows, the content is shown as rich text, and a missing participant or
 * content becomes a dash.
 */
import { day, money, text } from '@/entities/codecs'
import { defineSheet } from '@/shapes/sheet/sheet'
import { attached, madeBy, orDash, progress, recordOf } from './parts/facts'

export default defineSheet({
  title: '中标公告',
  load: recordOf,
  blocks: [
    { subject: 'Title', figures: [['中标价', 'WinningBidPrice', money()]] },
    {
      rows: [
        ['中标单位', 'Company'],
        ['参与方', ({ ProjectDepartInfo }) => orDash(text.read(ProjectDepartInfo))],
        ['公告内容', ({ Content }) => orDash(Content), 'rich'],
        madeBy,
        ['公告发布时间', 'ReleaseDate', day],
        ...progress
      ]
    },
    attached
  ]
})
