/** Composables for a page, or a component in it: its query, its hooks, its layers. */
import { type InjectionKey, inject, onBeforeUnmount, onMounted, onUnmounted, type Ref, ref, watch } from 'vue'
import { currentPage, type Operation, type Page, pages } from './pages'

/** Thrown by a page that can't be shown as it was opened. Its user reads the message in place of the page. */
export class PageError extends Error {}

export const pageKey: InjectionKey<Page> = Symbol('page')

/** The page that the calling component belongs to. */
export function usePage(): Page {
  const page = inject(pageKey, undefined) ?? currentPage()
  if (!page) throw new Error('No page is open')
  return page
}

/** The query that the page was opened with. Every key may be missing: an address can be typed by hand. */
export const usePageQuery = <K extends string>(): Partial<Record<K, string>> => usePage().query as Partial<Record<K, string>>

/** Registers a hook for as long as the component lives. */
function hooked<T>(hooks: Set<T>, hook: T): void {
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
export const onReturn = (hook: () => void): void => hooked(usePage().on.show, hook)

export const onHide = (hook: () => void): void => hooked(usePage().on.hide, hook)
export const onUnload = (hook: () => void): void => onUnmounted(hook)

/** Answer true to keep the page. */
export const onBackPress = (hook: () => boolean): void => hooked(usePage().on.back, hook)

type Guard = () => boolean | Promise<boolean>

/**
 * A ref for `v-model:show` of what lies over the page: a popup, a picker, a sheet.
 * The back key closes it before the page. If the user may lose something by it, `mayClose` asks; it is then also the popup's
 * `before-close`.
 */
export function useOverlay(mayClose?: Guard): Ref<boolean> {
  const { layers } = usePage()
  const open = ref(false)
  async function closeIfAllowed() {
    if (await mayClose?.()) open.value = false
  }
  const close = () => {
    if (mayClose) void closeIfAllowed()
    else open.value = false
  }
  const leave = () => {
    const at = layers.indexOf(close)
    if (at >= 0) layers.splice(at, 1)
  }
  watch(open, now => (now ? layers.push(close) : leave()), { flush: 'sync' })
  onBeforeUnmount(leave)
  return open
}

/** The same for what is open as long as its component lives. `closed` runs when the user leaves it. */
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

/** Lets the pages above this one call an operation by its name. */
export function offer(operations: Record<string, Operation>): void {
  const { offers } = usePage()
  for (const [name, operation] of Object.entries(operations)) offers.set(name, operation)
  onBeforeUnmount(() => {
    for (const name of Object.keys(operations)) offers.delete(name)
  })
}

/** Calls an operation that the page some places below offers, or the tab in front of it; nothing happens when it has none. */
export function callBelow(name: string, depth = 1, ...given: unknown[]): void {
  const page = pages.at(-1 - depth)
  const operation = page?.front?.offers.get(name) ?? page?.offers.get(name)
  operation?.(...(given as never[]))
}
