/** The project's stamps: who may use them, and the log of their use. */
import { parseList } from '@/entities/json'
import { now } from '../clock'
import { throwHttpError } from '../httpError'
import { organisationMembers, personText, projectMembers, projects, type User } from '../people'
import { newID, type Row, table } from '../rows'
import type { Instance } from './model'

interface Stamp extends Row {
  Name: string
  /** JSON text of a list with its picture. */
  AnnexFile: string
  Members?: string[]
  DepartIDs?: string[]
}

const stamps = table<Stamp>('ProjectStampManage')
const log = table('ActionLog')

/** Returns the stamps that the user may use: their own, and those of their departments in the project and the organisation. */
export function stampsOf(user: User, project: string): Stamp[] {
  const isMine = ({ UserID }: { UserID: string }) => UserID === user.ID
  const departs = [
    projectMembers.all(project).find(isMine)?.Projectepart_ID,
    organisationMembers.all(projects.scopeOf(project)).find(isMine)?.DepartID
  ]
  return stamps
    .all(project)
    .filter(
      ({ Members, DepartIDs }) => parseList(Members).includes(user.ID) || parseList<string>(DepartIDs).some(id => departs.includes(id))
    )
}

/** Logs the use of a stamp for an approval, and returns the JSON text of its picture. */
export function stamp(user: User, { InstanceName, ProjectInfo_ID = '' }: Instance, id: string): string {
  const { ID, AnnexFile } = stampsOf(user, ProjectInfo_ID).find(({ ID }) => ID === id) ?? throwHttpError('您不能使用该印章', 403)
  log.insert('', {
    ID: newID(),
    LogType: 5,
    TableName: 'ProjectStampManages',
    PrimaryKeyValue: ID,
    Text: InstanceName,
    ProjectInfo_ID,
    ProjectInfoName: projects.find(ProjectInfo_ID)?.Name,
    CreatedTime: now(),
    CreatedBy: user.ID,
    CreatedUserInfo: personText(user)
  })
  return AnnexFile
}
