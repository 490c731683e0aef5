import { type Codec, people, text } from './codecs'
import { defineEntity } from './entity'
import type { Person } from './user'

/** Selected people or departments. Stored as a list of objects, and in another field as a list of IDs. */
const linked = (idField: string, nameField: string, idsField: string): Codec<Person[]> => ({
  ...people,
  name: 'linked',
  read: raw => people.read(Array.isArray(raw) ? raw.map(one => ({ ...one, UserID: one.UserID || one[idField] })) : raw),
  write: list => list.map(({ UserID, UserName }) => ({ [idField]: UserID, [nameField]: UserName })),
  beside: list => ({ [idsField]: list.map(({ UserID }) => UserID) })
})

/** A stamp, and the people and departments that may use it for approvals. */
export const stamp = defineEntity('ProjectStampManage', {
  /** Set by the server. */
  NO: text,
  Name: text,
  ProjectDepartProjectStampManages: linked('ProjectDepart_ID', 'Name', 'DepartIDs'),
  ProjectStampManageUsers: linked('UserID', 'UserName', 'Members')
})
