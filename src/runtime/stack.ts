/**
 * Opens and closes pages, and keeps the browser history in step: the URL shows the current page, back leaves it, and a reload opens it
 * again.
 */
import { pageAddress, type Query, readAddress, received } from './address'
import { currentPage, homeAddress, makePage, type Page, pages, putPage, setShown } from './pages'
import { keepsBackKey } from './unsaved'

/** The history index of the first page of the stack. */
let bottom = 0
const top = () => bottom + pages.length - 1

// History changes are queued: `history.go()` is asynchronous, and a new entry must wait for it.
let steps: Promise<void> = Promise.resolve()
/** The `history.go()` call in progress: its target index, and the callback that runs when `popstate` reports it. */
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

/** Updates the URL after the query of a page has changed, so that a reload opens the page as it is now. */
export function readdress(page: Page): void {
  if (page === currentPage()) write('replaceState', page)
}

export function openPage(path: string, query: Query = {}): void {
  const page = makePage(path, received(query))
  putPage(pages.length, page)
  write('pushState', page)
}

/** Replaces the whole page stack with one page. */
export function relaunch(path: string, query: Query = {}): void {
  const page = makePage(path, received(query))
  const depth = top()
  putPage(0, page)
  bottom = 0
  if (depth > 0) travel(-depth)
  write('replaceState', page)
}

/** Creates the page of the current URL. */
function addressed(): Page {
  const { path, query } = readAddress(addressedPage())
  return makePage(path, query)
}
/** Opens the page of the current URL as the only one, at its index in the history. */
function reopen(place: number): Page {
  const page = addressed()
  bottom = place
  putPage(0, page)
  return page
}

export function back(by = 1): void {
  const place = top() - by
  if (pages.length > by) {
    putPage(pages.length - by)
    travel(-by)
  } else if (place >= 0) {
    // After a reload, the previous pages are only known to the browser's history.
    bottom = place + 1 - pages.length
    travel(-by)
    steps = steps.then(() => void reopen(place))
  } else {
    const home = readAddress(homeAddress())
    if (home.path !== currentPage()?.path) relaunch(home.path, home.query)
  }
}

export function handleBackKey(): void {
  if (!keepsBackKey(currentPage(), back)) back()
}

/** Returns the route in the current URL. */
export const addressedPage = (): string => location.hash.slice(1)

/** Index of a guard entry before the first page. Going back from the first page lands there, so that the app can ask before it exits. */
const entrance = -1

/** Goes back to the site that the browser showed before the app. */
export const leaveSite = (): void => history.go(entrance - 1 - top())

/** Opens the first page by its route. */
export function startPages(address: string): void {
  const { path, query } = readAddress(address)
  const page = makePage(path, query)
  const place: number | undefined = history.state?.place
  if (place === undefined) history.replaceState({ place: entrance }, '')
  bottom = place ?? 0
  putPage(0, page)
  write(place === undefined ? 'pushState' : 'replaceState', page)
  addEventListener('popstate', follow)
  document.addEventListener('visibilitychange', () => setShown(!document.hidden))
}

/** Handles the browser's back and forward buttons, and a URL that was edited by hand. */
function follow({ state }: PopStateEvent): void {
  const place: number | undefined = state?.place
  if (journey) {
    // The user has pressed back while the history was changing: undo it, or the URL would be wrong.
    if (place === undefined || place === journey.to) journey.arrived()
    else history.go(journey.to - place)
  } else if (place === top() - 1 && keepsBackKey(currentPage(), back)) {
    // The browser has already gone back: return to the page if it stays open.
    travel(1)
  } else if (place === entrance) {
    // In a new tab there is nothing before the app: continue from here.
    bottom = entrance + 1 - pages.length
    history.back()
  } else if (place !== undefined && place >= bottom && place <= top()) {
    putPage(place - bottom + 1)
  } else if (place === top() + 1) {
    putPage(pages.length, addressed())
  } else {
    // A URL that was edited by hand is a new entry after the current one.
    const page = reopen(place ?? top() + 1)
    if (place === undefined) write('replaceState', page)
  }
}
