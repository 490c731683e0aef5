/*
 * Checks when a registered page loads its data again, with load functions whose calls the tests
 * count. Each test registers its page before anything else happens to it, because registration
 * stores the count of changes and the time that later calls compare against.
 */
import { expect, test, vi } from 'vitest'
import { makePage, pages, setPageSource } from '@/runtime/pages'
import { markOutdated, registerPageData, reloadOutdated } from './outdated'

test('a response that is lost while the page loads again makes it load once more, before the next action is a new one', async () => {
  setPageSource({ load: () => ({}), has: () => true, home: () => '' })
  const page = makePage('/list', {})
  const loads: (() => void)[] = []
  registerPageData(page, () => new Promise(resolve => loads.push(() => resolve(true))))
  const seen = [vi.fn(), vi.fn()]
  pages.push(page)
  for (const onSeen of seen) {
    markOutdated()
    // The first call starts a load that covers only the first hook. The second finds `isLoading`
    // set, so its hook waits for the load that follows.
    reloadOutdated(onSeen)
  }
  pages.pop()

  const called = () => seen.map(({ mock }) => mock.calls.length)
  for (const expected of [
    [1, 0],
    [1, 1]
  ]) {
    await vi.waitFor(() => expect(loads).toHaveLength(1))
    loads.pop()?.()
    await vi.waitFor(() => expect(called()).toEqual(expected))
  }
})

test('a page that the user comes back to after some minutes loads again, but not after a glance at another one, or offline', () => {
  vi.useFakeTimers()
  const page = makePage('/list', {})
  const load = vi.fn(async () => true)
  registerPageData(page, load)
  const comeBackAfter = (minutes: number) => {
    vi.advanceTimersByTime(minutes * 60_000)
    for (const hook of page.on.show) hook()
  }
  comeBackAfter(1)
  const connection = vi.spyOn(navigator, 'onLine', 'get').mockReturnValue(false)
  // Now six minutes old, the data gets version -1, but nothing loads offline. The old time stays,
  // so coming back after 0 more minutes loads at once.
  comeBackAfter(5)
  expect(load).not.toHaveBeenCalled()
  connection.mockRestore()
  comeBackAfter(0)
  expect(load).toHaveBeenCalledOnce()
  vi.useRealTimers()
})
