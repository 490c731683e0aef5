import { type Browser, type BrowserContextOptions, chromium, type Page } from 'playwright-core'
import { findChromium } from '../scripts/chromium.ts'

/** A phone in portrait, as most of the app's users hold it. */
export const phone: BrowserContextOptions = {
  viewport: { width: 390, height: 844 },
  deviceScaleFactor: 2,
  isMobile: true,
  hasTouch: true,
  locale: 'zh-CN',
  timezoneId: 'Asia/Shanghai'
}

export const launch = (...args: string[]): Promise<Browser> =>
  chromium.launch({
    executablePath: findChromium(),
    args: ['--disable-quic', '--no-first-run', '--disable-background-networking', '--disable-component-update', '--disable-sync', ...args]
  })

/** A phone of its own: no other test shares its storage. */
export async function takePhone(browser: Browser): Promise<Page> {
  const context = await browser.newContext(phone)
  context.setDefaultTimeout(60_000)
  return context.newPage()
}
