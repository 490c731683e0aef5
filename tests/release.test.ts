import type { Page } from 'playwright-core'
import { test } from 'vitest'
import { logIn, newPhonePage, tap, visibleElement } from './login'
import { fillField, logInAndOpen, openMenuEntry, save, tapButton, waitForTitle, waitForToast } from './records'

/** Simulates a new release on the server. The files of the old one are missing until the page has been reloaded. */
async function simulateRelease(page: Page): Promise<void> {
  let isNew = false
  await page.route(/\/(\?.*)?$/, async (route, request) => {
    const response = await route.fetch()
    isNew ||= request.isNavigationRequest()
    await route.fulfill({ response, body: (await response.text()).replace(/src="(\/assets\/index-[^"]+)"/, 'src="$1?next"') })
  })
  await page.route('**/assets/**', (route, request) =>
    isNew || request.url().includes('?next') ? route.fallback() : route.fulfill({ status: 404 })
  )
}

test('a page whose code is missing after a new release opens in the new release', async () => {
  const page = await newPhonePage()
  // The connection fails while the app preloads its pages.
  await page.route('**/assets/projectPages*.js', route => route.abort())
  await logIn(page, 'site')
  await tap(page, 'main .card')
  await visibleElement(page, 'svg text').waitFor()
  await page.unroute('**/assets/projectPages*.js')
  await simulateRelease(page)
  await openMenuEntry(page, '旁站')
  await waitForTitle(page, '旁站')
  await visibleElement(page, 'a.card').waitFor()
  await tapButton(page, '返回')
  await visibleElement(page, 'svg text').waitFor()
})

test('a form that was open during a new release can be saved, and its approval started', async () => {
  const page = await logInAndOpen('旁站')
  await tap(page, '[aria-label=添加]')
  await fillField(page, '工程名称', '新版本后的旁站')
  await simulateRelease(page)
  await save(page)
  await tap(page, 'a.card:has-text("新版本后的旁站")')
  await tapButton(page, '发起审批')
  await tapButton(page, '确定')
  await waitForToast(page, '审批发起成功')
})
