/** Users and the members of organisations and projects. */

export interface NamedID {
  ID: string
  Name: string
}

/** A person in the format of the records. */
export interface Person {
  UserID: string
  UserName: string
}

/** The logged-in user, from the response to the login. The token is stored separately, in the phone's secure storage. */
export interface LoginUserInfo extends Person {
  Email?: string
  Phone?: string
  LastLoginTime?: string
  /** JSON text of the avatar's file. */
  Avatar?: string
  /** JSON text of a list of files; the first is the user's signature. */
  SignPictures?: string
  Roles?: unknown
  /** The default organisation. */
  OrzID?: string
  Organizations?: NamedID[]
  /** The ID of the first one in `Organizations`, or an empty string. */
  OrganizationsID: string
  OrzDepart?: { DepartID: string; DepartName: string }
  OrzRole?: { RoleID: string; RoleName: string }
}

/** A member of an organisation. */
export interface OrzMember extends Person {
  /** JSON text of the avatar's file. */
  Avatar?: string
  DepartID?: string
  DirectSuperior_UserName?: string
  [field: string]: unknown
}

/** Returns a member's role and department in a project: "安全监理工程师 · 安全监理组". */
export const placeOf = ({ ProjectRole, Projectepart }: Pick<ProjectMember, 'ProjectRole' | 'Projectepart'>): string =>
  [ProjectRole?.Name, Projectepart?.Name].filter(Boolean).join(' · ')

/** A member of a project. */
export interface ProjectMember {
  ID: string
  /** Missing if the account was deleted. */
  SysUser?: (Person & { Avatar?: string; Phone?: string | null }) | null
  /** The department that the member works in. */
  Projectepart?: NamedID | null
  ProjectRole?: NamedID | null
  CreatedTime?: string
  CreatedUserInfo?: unknown
  [field: string]: unknown
}
/** A member who can log in, and thus be responsible for something. */
export type ActiveMember = ProjectMember & { SysUser: NonNullable<ProjectMember['SysUser']> }
export const isActive = (member: ProjectMember): member is ActiveMember => Boolean(member.SysUser)
