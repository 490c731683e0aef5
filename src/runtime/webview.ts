/**
 * Web pages inside the app, and those that it hands to the phone's browser.
 * The app's own pages, under hybrid/, ask it for the session, which therefore stands in no address. Others have no say here.
 */
import { isNative } from './native'
import { currentPage } from './pages'
import { keepsBackKey } from './unsaved'

/** An address that may be opened: a code or a record could also name a script or a file. */
export function webAddress(text: string, base?: string): URL | undefined {
  const url = URL.canParse(text, base) ? new URL(text, base) : undefined
  return url && /^https?:$/.test(url.protocol) ? url : undefined
}

/** Shows a page in the phone's own browser. */
export function openOutside({ href }: URL): void {
  const opened = window.open(href)
  if (isNative) return
  if (opened) opened.opener = null
  // The browser has held the new window back.
  else location.assign(href)
}

export interface Session {
  /** The address of the server. */
  BaseUrl: string
  token: string
  /** The look of the app. */
  theme?: string
}
/** The requests of a page inside; files are those of the server, by their records. */
type Question = 'session' | 'back' | { open: unknown } | { save: File }

/** The answers of the app to its page inside. */
export interface Host {
  session(): Session
  leave(): void
  open(file: unknown): void
  save(file: File): void
}

/** For the app: hands the back key to its page inside, which then closes what is open there, or asks to be left. */
export const passBackKey = (page: Window | null | undefined): void => page?.postMessage('back', location.origin)

/** For the app: answers its page inside, until the function that comes back is called. */
export function answerPage(page: () => Window | null | undefined, host: Host): () => void {
  function answer({ origin, source, data }: MessageEvent<Question>) {
    if (origin !== location.origin || !source || source !== page()) return
    if (data === 'session') page()?.postMessage({ session: host.session() }, location.origin)
    else if (data === 'back') host.leave()
    else if (typeof data === 'object' && 'open' in data) host.open(data.open)
    else if (typeof data === 'object' && data.save instanceof File) host.save(data.save)
  }
  // Pages inside speak to the window around them. A page that is in a frame itself may have opened them elsewhere.
  const around = page()?.parent ?? window
  around.addEventListener('message', answer)
  return () => around.removeEventListener('message', answer)
}

const tell = (question: Question) => parent.postMessage(question, location.origin)

/** For a page inside: whether the app stands around it, and does what it asks for. */
export let isHosted = false

/** For a page inside: whose server it speaks with, and as whom. From then on the page handles the back key of the app. */
export const askSession = (): Promise<Session> =>
  new Promise(done => {
    addEventListener('message', ({ origin, source, data }: MessageEvent) => {
      if (origin === location.origin && source === parent && data === 'back' && !keepsBackKey(currentPage(), leaveApp)) leaveApp()
    })
    addEventListener('message', function answered({ origin, data }: MessageEvent<{ session?: Session }>) {
      // Not only the parent responds: a page of the desktop client may open another page in a frame of its parent.
      if (origin !== location.origin || !data.session) return
      removeEventListener('message', answered)
      isHosted = true
      done(data.session)
    })
    tell('session')
  })

/** For a page inside: closes it. */
export const leaveApp = (): void => tell('back')

/** For a page inside: the app fetches files better than a page in it could. */
export const openInApp = (file: unknown): void => tell({ open: file })
export const saveInApp = (file: File): void => tell({ save: file })
