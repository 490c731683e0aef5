import { day, markup, text } from './codecs'
import { defineEntity, type RecordOf } from './entity'
import { toText } from './markup'
import { archiveState, type SummaryField } from './summary'

/** News about a project. Each menu entry has its own category. */
export const news = defineEntity('ProjectNews', {
  Name: text,
  NewsCategory: text,
  /** The day of the event. The user enters it. */
  CreatedTime: day,
  Weather: text,
  Content: markup,
  CurrentTaskName: text
})
export type News = RecordOf<typeof news.fields>

const multiline: typeof markup = { ...markup, show: toText }

/** What the approvers of news read. */
export const newsSummary: SummaryField<News>[] = [
  ['名称', 'Name'],
  archiveState,
  ['创建时间', 'CreatedTime'],
  ['内容', 'Content', multiline]
]
