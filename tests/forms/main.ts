/** A page for developers that shows every kind of field. It is no part of the app. */
import '@/runtime/polyfills'
import { createPinia } from 'pinia'
import { createApp } from 'vue'
import App from '@/App.vue'
import { registerParts } from '@/components/parts'
import { loadWholeVant, useVant } from '@/look/vant'
import { startDevice } from '@/runtime/device'
import { setPageSource } from '@/runtime/pages'
import { currentRoute, handleBackKey, startPages } from '@/runtime/stack'
import { useThemes } from '@/store/themes'

/**
 * Maps addresses to pages, each imported only when it is opened. The last two are pages of the app
 * under their own addresses.
 */
const pages: Record<string, () => Promise<{ default: object }>> = {
  '/kinds': () => import('./Kinds.vue'),
  '/bare': () => import('./Bare.vue'),
  '/many': () => import('./Many.vue'),
  '/dialog': () => import('./Dialog.vue'),
  '/pickers': () => import('../pickers/Pickers.vue'),
  '/uploads': () => import('../uploads/Uploads.vue'),
  '/rows': () => import('../uploads/Rows.vue'),
  '/files': () => import('../display/Files.vue'),
  '/feed': () => import('../display/Feed.vue'),
  '/rich': () => import('../display/Rich.vue'),
  '/pages/Utils/img-preview': () => import('@/pages/Utils/img-preview.vue'),
  '/pages/Utils/FlieVideo': () => import('@/pages/Utils/FlieVideo.vue')
}

const app = createApp(App).use(createPinia())
useVant(app)
registerParts(app)
// The store needs Pinia, so this has to come after `use(createPinia())`.
useThemes()
await loadWholeVant()
// Comes before `startPages`, so that the source is in place when the first page is opened. A path
// that isn't in `pages` loads as an empty component instead of throwing.
setPageSource({ has: path => path in pages, load: async path => (await pages[path]?.())?.default ?? {}, home: () => '/kinds' })
startPages(currentRoute() || '/kinds')
app.mount('#app')
// Nothing waits for this, so the page is shown even if the device takes long to start.
void startDevice()

// Lets tests press the back key of a phone.
Object.assign(window, { backKey: handleBackKey })
