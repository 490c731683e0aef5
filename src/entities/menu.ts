/** The fields of a menu entry that lead to its page, in either working mode. */
export interface MenuEntry {
  Name?: string
  /** "/WorkSpace/" and a folder, then perhaps "/" and the JSON text of fixed parameters. "#" or `null` is a group without a page. */
  Url: string | null
  /** The token by which record pages filter their records. The office's menus call it `NavToken`. */
  Token?: string
  NavToken?: string
  NavType?: string
  ProjectState?: number
}

/** An entry of the office's menu. Its ID groups the records below it. */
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
  /** The name of the icon, which also determines whether the app has a page for the entry. */
  ModuleKey: string
  Name: string
  /** JSON text of a list of consulting types. It is compared as text. */
  NavType?: string
  ParentName?: string
  ResultList?: string
  Sort?: number
  SysProjectNave_ID?: string
  SysProjectNave_Parent_ID?: string | null
  Token: string
  /** An image of the app, for an entry without a module key. */
  image?: string
  children?: WorkMenuItem[]
}
