/**
 * After a lost response, nobody knows whether the server has carried out the write. Open pages load their data again, so that the user
 * sees it: when the user comes back to them, and the current one at once, or as soon as there is a connection again. A page with unsaved
 * input stays as it is.
 *
 * After some minutes away from a page, other users may have changed its data, too.
 */
import { currentPage, type Page } from '@/runtime/pages'

/**
 * Loads a part of a page's data again. Resolves to `false` if that has failed. `isWanted` returns `false` once the result would replace what
 * the user has entered meanwhile.
 */
export type Reload = (isWanted: () => boolean) => Promise<boolean>

/** In milliseconds. */
const maxAge = 5 * 60_000

interface PageData {
  readonly parts: Set<Reload>
  /** The value of `changes` when the data was loaded. */
  version: number
  /** When the data was loaded. In milliseconds */
  time: number
  isLoading: boolean
  /** Called once the data is loaded again. */
  readonly seen: Set<() => void>
}
const byPage = new WeakMap<Page, PageData>()
/** How often the data of open pages may have become outdated. */
let changes = 0

export const markOutdated = (): void => {
  changes++
}

async function reload(page: Page): Promise<void> {
  const data = byPage.get(page)
  // A failure would show a message over a page that the user only reads. The page loads once the phone is online.
  const isIdle = !data?.parts.size || data.isLoading || data.version === changes || !navigator.onLine
  // Loading could replace what the user has entered.
  const isWanted = () => ![...page.unsaved].some(({ changed }) => changed())
  if (isIdle || !isWanted()) return
  const version = changes
  const seen = [...data.seen]
  data.isLoading = true
  const results = await Promise.all([...data.parts].map(load => load(isWanted).catch(() => false)))
  data.isLoading = false
  if (!results.every(Boolean)) return
  data.version = version
  data.time = Date.now()
  for (const hook of seen) {
    data.seen.delete(hook)
    hook()
  }
  // Another response may have been lost meanwhile.
  void reload(page)
}

/** Loads the current page's data again if it may be outdated. `onSeen` runs when the page shows the result, now or later. */
export function reloadOutdated(onSeen?: () => void): void {
  const page = currentPage()?.front ?? currentPage()
  if (!page) return
  if (onSeen) byPage.get(page)?.seen.add(onSeen)
  void reload(page)
}

/** Registers a part of a page's data, and returns a function that removes it. */
export function registerPageData(page: Page, load: Reload): () => void {
  let data = byPage.get(page)
  if (!data) {
    const loaded: PageData = { parts: new Set(), version: changes, time: Date.now(), isLoading: false, seen: new Set() }
    data = loaded
    byPage.set(page, data)
    page.on.show.add(() => {
      if (Date.now() - loaded.time > maxAge) loaded.version = -1
      void reload(page)
    })
  }
  const { parts } = data
  parts.add(load)
  return () => parts.delete(load)
}
