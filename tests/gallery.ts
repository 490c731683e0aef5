import type { Page } from 'playwright-core'
import { afterAll, beforeAll } from 'vitest'
import { serveForms } from './forms/serve'
import { newPhone } from './login'

let gallery: Awaited<ReturnType<typeof serveForms>>
beforeAll(async () => {
  gallery = await serveForms()
})
afterAll(() => gallery?.close())

/** Opens a page that shows components by themselves; what it will ask for is set up before. */
export async function openGallery(address: string, prepare?: (page: Page) => unknown): Promise<Page> {
  const page = await newPhone()
  await prepare?.(page)
  await page.goto(galleryAddress(address))
  return page
}
export const galleryAddress = (address: string): string => `${gallery.url}#${address}`
