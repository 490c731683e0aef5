/** Starts the library in a page of the client. It renders its windows there, and sends requests as the client's user. */
import './start.css'
import { createApp, h, watch } from 'vue'
import { registerParts } from '@/components/parts'
import { loadWholeVant, useVant } from '@/look/vant'
import Dialogs from '@/runtime/Dialogs.vue'
import { dialogState } from '@/runtime/dialogs'
import Presented from '@/runtime/Presented.vue'
import { currentPage, openStandalonePage, type Page } from '@/runtime/pages'
import { baseUrl } from '@/store/keys'
import { setSession } from '@/utils/request'
import { type Host, session, useHost } from './host'

export interface Settings extends Host {
  /** URL of the server. Defaults to the origin of the page. */
  server?: string
  /** The user's session token */
  token: string
}

/** All elements of the library have this class or an ancestor with it, so that its styles don't affect the rest of the page. */
const look = 'desk-look'

const missing = 'The desktop library has not been started: call start({ token }) first.'
/** Logs an error if a dialog is opened before the library was started. */
const stopReports = watch(
  () => Object.values(dialogState).some(shown => shown !== undefined),
  isShown => isShown && console.error(missing),
  { flush: 'sync' }
)
setSession({
  baseUrl: () => session.BaseUrl,
  token() {
    if (!session.token) console.error(missing)
    return session.token
  },
  onExpired: () => false
})

let started: Promise<void> | undefined

/**
 * Starts the library. Everything else works once its promise has resolved. A later call changes the settings that it contains, such as
 * the token of a new login.
 */
export function start({ server = session.BaseUrl || location.origin, token, ...client }: Settings): Promise<void> {
  Object.assign(session, { BaseUrl: server, token })
  baseUrl.override(server)
  useHost(client)
  started ??= draw()
  return started
}

async function draw(): Promise<void> {
  stopReports()
  if (!currentPage()) openStandalonePage()
  const page = currentPage() as Page
  const app = createApp(() => [h(Presented, { page }), h(Dialogs)])
  useVant(app)
  registerParts(app)
  const home = outermostWindow().document
  await Promise.all([loadWholeVant(), addStyles(document), addStyles(home)])
  const root = home.createElement('div')
  root.className = look
  app.mount(root)
  // Remove the library's elements when the frame shows another page.
  addEventListener('pagehide', () => root.remove())
  addEventListener('pageshow', () => home.body.append(root))
  home.body.append(root)
}

/** Returns the outermost window with the same origin, so that the windows of a page in a frame cover the whole client. */
function outermostWindow(): Window {
  let found: Window = window
  try {
    while (found.parent !== found && found.parent.document) found = found.parent
  } catch {
    // The parent page has another origin.
  }
  return found
}

/** Adds the library's stylesheet to a page that doesn't have it yet. */
async function addStyles(page: Document): Promise<void> {
  const name: string | undefined = import.meta.env.DESKTOP_STYLES
  const href = name && new URL(name, import.meta.url).href
  if (!href || [...page.styleSheets].some(sheet => sheet.href === href)) return
  const link = Object.assign(page.createElement('link'), { rel: 'stylesheet', href })
  await new Promise(done => {
    link.onload = link.onerror = done
    page.head.append(link)
  })
}
