/**
 * The pages that are open, the current one last. Every opening is an entry of its own and stays mounted until it is left,
 * so that a list keeps its rows and its place under the form that it opened. `stack.ts` opens and closes them.
 */
import { type Component, markRaw, reactive, shallowReactive } from 'vue'
import type { Received } from './address'

/** A function that one page offers to others. Its arguments are agreed between them. */
export type Operation = (...given: never[]) => void

export interface Page {
  readonly id: number
  readonly path: string
  readonly query: Received
  /** The window's title where the bar has none. */
  readonly title?: string
  /** The text of the page's navigation bar. Screen readers announce the page by it. */
  heading?: string
  /** Absent while the page's code is on its way. */
  component?: Component
  failed: boolean
  /** Why the page can't be shown as it was opened */
  problem?: string
  /** True while the page is in front. */
  shown: boolean
  /** The functions that the page offers to others, by name. */
  readonly offers: Map<string, Operation>
  /** Of a frame: the tab that the user sees. Others reach it through the frame. */
  front?: Page
  readonly on: { show: Set<() => void>; hide: Set<() => void>; back: Set<() => boolean> }
  /** Closes the layers over the page; the top one is the last. */
  readonly layers: (() => void)[]
  /** Forms and other fields, which know whether the user has changed them. */
  readonly unsaved: Set<Unsaved>
  /** Dialogs that functions have opened in the page. */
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
  /** The page's component; rejects when its code cannot be had. */
  load(path: string): Promise<Component>
  /** Whether the app has such a page: the server's menus name some that it hasn't. */
  has(path: string): boolean
  /** The address of the page that lies under one opened by its address. */
  home(): string
}
let source: Source
/** main.ts hands down where pages come from. */
export const servePages = (from: Source): void => {
  source = from
}
export const isPage = (path: string): boolean => source.has(path)
export const homeAddress = (): string => source.home()

let count = 0
const blank = (path: string, query: Received): Page =>
  reactive({
    id: ++count,
    path,
    query,
    component: undefined,
    failed: false,
    shown: true,
    on: markRaw({ show: new Set<() => void>(), hide: new Set<() => void>(), back: new Set<() => boolean>() }),
    layers: markRaw([]),
    unsaved: markRaw(new Set<Unsaved>()),
    offers: markRaw(new Map()),
    presented: shallowReactive([])
  })

/** A page that is about to open, with its code on its way. */
export function makePage(path: string, query: Received): Page {
  const page = blank(path, query)
  void loadPage(page)
  return page
}

/** For a page that is no page of the app: it has its window to itself, and no part in the history. */
export const standAlone = (): void => void pages.push(blank(location.pathname, {}))

/** Fetches the page's code; also the way to try again. */
export async function loadPage(page: Page): Promise<void> {
  page.failed = false
  try {
    page.component = markRaw(await source.load(page.path))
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

/** Replaces the pages from one place on. */
export function putPage(from: number, page?: Page): void {
  // A tap leaves a caret behind. In a page that is no longer seen, the browser would search all of it for the next place to draw it.
  getSelection()?.removeAllRanges()
  setShown(false)
  pages.splice(from, pages.length, ...(page ? [page] : []))
  setShown(true)
}
