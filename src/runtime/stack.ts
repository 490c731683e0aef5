/**
 * Opens and closes pages. The browser's history follows them: the address shows the top page, back leaves it, and a reload
 * opens it again.
 */
import { pageAddress, type Query, readAddress, received } from './address'
import { currentPage, homeAddress, makePage, type Page, pages, putPage, setShown } from './pages'
import { keepsBackKey } from './unsaved'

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

/** For a page whose query has changed: a reload opens it as it is now. */
export function readdress(page: Page): void {
  if (page === currentPage()) write('replaceState', page)
}

export function openPage(path: string, query: Query = {}): void {
  const page = makePage(path, received(query))
  putPage(pages.length, page)
  write('pushState', page)
}

/** Closes every page and opens one in their place. */
export function relaunch(path: string, query: Query = {}): void {
  const page = makePage(path, received(query))
  const depth = top()
  putPage(0, page)
  bottom = 0
  if (depth > 0) travel(-depth)
  write('replaceState', page)
}

/** Makes the page that the browser's address names. */
function addressed(): Page {
  const { path, query } = readAddress(addressedPage())
  return makePage(path, query)
}
/** Opens it at its place in the history, with no other below it. */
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
    // After a reload only the browser knows what lay below.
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

/** The page that the browser's address names, as after a reload. */
export const addressedPage = (): string => location.hash.slice(1)

/** Lies before the first page, so that the back key there asks the app before it leaves. */
const entrance = -1

/** Leaves the app for what the browser showed before. */
export const leaveSite = (): void => history.go(entrance - 1 - top())

/** Opens the first page, by its address. */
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

/** The browser's own back and forward, and an address typed by hand. */
function follow({ state }: PopStateEvent): void {
  const place: number | undefined = state?.place
  if (journey) {
    // A press of the back key on the way would leave the address behind: it is taken back.
    if (place === undefined || place === journey.to) journey.arrived()
    else history.go(journey.to - place)
  } else if (place === top() - 1 && keepsBackKey(currentPage(), back)) {
    // The browser has gone already, so that a page which stays must be returned to.
    travel(1)
  } else if (place === entrance) {
    // In a new tab nothing lies before the app: then it goes on from here.
    bottom = entrance + 1 - pages.length
    history.back()
  } else if (place !== undefined && place >= bottom && place <= top()) {
    putPage(place - bottom + 1)
  } else if (place === top() + 1) {
    putPage(pages.length, addressed())
  } else {
    const page = reopen(place ?? 0)
    if (place === undefined) write('replaceState', page)
  }
}
