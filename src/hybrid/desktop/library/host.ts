/**
 * What the client passes to the library with `start`: its server and user, and functions that only the client has. In a plain browser, the
 * library uses its own implementations of these functions.
 */
import type { Session } from '@/runtime/webview'
import type { Menus, Rights } from './menus'

type Kind = 'error' | 'success' | 'warning'

/** Returns the rows of a spreadsheet's first sheet. The first row contains the field names. */
export type SheetReader = (file: Blob) => Promise<Record<string, unknown>[]>

export interface Host {
  /** ID of the project that is open in the client */
  ProjectID?: string
  menus?: Menus
  /** The user's rights in the project and in the organisation */
  OtherNav?: Rights
  Orz_UserMenuKey?: Rights
  /** Whether projects open in new tabs. */
  openProjectType?: 'newTab'
  /** Shows a message in the client, regardless of the open page. */
  Mes?(kind: Kind, title: string, text: string): void
  /** Show a stored file in a window of the client. */
  tool?: Partial<Record<'FilePreview' | 'VideoPreview' | 'PicPreview', (FileID: string) => void>>
  /** The plug-in that opens documents in a local office program. It only accepts requests with its token. */
  webOffice?: { token: string }
  /** File ID of the image with the user's signature */
  signature?: string
  /** Reads more formats than the library does. */
  readSheet?: SheetReader
}

/** The server's URL and the user's token. Pages in frames request them. */
export const session: Session = { BaseUrl: '', token: '' }

export const host: Host = {}
const reported = new Set<keyof Host>()
/** Returns a value that the client has passed to `start`. Logs a missing value once. */
export function fromHost<Name extends keyof Host>(name: Name): Host[Name] {
  if (host[name] === undefined && !reported.has(name)) {
    reported.add(name)
    console.warn(`The desktop library needs ${name}: pass it to start().`)
  }
  return host[name]
}
export const useHost = (given: Host): void => void Object.assign(host, given)
