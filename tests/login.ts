import type { Browser, BrowserContextOptions, Locator, Page } from 'playwright-core'
import { afterAll, beforeAll, inject } from 'vitest'
import { launchBrowser, openPhonePage } from './browser'
import { type Android, installApp, origin } from './installed/android'
import { Phone } from './installed/phone'

export { agree } from './browser'

const files = inject('installed')
/** The URL of the app: on the server, or in the phone on which it is installed. */
export const appUrl: string = files ? origin : inject('url')

const phones = new Map<Page, Phone>()
let browser: Browser | undefined
let android: Android | undefined
beforeAll(async () => {
  if (files) android = await installApp(files)
  else browser = await launchBrowser()
})
afterAll(async () => {
  await browser?.close()
  await android?.close()
})

export async function newPhonePage(options?: BrowserContextOptions, phone = new Phone(inject('url'))): Promise<Page> {
  if (android) {
    const page = await android.start(phone, options)
    phones.set(page, phone)
    return page
  }
  if (!browser) throw new Error('The browser has not started')
  return openPhonePage(browser, options)
}

/** Returns a value that the app has stored: in the browser, or on the phone. */
export async function readStored<T>(page: Page, key: string): Promise<T> {
  const text = android ? phones.get(page)?.stored(key) : await page.evaluate(key => localStorage.getItem(key), key)
  return JSON.parse(text ?? 'null')
}

/** Logs in on the login page. */
export async function logIn(page: Page, name: string, mode: '全咨' | 'OA' = '全咨', password = 'demo123'): Promise<void> {
  if (page.url() === 'about:blank') await page.goto(appUrl)
  await page.locator('.picks').getByText(mode).tap()
  await page.fill('[placeholder=请输入姓名]', name)
  await page.fill('[placeholder=请输入密码]', password)
  await page.getByRole('button', { name: '登 录' }).tap()
}

/** Returns the first visible match. Hidden pages of the page stack often contain the same elements. */
export const visibleElement = (page: Page, selector: string): Locator => page.locator(selector).filter({ visible: true }).first()
export const tap = (page: Page, selector: string): Promise<void> => visibleElement(page, selector).tap()
