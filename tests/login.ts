import type { Browser, BrowserContextOptions, Locator, Page } from 'playwright-core'
import { afterAll, beforeAll, inject } from 'vitest'
import { launchBrowser, openPhonePage } from './browser'

export { agree } from './browser'

let browser: Browser
beforeAll(async () => {
  browser = await launchBrowser()
})
afterAll(() => browser?.close())

export const newPhonePage = (options?: BrowserContextOptions): Promise<Page> => openPhonePage(browser, options)

/** Logs in on the login page. */
export async function logIn(page: Page, name: string, mode: '全咨' | 'OA' = '全咨', password = 'demo123'): Promise<void> {
  if (!page.url().startsWith(inject('url'))) await page.goto(inject('url'))
  await page.locator('.picks').getByText(mode).tap()
  await page.fill('[placeholder=请输入姓名]', name)
  await page.fill('[placeholder=请输入密码]', password)
  await page.getByRole('button', { name: '登 录' }).tap()
}

/** Returns the first visible match. Hidden pages of the page stack often contain the same elements. */
export const visibleElement = (page: Page, selector: string): Locator => page.locator(selector).filter({ visible: true }).first()
export const tap = (page: Page, selector: string): Promise<void> => visibleElement(page, selector).tap()
