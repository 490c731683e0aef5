/** Who there is, and what belongs to whom. */
import { type Row, table } from './rows'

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

/** A person's place in a project or an organisation. */
export interface Member extends Row {
  UserID: string
  DepartID?: string
  RoleID?: string
}

export interface Organisation extends Row {
  Name: string
  /** Sees everything in it. */
  CreatedBy: string
}

export interface Project extends Row {
  Name: string
  /** The business line. */
  ProjectType?: number
}

export const users = table<User>('User')
export const organisations = table<Organisation>('SysOrganization')
export const organisationMembers = table<Member>('OrzMember')
/** Each lies under its organisation. */
export const projects = table<Project>('ProjectInfo')
export const projectMembers = table<Member>('ProjectMember')

const isAmong = (members: Member[], user: User): boolean => members.some(({ UserID }) => UserID === user.ID)

export const isCreator = (user: User, organisation: string | undefined): boolean => organisations.find(organisation)?.CreatedBy === user.ID

export const isInOrganisation = (user: User, organisation: string): boolean =>
  isCreator(user, organisation) || isAmong(organisationMembers.all(organisation), user)

export const organisationsOf = (user: User): Organisation[] => organisations.all().filter(({ ID }) => isInOrganisation(user, ID))

export const isInProject = (user: User, project: string): boolean =>
  isAmong(projectMembers.all(project), user) || isCreator(user, projects.scopeOf(project))

/** As records name a person. */
export const personText = ({ ID, UserName }: User): string => JSON.stringify({ UserID: ID, UserName })
