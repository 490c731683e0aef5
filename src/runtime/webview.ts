/**
 * Web pages in an iframe of the app, and external pages in the phone's browser. The app's own pages in `hybrid/` request the session by
 * `postMessage`, so that it appears in no URL. Messages from other pages are ignored.
 */
import { isNative } from './native'
import { currentPage } from './pages'
import { interceptBackKey } from './unsaved'

/** Whether the page belongs to the app. On iPhones, its pages start with "capacitor:", and such URLs have no `origin`. */
export const isOwnPage = ({ href }: URL): boolean => href.startsWith(`${location.origin}/`)

/** Returns the URL if it may be opened. A QR code or a record could also contain a script or a local file. */
export function webAddress(text: string, base?: string): URL | undefined {
  const url = URL.canParse(text, base) ? new URL(text, base) : undefined
  return url && (/^https?:$/.test(url.protocol) || isOwnPage(url)) ? url : undefined
}

/** Opens a page in the phone's browser. */
export function openOutside({ href }: URL): void {
  const opened = window.open(href)
  if (isNative) return
  if (opened) opened.opener = null
  // The browser has blocked the new window.
  else location.assign(href)
}

export interface Session {
  /** The URL of the server. */
  BaseUrl: string
  token: string
  /** The look of the app. */
  theme?: string
}
/** The requests of an embedded page. `open` carries the record of a stored file, and `expired` the server's message. */
type PageRequest = 'session' | 'back' | { open: unknown } | { save: File } | { expired: string }

/** The app's handlers for these requests. */
export interface Host {
  session(): Session
  leave(): void
  open(file: unknown): void
  save(file: File): void
  /** Reports an expired session. */
  expired(message: string): void
}

/** For the app: passes the back key to the embedded page, which closes its top overlay or asks to be closed. */
export const passBackKey = (page: Window | null | undefined): void => page?.postMessage('back', location.origin)

/** For the app: passes the session to the embedded page, also after each new login. */
export const passSession = (page: Window | null | undefined, session: Session): void => page?.postMessage({ session }, location.origin)

/** For the app: handles the requests of an embedded page. Returns a function that stops it. */
export function handlePageRequests(page: () => Window | null | undefined, host: Host): () => void {
  function answer({ origin, source, data }: MessageEvent<PageRequest>) {
    if (origin !== location.origin || !source || source !== page()) return
    if (data === 'session') passSession(page(), host.session())
    else if (data === 'back') host.leave()
    else if (typeof data === 'object' && 'open' in data) host.open(data.open)
    else if (typeof data === 'object' && 'save' in data && data.save instanceof File) host.save(data.save)
    else if (typeof data === 'object' && 'expired' in data) {
      // The app may already have a newer session.
      passSession(page(), host.session())
      host.expired(data.expired)
    }
  }
  // Embedded pages send messages to their parent window, which isn't always this one.
  const around = page()?.parent ?? window
  around.addEventListener('message', answer)
  return () => around.removeEventListener('message', answer)
}

const sendToApp = (question: PageRequest) => parent.postMessage(question, location.origin)

/** For an embedded page: whether the app is its parent and handles its requests. */
export let isHosted = false

type AppWindow = typeof globalThis & { Capacitor?: { isNativePlatform(): boolean; nativePromise: unknown; nativeCallback: unknown } }

/**
 * For an embedded page of the installed app: sends its requests and plugin calls through the app's window, which is the only one that
 * phones respond to. An upload needs all four classes from there, or it arrives empty.
 */
function shareBridge(): void {
  const { Capacitor, fetch, XMLHttpRequest, Request, FormData } = parent as unknown as AppWindow
  if (!Capacitor?.isNativePlatform()) return
  Object.assign(window, { fetch, XMLHttpRequest, Request, FormData })
  const { nativePromise, nativeCallback } = Capacitor
  Object.assign((window as unknown as AppWindow).Capacitor ?? {}, { nativePromise, nativeCallback })
}

/**
 * For an embedded page: returns a URL at which scripts can read a file of the server. In the installed app, the phone fetches it, because
 * most servers don't send the headers that allow other origins to read their files.
 */
export function readableAddress(url: string): string {
  const isInstalled = isHosted && (parent as unknown as AppWindow).Capacitor?.isNativePlatform()
  if (!isInstalled || !/^https?:/.test(url) || isOwnPage(new URL(url))) return url
  return `${location.origin}/_capacitor_http_interceptor_?u=${encodeURIComponent(url)}`
}

/**
 * For an embedded page: requests the server's URL and the session, which is updated after each new login. From then on, the page handles the
 * app's back key.
 */
export const requestSession = (): Promise<Session> =>
  new Promise(done => {
    addEventListener('message', ({ origin, source, data }: MessageEvent) => {
      if (origin === location.origin && source === parent && data === 'back' && !interceptBackKey(currentPage(), leaveApp)) leaveApp()
    })
    let session: Session | undefined
    addEventListener('message', ({ origin, source, data }: MessageEvent<{ session?: Session }>) => {
      // Not only the parent responds: a page of the desktop client may open another page in a frame of its parent.
      if (origin !== location.origin || !data.session) return
      if (session) return void Object.assign(session, data.session)
      session = data.session
      isHosted = true
      if (source === parent) shareBridge()
      done(session)
    })
    sendToApp('session')
  })

/** For an embedded page: closes it. */
export const leaveApp = (): void => sendToApp('back')

/** For an embedded page: lets the user log in again above it. */
export const reportExpiredToApp = (message: string): void => sendToApp({ expired: message })

/** For an embedded page: lets the app open a stored file, because it can cache files and open them in other applications. */
export const openInApp = (file: unknown): void => sendToApp({ open: file })
export const saveInApp = (file: File): void => sendToApp({ save: file })
