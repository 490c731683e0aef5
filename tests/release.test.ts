/*
 * Drives the app in a phone browser while its installation moves between releases, and checks what
 * the user keeps: input, open forms and pages that were not loaded yet. The tests share one
 * installation, one URL and one version counter, so each starts from the release that the test
 * before it left. The URL is stored once, and later releases are reached at that same URL.
 */
import type { BrowserContext, Page } from 'playwright-core'
import { afterAll, beforeAll, expect, test } from 'vitest'
import { install } from './installation'
import { logIn, newPhonePage, tap, visibleElement } from './login'
import { field, fillField, openMenuEntry, save, tapButton, waitForTitle, waitForToast } from './records'

const installation = install()
let url: string
/**
 * `release` increments before it uses the number, so the first release is 2.0.0 and the next
 * 3.0.0.
 */
let version = 1
const release = () => installation.start(`${++version}.0.0`)
beforeAll(async () => {
  url = await release()
})
afterAll(() => installation.close())

async function openProject(page: Page): Promise<void> {
  await page.goto(url)
  await logIn(page, 'site')
  await tap(page, '.card:has-text("临溪新城文化艺术中心")')
  await tap(page, '.van-tabbar-item:has-text("工作菜单")')
}

/** Opens the app in another tab of the same browser, with its cache. */
async function versionInNewTab(context: BrowserContext): Promise<string> {
  const page = await context.newPage()
  await page.goto(url)
  await tap(page, '.van-tabbar-item:has-text("我的")')
  // The backslashes are escaped twice, once for the TypeScript string and once for the quoted
  // string in the selector, so that the pattern sees `\D` and `\d`.
  const text = await visibleElement(page, ':text-matches("^\\\\D*\\\\d+\\\\.0\\\\.0$")').innerText()
  await page.close()
  return text.replace(/^\D*/, '')
}

/** Simulates that nobody uses the phone for a while. */
const rest = (page: Page) => page.clock.fastForward('30:00')

test('an open app moves to another release while it is unused, without losing input, and back again', async () => {
  const page = await newPhonePage()
  await page.clock.install()
  await openProject(page)
  await openMenuEntry(page, '旁站')
  await tap(page, '[aria-label=添加]')
  await fillField(page, '工程名称', '换版时的旁站')
  // Follows the viewer's page to its first script, so a status of 200 means that both still load,
  // also for a page of the earlier release.
  const loadViewer = () =>
    page.evaluate(async () => {
      const viewer = new DOMParser().parseFromString(await (await fetch('/hybrid/model.html')).text(), 'text/html')
      return (await fetch(viewer.querySelector('script[src]')?.getAttribute('src') ?? '')).status
    })
  expect(await loadViewer()).toBe(200)

  const scripts = () => page.evaluate(() => document.querySelector<HTMLScriptElement>('script[src]')?.src)
  const first = await scripts()
  await release()
  expect(await versionInNewTab(page.context())).toBe(`${version}.0.0`)
  expect(await loadViewer()).toBe(200)
  // The form is still open and unsaved here, so this rest must not move the app to the new
  // release.
  await rest(page)
  expect(await field(page, '工程名称').locator('input').inputValue()).toBe('换版时的旁站')
  await save(page)
  await visibleElement(page, 'a.card:has-text("换版时的旁站")').waitFor()
  expect(await scripts()).toBe(first)
  // Nothing is being entered any more, so this rest lets the app move, which shows as another
  // script URL.
  await rest(page)
  await expect.poll(scripts).not.toBe(first)
  await visibleElement(page, 'a.card:has-text("换版时的旁站")').waitFor()

  // The counter goes from 3 to 1, so that `release` installs 2.0.0 again, whose script URL must
  // equal `first`.
  version -= 2
  await release()
  expect(await versionInNewTab(page.context())).toBe(`${version}.0.0`)
  await rest(page)
  await expect.poll(scripts).toBe(first)
})

test('a page whose code is missing after a new release opens in the new release', async () => {
  const page = await newPhonePage()
  // The connection fails while the app preloads its pages.
  await page.route('**/assets/projectPages*.js', route => route.abort())
  await openProject(page)
  // The connection works again before the release, so opening the menu entry has to cope with code
  // of the earlier release that was never loaded.
  await page.unroute('**/assets/projectPages*.js')
  await release()
  await openMenuEntry(page, '旁站')
  await waitForTitle(page, '旁站')
  await visibleElement(page, 'a.card').waitFor()
  await tapButton(page, '返回')
  await visibleElement(page, '.menu button').waitFor()
})

test('a form that was open during a new release can be saved, and its approval started', async () => {
  const page = await newPhonePage()
  await openProject(page)
  await openMenuEntry(page, '旁站')
  await tap(page, '[aria-label=添加]')
  await fillField(page, '工程名称', '新版本后的旁站')
  await release()
  await save(page)
  await tap(page, 'a.card:has-text("新版本后的旁站")')
  await tapButton(page, '发起审批')
  await tapButton(page, '确定')
  await waitForToast(page, '审批发起成功')
})
