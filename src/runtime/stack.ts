/**
 * The pages that are open, the current one last. Every opening is an entry of its own and stays mounted until it is left,
 * so that a list keeps its rows and its place under the form that it opened.
 * The browser's history follows the stack: the address shows the top page, back leaves it, and a reload opens it again.
 */
import { type Component, markRaw, reactive, shallowReactive } from 'vue'
import { pageAddress, type Query, type Received, readAddress, received } from './address'

/** What it is given is between the page that offers it and those that call it. */
export type Operation = (...given: never[]) => void

export interface Page {
  readonly id: number
  readonly path: string
  readonly query: Received
  /** What the window is called when the tab's bar doesn't say. */
  readonly title?: string
  /** Absent while the page's code is on its way. */
  component?: Component
  failed: boolean
  /** True while the page is in front. */
  shown: boolean
  /** What the page lets others do with it, by name. */
  readonly offers: Map<string, Operation>
  /** Of a frame: the tab that the user sees. Others reach it through the frame. */
  front?: Page
  readonly on: { show: Set<() => void>; hide: Set<() => void>; back: Set<() => boolean> }
  /** What lies over the page, top last: each closes itself. */
  readonly layers: (() => void)[]
  /** Dialogs that functions have opened in the page. */
  readonly presented: Presented[]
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
    offers: markRaw(new Map()),
    presented: shallowReactive([])
  })

function make(path: string, query: Received): Page {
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

function setShown(page: Page | undefined, shown: boolean): void {
  if (!page || page.shown === shown) return
  page.shown = shown
  for (const hook of page.on[shown ? 'show' : 'hide']) hook()
}

/** Replaces the pages from one place on. */
function put(from: number, page?: Page): void {
  // A tap leaves a caret behind. In a page that is no longer seen, the browser would search all of it for the next place to draw it.
  getSelection()?.removeAllRanges()
  setShown(currentPage(), false)
  pages.splice(from, pages.length, ...(page ? [page] : []))
  setShown(currentPage(), true)
}

/** The place in the history of the page at the bottom of the stack. */
let bottom = 0
const top = () => bottom + pages.length - 1

// History steps are taken one after the other: going back takes a while, and a new entry must wait for it.
let steps: Promise<void> = Promise.resolve()
/** Where the history is being led, and what to do when it is there. */
let journey: { to: number; arrived(): void } | undefined

function travel(by: number): void {
  const to = top()
  const arrival = () =>
    new Promise<void>(arrived => {
      journey = { to, arrived }
      setTimeout(arrived, 1000)
      history.go(by)
    })
  steps = steps.then(arrival).then(() => {
    journey = undefined
  })
}
function write(how: 'pushState' | 'replaceState', page: Page): void {
  const place = top()
  steps = steps.then(() => history[how]({ place }, '', `#${pageAddress(page.path, page.query)}`))
}

export function openPage(path: string, query: Query = {}): void {
  const page = make(path, received(query))
  put(pages.length, page)
  write('pushState', page)
}

/** Closes every page and opens one in their place. */
export function relaunch(path: string, query: Query = {}): void {
  const page = make(path, received(query))
  const depth = top()
  put(0, page)
  bottom = 0
  if (depth > 0) travel(-depth)
  write('replaceState', page)
}

/** Makes the page that the browser's address names. */
function addressed(): Page {
  const { path, query } = readAddress(addressedPage())
  return make(path, query)
}
/** Opens it at its place in the history, with no other below it. */
function reopen(place: number): Page {
  const page = addressed()
  bottom = place
  put(0, page)
  return page
}

export function back(by = 1): void {
  const place = top() - by
  if (pages.length > by) {
    put(pages.length - by)
    travel(-by)
  } else if (place >= 0) {
    // After a reload only the browser knows what lay below.
    bottom = place + 1 - pages.length
    travel(-by)
    steps = steps.then(() => void reopen(place))
  } else {
    const home = readAddress(source.home())
    if (home.path !== currentPage()?.path) relaunch(home.path, home.query)
  }
}

/** Whether the page keeps the back key to itself: for what lies over it, or by its own wish. */
function keepsBackKey(page: Page | undefined): boolean {
  const closeLayer = page?.layers.at(-1)
  closeLayer?.()
  return !!closeLayer || [...(page?.on.back ?? [])].some(hook => hook())
}

export function backKey(): void {
  if (!keepsBackKey(currentPage())) back()
}

/** The page that the browser's address names, as after a reload. */
export const addressedPage = (): string => location.hash.slice(1)

/** Lies before the first page, so that the back key there asks the app before it leaves. */
const entrance = -1

/** Leaves the app for what the browser showed before. */
export const leaveSite = (): void => history.go(entrance - 1 - top())

/** Opens the first page, by its address. */
export function startPages(address: string): void {
  const { path, query } = readAddress(address)
  const page = make(path, query)
  const place: number | undefined = history.state?.place
  if (place === undefined) history.replaceState({ place: entrance }, '')
  bottom = place ?? 0
  put(0, page)
  write(place === undefined ? 'pushState' : 'replaceState', page)
  addEventListener('popstate', follow)
  document.addEventListener('visibilitychange', () => setShown(currentPage(), !document.hidden))
}

/** The browser's own back and forward, and an address typed by hand. */
function follow({ state }: PopStateEvent): void {
  const place: number | undefined = state?.place
  if (journey) {
    // A press of the back key on the way would leave the address behind: it is taken back.
    if (place === undefined || place === journey.to) journey.arrived()
    else history.go(journey.to - place)
  } else if (place === top() - 1 && keepsBackKey(currentPage())) {
    // The browser has gone already, so that a page which stays must be returned to.
    travel(1)
  } else if (place === entrance) {
    // In a new tab nothing lies before the app: then it goes on from here.
    bottom = entrance + 1 - pages.length
    history.back()
  } else if (place !== undefined && place >= bottom && place <= top()) {
    put(place - bottom + 1)
  } else if (place === top() + 1) {
    put(pages.length, addressed())
  } else {
    const page = reopen(place ?? 0)
    if (place === undefined) write('replaceState', page)
  }
}
