/**
 * Opens and closes pages, and keeps the browser history in step: the URL shows the current page, back leaves it, and a reload opens it
 * again.
 */
import { pageAddress, type Query, readAddress, toPageQuery } from './address'
import { currentPage, homeAddress, makePage, type Page, pages, replacePages, setShown } from './pages'
import { interceptBackKey } from './unsaved'

// Each history entry stores its index as `place` in `history.state`.
/** The history index of the first page of the stack. */
let firstIndex = 0
const currentIndex = () => firstIndex + pages.length - 1

// History changes are queued: `history.go()` is asynchronous, and a new entry must wait for it.
let historyQueue: Promise<void> = Promise.resolve()
/** The `history.go()` call in progress: its target index, and the callback that runs when `popstate` reports it. */
let pendingMove: { to: number; arrived(): void } | undefined

function moveInHistory(by: number): void {
  const to = currentIndex()
  const arrival = () =>
    new Promise<void>(arrived => {
      pendingMove = { to, arrived }
      setTimeout(arrived, 1000)
      history.go(by)
    })
  historyQueue = historyQueue.then(arrival).then(() => {
    pendingMove = undefined
  })
}
function writeEntry(how: 'pushState' | 'replaceState', page: Page): void {
  const place = currentIndex()
  const route = pageAddress(page.path, page.query)
  historyQueue = historyQueue.then(() => history[how]({ place }, '', `#${route}`))
}

/** Updates the URL after the query of a page has changed, so that a reload opens the page as it is now. */
export function updateUrl(page: Page): void {
  if (page === currentPage()) writeEntry('replaceState', page)
}

export function openPage(path: string, query: Query = {}): void {
  const page = makePage(path, toPageQuery(query))
  replacePages(pages.length, page)
  writeEntry('pushState', page)
}

/** Replaces the whole page stack with one page. */
export function relaunch(path: string, query: Query = {}): void {
  const page = makePage(path, toPageQuery(query))
  const depth = currentIndex()
  replacePages(0, page)
  firstIndex = 0
  if (depth > 0) moveInHistory(-depth)
  writeEntry('replaceState', page)
}

/** Creates the page of the current URL. */
function createPageOfUrl(): Page {
  const { path, query } = readAddress(currentRoute())
  return makePage(path, query)
}
/** Opens the page of the current URL as the only one, at its index in the history. */
function openPageOfUrl(index: number): Page {
  const page = createPageOfUrl()
  firstIndex = index
  replacePages(0, page)
  return page
}

export function back(by = 1): void {
  const target = currentIndex() - by
  if (pages.length > by) {
    replacePages(pages.length - by)
    moveInHistory(-by)
  } else if (target >= 0) {
    // After a reload, the previous pages are only known to the browser's history.
    firstIndex = target + 1 - pages.length
    moveInHistory(-by)
    historyQueue = historyQueue.then(() => void openPageOfUrl(target))
  } else {
    const home = readAddress(homeAddress())
    if (home.path !== currentPage()?.path) relaunch(home.path, home.query)
  }
}

export function handleBackKey(): void {
  if (!interceptBackKey(currentPage(), back)) back()
}

/** Returns the route in the current URL. */
export const currentRoute = (): string => location.hash.slice(1)

/** Index of a guard entry before the first page. Going back from the first page lands there, so that the app can ask before it exits. */
const guardIndex = -1

/** Goes back to the site that the browser showed before the app. */
export const leaveSite = (): void => history.go(guardIndex - 1 - currentIndex())

/** The routes that `reopenPages` has written. Their pages are only opened when the user goes back to them. */
let reopened: readonly string[] = []
/** Returns the routes of all pages to which the user can go back, and that of the current page. */
export const openRoutes = (): string[] => [...reopened.slice(0, firstIndex), ...pages.map(({ path, query }) => pageAddress(path, query))]

/** Writes the routes of pages that were open before the app was ended to the browser history. Then `startPages` opens the last one. */
export function reopenPages(routes: readonly string[]): void {
  reopened = routes
  history.replaceState({ place: guardIndex }, '')
  for (const [place, route] of routes.entries()) history.pushState({ place }, '', `#${route}`)
}

/** Opens the first page by its route. */
export function startPages(address: string): void {
  const { path, query } = readAddress(address)
  const page = makePage(path, query)
  const place: number | undefined = history.state?.place
  if (place === undefined) history.replaceState({ place: guardIndex }, '')
  firstIndex = place ?? 0
  replacePages(0, page)
  writeEntry(place === undefined ? 'pushState' : 'replaceState', page)
  addEventListener('popstate', follow)
  document.addEventListener('visibilitychange', () => setShown(!document.hidden))
}

/** Handles the browser's back and forward buttons, and a URL that was edited by hand. */
function follow({ state }: PopStateEvent): void {
  const place: number | undefined = state?.place
  if (pendingMove) {
    // The user has pressed back while the history was changing: undo it, or the URL would be wrong.
    if (place === undefined || place === pendingMove.to) pendingMove.arrived()
    else history.go(pendingMove.to - place)
  } else if (place === currentIndex() - 1 && interceptBackKey(currentPage(), back)) {
    // The browser has already gone back: return to the page if it stays open.
    moveInHistory(1)
  } else if (place === guardIndex) {
    // In a new tab there is nothing before the app: continue from here.
    firstIndex = guardIndex + 1 - pages.length
    history.back()
  } else if (place !== undefined && place >= firstIndex && place <= currentIndex()) {
    replacePages(place - firstIndex + 1)
  } else if (place === currentIndex() + 1) {
    replacePages(pages.length, createPageOfUrl())
  } else {
    // A URL that was edited by hand is a new entry after the current one.
    const page = openPageOfUrl(place ?? currentIndex() + 1)
    if (place === undefined) writeEntry('replaceState', page)
  }
}
