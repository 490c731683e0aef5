/** The people of the organisations, as the server names them. */

export interface NamedID {
  ID: string
  Name: string
}

/** A person as records carry one. */
export interface Person {
  UserID: string
  UserName: string
}

/** The logged-in user, as the login answers. The token is kept apart, in the phone's protected store. */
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
  /** The first of `Organizations`, or the empty text. */
  OrganizationsID: string
  OrzDepart?: { DepartID: string; DepartName: string }
  OrzRole?: { RoleID: string; RoleName: string }
}

/** A person as the organisation's member. */
export interface OrzMember extends Person {
  /** JSON text of the avatar's file. */
  Avatar?: string
  DepartID?: string
  DirectSuperior_UserName?: string
  [field: string]: unknown
}

/** A member's role and department in a project: "安全监理工程师 · 安全监理组". */
export const placeOf = ({ ProjectRole, Projectepart }: Pick<ProjectMember, 'ProjectRole' | 'Projectepart'>): string =>
  [ProjectRole?.Name, Projectepart?.Name].filter(Boolean).join(' · ')

/** A person's place in a project. */
export interface ProjectMember {
  ID: string
  SysUser: Person & { Avatar?: string; Phone?: string | null }
  /** The department that the member works in. */
  Projectepart?: NamedID | null
  ProjectRole?: NamedID | null
  CreatedTime?: string
  CreatedUserInfo?: unknown
  [field: string]: unknown
}
