/**
 * The camera, the album and the file browser are other applications. Phones with little memory end the app while one of them is open: the
 * next start opens the same pages again, and Android passes on the photo that was taken.
 */
import { App } from '@capacitor/app'
import { isNative, platform } from './native'
import { currentRoute, openRoutes, reopenPages } from './stack'
import { persistedRef } from './storage'

/** The routes of the open pages while another application is open. */
const routesOutside = persistedRef<string[]>('routesOutside', [], 'visit')

/** Whether another application is open. */
export const isOutside = (): boolean => routesOutside.value.length > 0

/** Stores the open pages until the user returns from another application. */
export const rememberPages = (): void => {
  routesOutside.value = openRoutes()
}

/** Runs `choose`, which lets the user choose files in another application. */
export async function goOutside<T>(choose: () => Promise<T>): Promise<T> {
  rememberPages()
  try {
    return await choose()
  } finally {
    routesOutside.remove()
  }
}

/** An empty path stands for a choice that the phone can't pass on. */
let chosenPaths = ['']
/** Returns the paths of what the user has chosen in another application while the app was ended. */
export const pathsFromOutside = (): string[] => chosenPaths

/** After the app was ended behind another application, opens its pages again. Call it before the first page opens. */
export async function returnFromOutside(): Promise<void> {
  const routes = routesOutside.value
  routesOutside.remove()
  // Older web views don't report that the user has left the file browser without a choice.
  document.addEventListener('visibilitychange', () => document.hidden || routesOutside.remove())
  if (!isNative || !routes.length) return
  // iPhones only reload the page, which keeps its URL.
  if (!currentRoute()) reopenPages(routes)
  if (platform !== 'android') return
  const listener = await App.addListener('appRestoredResult', ({ pluginId, data }) => {
    if (pluginId === 'Camera') chosenPaths = data?.path ? [data.path] : []
  })
  // Android handles plugin calls in their order, so the event arrives before this response.
  await App.getState()
  await listener.remove()
}
