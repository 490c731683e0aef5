import { type Codec, dateTime, day, people, text } from './codecs'
import { defineEntity, type RecordOf } from './entity'
import { parseList } from './json'
import { either } from './states'
import type { Person } from './user'

/** One person, with the file of their picture. Stored as an object, not as a list. */
const checker: Codec<Person[]> = {
  read: raw => parseList(typeof raw === 'string' ? `[${raw}]` : [raw ?? []].flat()),
  write: ([one]) => (one ? JSON.stringify(one) : null),
  show: people.show
}

/** A notice of faults found on the site. It needs one reply before the deadline. */
export const rectification = defineEntity('RectificationNotice', {
  Name: text,
  CheckDate: day,
  ReplyDeadline: day,
  CheckUsers: checker,
  /** Its document, as markup. */
  Description: text,
  ReplyContent: text,
  ReplyDateTime: dateTime,
  IsReply: either('未回复', '已回复'),
  CreatedBy: text
})
export type Rectification = RecordOf<typeof rectification.fields>
