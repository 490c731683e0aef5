import { day, markup, text } from './codecs'
import { defineEntity } from './entity'

/** News of a project. Each menu entry has a category of its own. */
export const news = defineEntity('ProjectNews', {
  Name: text,
  NewsCategory: text,
  /** The day that it is about, which is entered. */
  CreatedTime: day,
  Weather: text,
  Content: markup,
  CurrentTaskName: text
})
