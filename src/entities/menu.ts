/** The fields of a menu entry that lead to its page, in either working mode. */
export interface MenuEntry {
  Name?: string
  /** "/WorkSpace/" and a folder, then perhaps "/" and the JSON text of fixed parameters; "#" is a group without a page. */
  Url: string
  /** The token by which record pages filter their records. The office's menus call it `NavToken`. */
  Token?: string
  NavToken?: string
  NavType?: string
  ProjectState?: number
}

/** An entry of the office's menu. Its ID parts the records that stand under it. */
export interface OfficeEntry extends MenuEntry {
  ID?: string
}

/** An entry of a project's menu, as the server sends it. */
export interface WorkMenuItem extends MenuEntry {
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
  ResultList?: string
  Sort?: number
  SysProjectNave_ID?: string
  SysProjectNave_Parent_ID?: string | null
  Token: string
  /** A picture of the app's own, for an entry without a module key. */
  image?: string
  children?: WorkMenuItem[]
}
