/** An entry of a project's menu, as the server sends it. */
export interface WorkMenuItem {
  ID: string
  Icon?: string | null
  IsNavigation?: boolean
  IsNecessary?: boolean
  IsWorkMenu?: boolean
  /** Names the icon, and tells whether the app has a page for the entry. */
  ModuleKey: string
  Name: string
  /** JSON text of a list of consulting kinds, compared as it stands. */
  NavType?: string
  ParentName?: string
  ProjectState?: number
  ResultList?: string
  Sort?: number
  SysProjectNave_ID?: string
  SysProjectNave_Parent_ID?: string | null
  /** The token by which record pages filter their records. */
  Token: string
  /** "/WorkSpace/" and a folder, then perhaps "/" and the JSON text of fixed parameters; "#" is a group without a page. */
  Url: string
  /** A picture of the app's own, for an entry without a module key. */
  image?: string
  children?: WorkMenuItem[]
}
