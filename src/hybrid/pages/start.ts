/** Starts a page of the viewer: inside the app, or by itself on a server that has opened it with a token. */
import '@/runtime/polyfills'
import { type Component, createApp } from 'vue'
import { logInByToken } from '@/api/ModelViewer'
import { type ElementName, readElements } from '@/common/elements'
import { useParts } from '@/components/parts'
import { useVant } from '@/look/vant'
import { showConfirm } from '@/runtime/dialogs'
import { standAlone } from '@/runtime/pages'
import { askSession, leaveApp, type Session } from '@/runtime/webview'
import { baseUrl, theme } from '@/store/keys'
import { ApiError, setSession } from '@/utils/request'
import { isGuid } from '@/utils/where'
import Root from './parts/Root.vue'

/** The parameters with which the page was opened. */
export interface Opened {
  project: string
  models: string[]
  /** The elements that the user wants to see. */
  elements: readonly ElementName[]
}

const query = new URLSearchParams(location.search)

/** The app tells its own pages whose calls they send. A page that came from a server speaks with that server only. */
async function openSession(): Promise<Session | undefined> {
  // A token may hold any character, so it stands behind what no other pair has, exactly as it is.
  const [, token] = /[?&]token%20=%20([^&]*)/.exec(location.search) ?? []
  if (token) return { BaseUrl: location.origin, token }
  return parent === window ? undefined : askSession()
}

let isAsking = false
/** The app asks for a new login as soon as it is back in sight. */
function expired(text: string): boolean {
  if (!isAsking) void showConfirm({ caption: '温馨提示', title: text, cancel: false }).then(leaveApp)
  isAsking = true
  return true
}

export async function start(page: Component): Promise<void> {
  // A page may leave a failed call alone: the request layer has told the user.
  addEventListener('unhandledrejection', event => {
    if (event.reason instanceof ApiError) event.preventDefault()
  })
  standAlone()
  const session = await openSession()
  document.documentElement.dataset.theme = session?.theme ?? theme.value
  if (session) {
    baseUrl.lend(session.BaseUrl)
    setSession({ baseUrl: () => session.BaseUrl, token: () => session.token, expired })
    if (query.get('isLogin')?.includes('true')) session.token = await logInByToken(session.token)
  }
  const project = query.get('projectID') ?? ''
  const models = (query.get('ids') ?? '').split(',').filter(isGuid)
  const elements = readElements(location.hash.slice(1))
  const opened: Opened | undefined = session && { project: isGuid(project) ? project : '', models, elements }
  const app = createApp(Root, { page, opened })
  useVant(app)
  useParts(app)
  app.mount('#app')
}
