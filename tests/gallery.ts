import type { Browser, Page } from 'playwright-core'
import { afterAll, beforeAll } from 'vitest'
import { launchBrowser, openPhonePage } from './browser'
import { serveForms } from './forms/serve'

let browser: Browser
let gallery: Awaited<ReturnType<typeof serveForms>>
beforeAll(async () => {
  gallery = await serveForms()
  // Simulates a microphone that needs no permission, for voice notes.
  browser = await launchBrowser('--use-fake-device-for-media-stream', '--use-fake-ui-for-media-stream')
})
afterAll(async () => {
  await browser?.close()
  gallery?.close()
})

/** Opens a page that shows single components. `prepare` can set up the responses to its requests. */
export async function openGallery(address: string, prepare?: (page: Page) => unknown): Promise<Page> {
  const page = await openPhonePage(browser)
  await prepare?.(page)
  await page.goto(galleryAddress(address))
  return page
}
export const galleryAddress = (address: string): string => `${gallery.url}#${address}`
