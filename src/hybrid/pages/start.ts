/** Starts a page of the viewer, either in the app or directly from a server, which passes a token in the URL. */
import '@/runtime/polyfills'
import { type Component, createApp } from 'vue'
import { logInByToken } from '@/api/ModelViewer'
import { type ElementName, readElements } from '@/common/elements'
import { registerParts } from '@/components/parts'
import { useVant } from '@/look/vant'
import { watchNetwork } from '@/runtime/device'
import { enableKeyboardNavigation } from '@/runtime/keyboard'
import { openStandalonePage } from '@/runtime/pages'
import { isHosted, reportExpiredToApp, requestSession, type Session } from '@/runtime/webview'
import { baseUrl, theme } from '@/store/keys'
import { ApiError, setSession } from '@/utils/request'
import { isGuid } from '@/utils/where'
import Root from './parts/Root.vue'

/** The parameters from the page's URL. */
export interface Opened {
  project: string
  models: string[]
  /** The elements to show. */
  elements: readonly ElementName[]
}

const query = new URLSearchParams(location.search)

/**
 * Returns the session: in the app, it comes from the surrounding page. A page that a server has opened uses that server and the token in
 * its URL.
 */
async function openSession(): Promise<Session | undefined> {
  // The token isn't encoded and may contain any character. Its parameter name is unique, and it is used as it is.
  const [, token] = /[?&]token%20=%20([^&]*)/.exec(location.search) ?? []
  if (token) return { BaseUrl: location.origin, token }
  return parent === window ? undefined : requestSession()
}

/** The app opens its login above this page. A page without the app only shows the server's message. */
function onExpired(message: string): boolean {
  if (isHosted) reportExpiredToApp(message)
  return isHosted
}

export async function start(page: Component): Promise<void> {
  // The request layer has already reported the error, so callers may ignore it.
  addEventListener('unhandledrejection', event => {
    if (event.reason instanceof ApiError) event.preventDefault()
  })
  openStandalonePage()
  enableKeyboardNavigation()
  const session = await openSession()
  watchNetwork()
  document.documentElement.dataset.theme = session?.theme ?? theme.value
  if (session) {
    baseUrl.override(session.BaseUrl)
    setSession({ baseUrl: () => session.BaseUrl, token: () => session.token, onExpired })
    if (query.get('isLogin')?.includes('true')) session.token = await logInByToken(session.token)
  }
  const project = query.get('projectID') ?? ''
  const models = (query.get('ids') ?? '').split(',').filter(isGuid)
  const elements = readElements(location.hash.slice(1))
  const opened: Opened | undefined = session && { project: isGuid(project) ? project : '', models, elements }
  const app = createApp(Root, { page, opened })
  useVant(app)
  registerParts(app)
  app.mount('#app')
}
