/** Users, organisations and memberships. */
import type { ProjectItem } from '@/entities/project'
import type { LoginUserInfo } from '@/entities/user'
import { noID, type Row, table } from './rows'

export interface User extends Row {
  UserName: string
  Phone?: string
  Email?: string
  Position?: string
  /** JSON text of the avatar's file. */
  Avatar?: string
  /** JSON text of a list of files; the first is the signature. */
  SignPictures?: string
  LastLoginTime?: string
}

/** A member of a project or an organisation. */
export interface Member extends Row {
  UserID: string
  /** Only for members of an organisation. */
  DepartID?: string
  RoleID?: string
  /** Only for members of a project. */
  Projectepart_ID?: string
  ProjectRole_ID?: string
}

interface Named extends Row {
  Name: string
}

interface Organisation extends Named {
  /** The ID of the creator, who may see everything in the organisation. */
  CreatedBy: string
}

export interface Project extends ProjectItem {
  /** The business line. */
  ProjectType: number
  CreatedBy: string
  CreatedTime: string
}

export const users = table<User>('User')
export const organisations = table<Organisation>('SysOrganization')
export const organisationMembers = table<Member>('OrzMember')
/** The scope of departments and roles is their organisation. */
export const departs = table<Named>('OrzDepart')
export const roles = table<Named>('OrzRole')
/** The scope of a project is its organisation. */
export const projects = table<Project>('ProjectInfo')
export const projectMembers = table<Member>('ProjectMember')

/** The fields of a project that the rest of its organisation may see, to refer to it. */
export const projectLabel = ({ ID, Name }: Project): Pick<Project, 'ID' | 'Name'> => ({ ID, Name })

const isAmong = (members: Member[], user: User): boolean => members.some(({ UserID }) => UserID === user.ID)

export const isCreator = (user: User, organisation: string | undefined): boolean => organisations.find(organisation)?.CreatedBy === user.ID

export const isInOrganisation = (user: User, organisation: string): boolean =>
  isCreator(user, organisation) || isAmong(organisationMembers.all(organisation), user)

export const organisationsOf = (user: User): Organisation[] => organisations.all().filter(({ ID }) => isInOrganisation(user, ID))

export const isInProject = (user: User, project: string): boolean =>
  isAmong(projectMembers.all(project), user) || isCreator(user, projects.scopeOf(project))

/** Whether the user may read the records of a project or an organisation. Records without an owner are open to all. */
export const mayEnter = (user: User, scope: string): boolean =>
  !scope || scope === noID || isInProject(user, scope) || isInOrganisation(user, scope)

/** Returns the fields of a person that other users may see. */
export function findPerson(id: string): Partial<User> & { UserID: string } {
  const { UserName, Phone, Email, Avatar, Position } = users.find(id) ?? ({} as Partial<User>)
  return { UserID: id, UserName, Phone, Email, Avatar, Position }
}

/** Returns a person in the format of the records: JSON text with ID and name. */
export const personText = ({ ID, UserName }: User): string => JSON.stringify({ UserID: ID, UserName })

/** Returns a user's department and role in an organisation, as far as they are known. */
export function membershipOf({ ID }: Pick<User, 'ID'>, organisation: string | undefined): { depart?: Named; role?: Named } {
  const member = organisationMembers.all(organisation).find(({ UserID }) => UserID === ID)
  return { depart: departs.find(member?.DepartID), role: roles.find(member?.RoleID) }
}

/** Returns the user data for the response to a login, with the department and role in the user's first organisation. */
export function loginInfo(user: User): Omit<LoginUserInfo, 'OrganizationsID'> {
  const { ID: UserID, UserName, Email, Phone, Avatar, SignPictures, LastLoginTime } = user
  const Organizations = organisationsOf(user).map(({ ID, Name }) => ({ ID, Name }))
  const OrzID = Organizations[0]?.ID
  const { depart, role } = membershipOf(user, OrzID)
  return {
    UserID,
    UserName,
    Email,
    Phone,
    Avatar,
    SignPictures,
    LastLoginTime,
    OrzID,
    Organizations,
    OrzDepart: depart && { DepartID: depart.ID, DepartName: depart.Name },
    OrzRole: role && { RoleID: role.ID, RoleName: role.Name }
  }
}
