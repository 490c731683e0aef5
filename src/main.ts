/** Starts the app. Only this file passes functions of the upper folders to the lower ones. */
import './runtime/polyfills'
import { createPinia } from 'pinia'
import { createApp } from 'vue'
import App from './App.vue'
import { loginPage } from './common/pages'
import { registerParts } from './components/parts'
import { useVant } from './look/vant'
import { hasPage, loadPage } from './pages'
import { followReleases } from './runtime/code'
import { startDevice } from './runtime/device'
import { ignoreDoubleTaps } from './runtime/doubleTap'
import { enableKeyboardNavigation } from './runtime/keyboard'
import { returnFromOutside } from './runtime/outside'
import { setPageSource } from './runtime/pages'
import { onPushIdentity } from './runtime/push'
import { loadSecrets, token } from './runtime/secrets'
import { currentRoute, startPages } from './runtime/stack'
import { loadStorage } from './runtime/storage'
import { sessionCalls } from './session'
import { mode, pushId } from './store/keys'
import { versionConfig } from './store/tabs'
import { useThemes } from './store/themes'
import { ApiError, setSession } from './utils/request'

// Everything below waits for both loads, as the first page depends on the token. If either load
// fails, the module stops here and nothing is mounted.
await Promise.all([loadStorage(), loadSecrets()])

// Pages needn't catch failed requests: the request layer has already shown the error.
addEventListener('unhandledrejection', event => {
  // This only keeps the browser from reporting the rejection. Other errors are still reported.
  if (event.reason instanceof ApiError) event.preventDefault()
})

/**
 * Pinia comes before the calls below, because stores used outside a component need an installed
 * instance.
 */
const app = createApp(App).use(createPinia())
useVant(app)
registerParts(app)
useThemes()
setSession(sessionCalls)
// `home` is a function, so it reads the mode at each call and not once at the start.
setPageSource({ load: loadPage, has: hasPage, home: () => versionConfig(mode.value).tabPath })
await returnFromOutside()
// Without a token or a current route, the app begins with the login page.
startPages((token.get() && currentRoute()) || loginPage)
app.mount('#app')
enableKeyboardNavigation()
ignoreDoubleTaps()
followReleases()

// Not awaited, so neither call delays the app.
void startDevice()
void onPushIdentity(id => {
  pushId.value = id
})
