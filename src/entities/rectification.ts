import { type Codec, day, flag, minute, people, text } from './codecs'
import { entity, type RecordOf } from './entity'
import { parseList } from './json'
import type { Person } from './user'

/** One person, held alone with the file of the picture. */
const checker: Codec<Person[]> = {
  read: held => parseList(typeof held === 'string' ? `[${held}]` : [held ?? []].flat()),
  write: ([one]) => (one ? JSON.stringify(one) : null),
  show: people.show
}

/** What a check of the site has found, to be put right and answered once by a day. */
export const rectification = entity('RectificationNotice', {
  Name: text,
  CheckDate: day,
  ReplyDeadline: day,
  CheckUsers: checker,
  /** Its document, as markup. */
  Description: text,
  ReplyContent: text,
  ReplyDateTime: minute,
  IsReply: flag,
  CreatedBy: text
})
export type Rectification = RecordOf<typeof rectification.fields>
