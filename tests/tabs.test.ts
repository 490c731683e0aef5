/*
 * Checks how the app behaves with several tabs, odd clocks and blocked storage. Tabs of one
 * browser context share `localStorage`, so the first two tests open a second tab, choose another
 * project and mode there, and check that the first tab or a copied URL still leads to its own
 * project. The next two control the page's clock to test dates. The last one takes the storage
 * away altogether.
 */
import type { Page } from 'playwright-core'
import { expect, inject, test } from 'vitest'
import { lockAndUnlock } from './browser'
import { logIn, newPhonePage, tap, visibleElement } from './login'
import { addRecord, openMenuEntry, waitForTitle } from './records'

const waitForProject = (page: Page, project: string) => visibleElement(page, `.name:has-text("${project}")`).waitFor()

const first = '临溪新城文化艺术中心'
const second = '望山湖污水处理厂二期扩建工程'

test('each tab keeps its own mode and project', async () => {
  const page = await newPhonePage()
  await logIn(page, 'site')
  await tap(page, `.card:has-text("${first}")`)
  await waitForProject(page, first)

  const other = await page.context().newPage()
  await other.goto(inject('url'))
  await tap(other, `.card:has-text("${second}")`)
  await waitForProject(other, second)
  // Stands for a change of mode in the other tab. The value is stored as JSON, hence the inner
  // quotes.
  await other.evaluate(() => localStorage.setItem('APPVERSIONSMANAGE', '"OA"'))

  // In the background, a reloaded tab renders only once a second.
  await page.bringToFront()
  // After the reload, the tab can no longer rely on its memory, and the shared storage holds the
  // other tab's choice.
  await page.reload()
  await waitForProject(page, first)
  await openMenuEntry(page, '旁站')
  await tap(page, 'main .card')
  await waitForTitle(page, '旁站详情')
})

test('the URL of a project page opens it in a new tab, even if another project was chosen last', async () => {
  const page = await newPhonePage()
  await logIn(page, 'site')
  await tap(page, `.card:has-text("${second}")`)
  await openMenuEntry(page, '旁站')
  // The record belongs to the second project, so finding its name later proves that the URL and
  // not the last choice decided.
  const name = (await visibleElement(page, 'main .card .subject').textContent()) ?? ''
  const address = page.url()
  const other = await page.context().newPage()
  await other.goto(inject('url'))
  await tap(other, `.card:has-text("${first}")`)
  await waitForProject(other, first)
  await other.evaluate(() => localStorage.setItem('APPVERSIONSMANAGE', '"OA"'))

  const opened = await page.context().newPage()
  // The list has to appear even though the details of the project can't be loaded.
  await opened.route('**/ProjectInfo**', route => route.abort())
  await opened.goto(address)
  const card = visibleElement(opened, `main .card:has-text("${name}")`)
  await card.waitFor()
  // The project follows when the user comes back to the page.
  await opened.unroute('**/ProjectInfo**')
  await lockAndUnlock(opened)
  await visibleElement(opened, `header:has-text("${second}")`).waitFor()
  await card.tap()
  await waitForTitle(opened, '旁站详情')
  await visibleElement(opened, `header:has-text("${second}")`).waitFor()
})

test('a phone with another time zone and a wrong date uses Beijing time', async () => {
  const page = await newPhonePage({ timezoneId: 'America/Los_Angeles' })
  // Sets the page's clock back by one day, while the test itself keeps the real time for
  // comparison.
  await page.clock.install({ time: Date.now() - 86_400_000 })
  await logIn(page, 'site', 'OA')
  await tap(page, '.van-tabbar-item:has-text("日程")')
  // Adding eight hours to UTC and cutting off the time gives Beijing's date: 17:00 UTC on 31 March
  // becomes 01:00 on 1 April.
  const today = new Date(Date.now() + 8 * 3_600_000).toISOString().slice(0, 10)
  await visibleElement(page, `h2:text-is("${today.slice(0, 7)}")`).waitFor()
  // The position among the days of the month, counted from 1, is the date. If no day is marked
  // with 今, it is 0 and the test fails.
  const place = await page.locator('.days .current').evaluateAll(days => days.findIndex(day => day.textContent?.includes('今')) + 1)
  expect(place).toBe(Number(today.slice(8)))
})

test('a list that stays open overnight no longer says 今天 for the records of the day before', async () => {
  const page = await newPhonePage()
  // The clock has to be in place before the app starts, so that its timers and dates follow the
  // later jump.
  await page.clock.install()
  await logIn(page, 'site')
  await tap(page, 'main .card')
  await visibleElement(page, '.menu').waitFor()
  await addRecord(page, 'ProjectSideStation', { Name: '冷却塔基础浇筑' })
  await openMenuEntry(page, '旁站')
  const card = visibleElement(page, 'main .card:has-text("冷却塔基础浇筑")')
  await card.getByText('今天').waitFor()
  // The page is neither reloaded nor touched, so the label has to change by itself.
  await page.clock.fastForward('24:00:00')
  await card.getByText('昨天').waitFor()
})

test('the app works without browser storage, until the tab is closed', async () => {
  const page = await newPhonePage()
  await page.addInitScript(() => {
    for (const name of ['localStorage', 'sessionStorage'])
      Object.defineProperty(window, name, {
        // Reading the property already throws, as in a browser that blocks storage, so a check
        // such as `if (window.localStorage)` would fail too.
        get() {
          throw new DOMException('', 'SecurityError')
        }
      })
  })
  await logIn(page, 'site')
  await tap(page, 'main .card')
  await openMenuEntry(page, '旁站')
  await visibleElement(page, 'main .card').waitFor()
})
