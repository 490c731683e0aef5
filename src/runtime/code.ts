/**
 * Loads code on demand: pages, form fields, charts and libraries. A file can be missing because the connection was lost,
 * which a retry cures, or because a new release has replaced it, which only a reload of the app cures.
 */
import { type Component, defineAsyncComponent, h, shallowRef } from 'vue'
import { showConfirm } from './dialogs'
import { isNative } from './native'

const RETRY_DELAY = 1000
const SETTLE_TIME = 500
/** After this time without a touch, the app may reload itself. Shorter breaks are part of a task, such as taking a photo. */
const IDLE_TIME = 10 * 60_000
const wait = (time: number) => new Promise(done => setTimeout(done, time))

let hasUnsavedChanges = (): boolean => false
/** Sets the function that tells whether a reload would lose what the user has entered. */
export const guardReload = (check: () => boolean): void => {
  hasUnsavedChanges = check
}

const parsePage = async (response: Response) => new DOMParser().parseFromString(await response.text(), 'text/html')
const entryScript = (page: Document) => page.querySelector('script[type=module][src]')?.getAttribute('src')

/** Compares the entry script, whose name changes with every release, with the server's. The installed app brings its own files. */
async function hasNewRelease(): Promise<boolean> {
  if (isNative) return false
  try {
    const response = await fetch(location.pathname, { cache: 'no-store' })
    const latest = response.ok && entryScript(await parsePage(response))
    return !!latest && latest !== entryScript(document)
  } catch {
    return false
  }
}

/** Reloads the app at the current page. Returns only if the user wants to finish a form first. */
async function reloadApp(): Promise<void> {
  const question = {
    title: '应用已更新，需要重新加载',
    text: '填写的内容会保留。',
    cancel: true,
    cancelText: '继续填写',
    confirmText: '重新加载'
  }
  if (hasUnsavedChanges() && !(await showConfirm(question))) return
  location.reload()
  await new Promise(() => {})
}

/** Moves an open app to a new release while nobody uses it, or when the user comes back to it. Unsaved changes prevent it. */
export function followReleases(): void {
  if (isNative) return
  let lastUse = Date.now()
  for (const event of ['pointerdown', 'keydown', 'scroll']) {
    addEventListener(event, () => (lastUse = Date.now()), { capture: true, passive: true })
  }
  // Touches in the viewer's frame are only known by its focus.
  const isIdle = () =>
    Date.now() - lastUse >= IDLE_TIME && !hasUnsavedChanges() && !document.activeElement?.matches('input, textarea, iframe')
  const update = async () => {
    if (isIdle() && (await hasNewRelease()) && isIdle()) location.reload()
  }
  setInterval(update, IDLE_TIME)
  document.addEventListener('visibilitychange', () => document.hidden || void update())
}

let pendingReload: Promise<void> | undefined

/** Imports a module: `loadCode(() => import('./page'))`. Retries once, and moves to a new release if there is one. */
export async function loadCode<T>(load: () => Promise<T>): Promise<T> {
  try {
    return await load()
  } catch {
    if (await hasNewRelease()) {
      pendingReload ??= reloadApp().finally(() => {
        pendingReload = undefined
      })
      await pendingReload
    } else await wait(RETRY_DELAY)
    return load()
  }
}

/**
 * Loads modules that the user will probably need, one after another, once the current page has sent its own requests.
 * A failure doesn't matter: what is missing then is loaded, or reported, when it is needed.
 */
export async function prefetchCode(...loads: (() => Promise<unknown>)[]): Promise<void> {
  await wait(SETTLE_TIME)
  for (const load of loads) await load().catch(() => undefined)
}

/** Loads the files of another page of the app, such as the viewer's, into the browser's cache. */
export const prefetchPage = (address: string, ...others: string[]): Promise<void> =>
  prefetchCode(async () => {
    if (isNative) return
    const page = await parsePage(await fetch(address))
    const links = [...page.querySelectorAll('script[src], link[rel=modulepreload], link[rel=stylesheet]')]
    const files = links.map(link => link.getAttribute('src') ?? link.getAttribute('href') ?? '')
    await Promise.all([...files, ...others].map(file => fetch(file, { priority: 'low' })))
  })

/**
 * Returns a component whose code is loaded when it is first rendered. Meanwhile it shows `placeholder`; if loading has
 * failed, a button that tries again.
 */
export function onDemand(load: () => Promise<{ default: Component }>, placeholder?: Component): Component {
  const retry = shallowRef<() => void>()
  const waiting = () =>
    retry.value
      ? h('button', { type: 'button', class: 'link tap', onClick: retry.value }, '加载失败，点击重新加载')
      : placeholder && h(placeholder)
  return defineAsyncComponent({
    loader: async () => (await loadCode(load)).default,
    loadingComponent: waiting,
    onError(error, again) {
      console.error(error)
      retry.value = () => {
        retry.value = undefined
        again()
      }
    }
  })
}
