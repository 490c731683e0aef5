import { day, text } from './codecs'
import { entity } from './entity'

/** What a project tells of itself, each menu entry with a category of its own. */
export const news = entity('ProjectNews', {
  Name: text,
  NewsCategory: text,
  /** The day that it is about, which is entered. */
  CreatedTime: day,
  Weather: text,
  /** Markup. */
  Content: text,
  CurrentTaskName: text
})
