import { type Codec, people, text } from './codecs'
import { defineEntity } from './entity'
import type { Person } from './user'

/** Picked people or departments, kept as records, and their IDs once more in a list of their own. */
const linked = (idField: string, nameField: string, idsField: string): Codec<Person[]> => ({
  ...people,
  name: 'linked',
  read: raw => people.read(Array.isArray(raw) ? raw.map(one => ({ ...one, UserID: one.UserID || one[idField] })) : raw),
  write: list => list.map(({ UserID, UserName }) => ({ [idField]: UserID, [nameField]: UserName })),
  beside: list => ({ [idsField]: list.map(({ UserID }) => UserID) })
})

/** A seal, and who may put it under an approval. */
export const stamp = defineEntity('ProjectStampManage', {
  /** The server numbers them. */
  NO: text,
  Name: text,
  ProjectDepartProjectStampManages: linked('ProjectDepart_ID', 'Name', 'DepartIDs'),
  ProjectStampManageUsers: linked('UserID', 'UserName', 'Members')
})
