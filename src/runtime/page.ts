/** Composables for a page and its components: query, lifecycle hooks, overlays. */
import { type InjectionKey, inject, onBeforeUnmount, onMounted, onUnmounted, type Ref, ref, watch } from 'vue'
import { currentPage, type Operation, type Page, pages } from './pages'

/** Thrown by a page that can't be shown with its query. The message is shown instead of the page. */
export class PageError extends Error {}

export const pageKey: InjectionKey<Page> = Symbol('page')

/** Returns the page that the component belongs to. */
export function usePage(): Page {
  const page = inject(pageKey, undefined) ?? currentPage()
  if (!page) throw new Error('No page is open')
  return page
}

/** Returns the query of the page. Every key may be missing, because a URL can be edited by hand. */
export const usePageQuery = <K extends string>(): Partial<Record<K, string>> => usePage().query as Partial<Record<K, string>>

/** Registers a hook for as long as the component lives. */
function registerHook<T>(hooks: Set<T>, hook: T): void {
  hooks.add(hook)
  onBeforeUnmount(() => hooks.delete(hook))
}

/** Runs when the page appears, and each time the user comes back to it. */
export function onShow(hook: () => void): void {
  const page = usePage()
  onMounted(() => {
    if (page.shown) hook()
  })
  onReturn(hook)
}

/** Runs each time the user comes back to the page, and not when it opens. */
export const onReturn = (hook: () => void): void => registerHook(usePage().on.show, hook)

export const onHide = (hook: () => void): void => registerHook(usePage().on.hide, hook)
export const onUnload = (hook: () => void): void => onUnmounted(hook)

/** Registers a handler for the back key. Return true to stay on the page. */
export const onBackPress = (hook: () => boolean): void => registerHook(usePage().on.back, hook)

export type Guard = () => boolean | Promise<boolean>

/**
 * Returns a ref for the `v-model:show` of an overlay, such as a popup or a picker. The back key closes the overlay before the page.
 * `mayClose` can ask about unsaved changes; pass it to the popup as `before-close`, too.
 */
export function useOverlay(mayClose?: Guard): Ref<boolean> {
  const { overlays } = usePage()
  const open = ref(false)
  async function closeIfAllowed() {
    if (await mayClose?.()) open.value = false
  }
  const close = () => {
    if (mayClose) void closeIfAllowed()
    else open.value = false
  }
  watch(open, isOpen => (isOpen ? overlays.add(close) : overlays.delete(close)), { flush: 'sync' })
  onBeforeUnmount(() => overlays.delete(close))
  return open
}

/** The same for an overlay that is open as long as its component is mounted. `closed` runs when the user closes it. */
export function useOpenOverlay(closed = () => {}, mayClose?: Guard): Ref<boolean> {
  const open = useOverlay(mayClose)
  onMounted(() => {
    open.value = true
  })
  watch(open, now => {
    if (!now) closed()
  })
  return open
}

/** Offers functions to the pages that are opened from this one. They call them by name with `callPreviousPage`. */
export function offer(operations: Record<string, Operation>): void {
  const { offers } = usePage()
  for (const [name, operation] of Object.entries(operations)) offers.set(name, operation)
  onBeforeUnmount(() => {
    for (const name of Object.keys(operations)) offers.delete(name)
  })
}

/** Calls a function that a previous page, or its visible tab, has offered. Does nothing if there is none. */
export function callPreviousPage(name: string, depth = 1, ...given: unknown[]): void {
  const page = pages.at(-1 - depth)
  const operation = page?.front?.offers.get(name) ?? page?.offers.get(name)
  operation?.(...(given as never[]))
}
