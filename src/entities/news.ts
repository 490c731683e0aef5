import { day, markup, text } from './codecs'
import { defineEntity } from './entity'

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
