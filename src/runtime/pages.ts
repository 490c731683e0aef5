/**
 * The page stack, with the current page last. Pages stay mounted until the user leaves them, so that a list keeps its rows and scroll
 * position while a form is open. `stack.ts` opens and closes pages.
 */
import { type Component, markRaw, reactive, shallowReactive } from 'vue'
import type { PageQuery } from './address'

/** A function that a page offers to others, which know its arguments. */
export type Operation = (...given: never[]) => void

export interface Page {
  readonly id: number
  readonly path: string
  readonly query: PageQuery
  /** The window title, if the navigation bar has none. */
  readonly title?: string
  /** The text of the page's navigation bar. Screen readers announce the page by it. */
  heading?: string
  /** Missing while the page's code is loading. */
  component?: Component
  failed: boolean
  /** The message of a `PageError`, shown instead of the page. */
  problem?: string
  /** True while the page is visible. */
  shown: boolean
  /** The functions that the page has offered to others, by name. */
  readonly offers: Map<string, Operation>
  /** For a frame with tabs: the visible tab, which receives the calls to the frame. */
  front?: Page
  readonly on: { show: Set<() => void>; hide: Set<() => void>; back: Set<() => boolean> }
  /** Functions that close the page's overlays, the top one last. */
  readonly overlays: Set<() => void>
  /** Forms and fields that can have unsaved changes. */
  readonly unsaved: Set<Unsaved>
  /** The submissions that are sending what the user has entered in the page. */
  readonly submissions: Set<object>
  /** Dialogs that were opened in the page with `openDialog`. */
  readonly presented: Presented[]
}
interface Unsaved {
  changed(): boolean
  saved(): void
}
export interface Presented {
  readonly id: number
  readonly component: Component
  readonly props: Record<string, unknown>
  answer(value?: unknown): void
}

export const pages: Page[] = shallowReactive([])
export const currentPage = (): Page | undefined => pages.at(-1)

interface Source {
  /** Returns the component of a page, without a promise if its code is loaded already. Rejects if the code can't be loaded. */
  load(path: string): Component | Promise<Component>
  /** Whether the app has a page at this path. The server's menus contain paths without one. */
  has(path: string): boolean
  /** Returns the path of the first page, for going back from a page that was opened by URL. */
  home(): string
}
let source: Source
/** Sets where pages come from. Called by main.ts, because `src/runtime` can't import pages. */
export const setPageSource = (from: Source): void => {
  source = from
}
export const isPage = (path: string): boolean => source.has(path)
/** The message for developers when a menu or a link names a page that doesn't exist. */
export const noPageAt = (path: string): string => `There is no page at ${path}: neither src${path}.vue nor src${path}.ts exists.`
export const homeAddress = (): string => source.home()

let count = 0
const blank = (path: string, query: PageQuery): Page =>
  reactive({
    id: ++count,
    path,
    query,
    component: undefined,
    failed: false,
    shown: true,
    on: markRaw({ show: new Set<() => void>(), hide: new Set<() => void>(), back: new Set<() => boolean>() }),
    overlays: markRaw(new Set<() => void>()),
    unsaved: markRaw(new Set<Unsaved>()),
    submissions: markRaw(new Set<object>()),
    offers: markRaw(new Map()),
    presented: shallowReactive([])
  })

/** Creates a page and starts to load its code. */
export function makePage(path: string, query: PageQuery): Page {
  const page = blank(path, query)
  void loadPage(page)
  return page
}

/** For a window that isn't part of the app, such as the model viewer: creates a single page without browser history. */
export const openStandalonePage = (): void => void pages.push(blank(location.pathname, {}))

/** Loads the page's code. If it is loaded already, the page is rendered without a placeholder. Call it again to retry. */
export async function loadPage(page: Page): Promise<void> {
  page.failed = false
  try {
    const component = source.load(page.path)
    page.component = markRaw(component instanceof Promise ? await component : component)
  } catch (error) {
    console.error(error)
    page.failed = true
  }
}

export function setShown(shown: boolean): void {
  const page = currentPage()
  if (!page || page.shown === shown) return
  page.shown = shown
  for (const hook of page.on[shown ? 'show' : 'hide']) hook()
}

/** Closes the top overlay of a page. Returns false if none is open. */
export function closeTopOverlay(page: Page | undefined): boolean {
  const close = [...(page?.overlays ?? [])].at(-1)
  close?.()
  return !!close
}

/** Replaces all pages from an index on. */
export function replacePages(from: number, page?: Page): void {
  // A tap leaves a caret. In a hidden page, the browser would search the whole page for a place to render it.
  getSelection()?.removeAllRanges()
  setShown(false)
  pages.splice(from, pages.length, ...(page ? [page] : []))
  setShown(true)
}
