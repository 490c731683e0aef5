/** Starts the library in a page of the client: from then on it draws its windows, and sends its requests as the client's user. */
import './start.css'
import { createApp, h, watch } from 'vue'
import { useParts } from '@/components/parts'
import { useVant, wholeVant } from '@/look/vant'
import Dialogs from '@/runtime/Dialogs.vue'
import { dialogState } from '@/runtime/dialogs'
import Presented from '@/runtime/Presented.vue'
import { currentPage, type Page, standAlone } from '@/runtime/pages'
import { baseUrl } from '@/store/keys'
import { setSession } from '@/utils/request'
import { type Host, session, useHost } from './host'

export interface Settings extends Host {
  /** The address of the server; by default that of the page. */
  server?: string
  /** The token of the user's login. */
  token: string
}

/** Everything that the library draws has this class, or stands in such an element: its styles change nothing else in a page. */
const look = 'desk-look'

const missing = 'The desktop library has not been started: call start({ token }) first.'
/** Until then, whatever should show is reported in the console. */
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
  expired: () => false
})

let started: Promise<void> | undefined

/**
 * Starts the library. Everything else works once its promise has resolved. A later call changes the settings that it contains, such as
 * the token of a new login.
 */
export function start({ server = session.BaseUrl || location.origin, token, ...client }: Settings): Promise<void> {
  Object.assign(session, { BaseUrl: server, token })
  baseUrl.lend(server)
  useHost(client)
  started ??= draw()
  return started
}

async function draw(): Promise<void> {
  stopReports()
  if (!currentPage()) standAlone()
  const page = currentPage() as Page
  const app = createApp(() => [h(Presented, { page }), h(Dialogs)])
  useVant(app)
  useParts(app)
  const home = outermostWindow().document
  await Promise.all([wholeVant(), addStyles(document), addStyles(home)])
  const root = home.createElement('div')
  root.className = look
  app.mount(root)
  // Of a page in a frame nothing stays behind when the frame shows another one.
  addEventListener('pagehide', () => root.remove())
  addEventListener('pageshow', () => home.body.append(root))
  home.body.append(root)
}

/** Windows of a page in a frame cover the whole client, as far out as the pages around it belong to the same site. */
function outermostWindow(): Window {
  let found: Window = window
  try {
    while (found.parent !== found && found.parent.document) found = found.parent
  } catch {
    // The page around it belongs to another site.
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
