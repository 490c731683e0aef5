/**
 * What the client hands over to the library with `start`: its server and user, and what only the client can do for its pages.
 * In a plain browser the latter is missing, and the library does the same in ways of its own.
 */
import type { Session } from '@/runtime/webview'
import type { Menus, Rights } from './menus'

type Kind = 'error' | 'success' | 'warning'

/** Rows of the first sheet of a spreadsheet, each by the names in its first row. */
export type SheetReader = (file: Blob) => Promise<Record<string, unknown>[]>

export interface Host {
  /** The project that is open in the client. */
  ProjectID?: string
  menus?: Menus
  /** The user's rights in the project, and in the organisation. */
  OtherNav?: Rights
  Orz_UserMenuKey?: Rights
  /** Projects are opened in tabs of their own. */
  openProjectType?: 'newTab'
  /** Tells something at the edge of the client, whatever page is open in it. */
  Mes?(kind: Kind, title: string, text: string): void
  /** Show a stored file in a window of the client. */
  tool?: Partial<Record<'FilePreview' | 'VideoPreview' | 'PicPreview', (FileID: string) => void>>
  /** The plug-in that opens office files in the program of the user's own computer, which obeys only who knows its token. */
  webOffice?: { token: string }
  /** The picture with which the user signs. */
  signature?: string
  /** Knows more kinds of spreadsheets than the library. */
  readSheet?: SheetReader
}

/** The server and its user. Pages in frames ask for them. */
export const session: Session = { BaseUrl: '', token: '' }

export const host: Host = {}
const reported = new Set<keyof Host>()
/** Returns what the client has handed over, and tells once in the console that something is missing. */
export function fromHost<Name extends keyof Host>(name: Name): Host[Name] {
  if (host[name] === undefined && !reported.has(name)) {
    reported.add(name)
    console.warn(`The desktop library needs ${name}: pass it to start().`)
  }
  return host[name]
}
export const useHost = (given: Host): void => void Object.assign(host, given)
