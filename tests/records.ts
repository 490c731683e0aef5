/** Helpers for tests of record areas. */
import type { BrowserContextOptions, Locator, Page } from 'playwright-core'
import sharp from 'sharp'
import { expect, inject } from 'vitest'
import type { Phone } from './installed/phone'
import { logIn, newPhonePage, readStored, tap, visibleElement } from './login'

export { loseResponse, waitForToast } from './browser'

export const tokenOf = (page: Page) => readStored<string>(page, 'storage_Token')
export const projectOf = async (page: Page) => (await readStored<{ ID: string }>(page, 'projectInfo')).ID
/** Adds a record to the current project, as if from another phone. */
export async function addRecord(page: Page, entity: string, record: object): Promise<void> {
  const headers = { Authorization: `Bearer ${await tokenOf(page)}` }
  const response = await page.request.post(`${inject('url')}/api/Pro/${await projectOf(page)}/${entity}`, { headers, data: record })
  expect(response.status()).toBe(200)
}

async function send<T>(token: string, path: string, body?: object, method = body ? 'POST' : 'GET'): Promise<T> {
  const headers = { Authorization: `Bearer ${token}`, 'Content-Type': 'application/json' }
  const response = await fetch(inject('url') + path, { method, headers, body: JSON.stringify(body) })
  expect(response.ok, `${method} ${path}`).toBe(true)
  return (await response.json()) as T
}
/** Logs a user in without a phone, and returns a function that sends requests as this user. */
export async function logInElsewhere(name: string) {
  const { Token = '', ...user } = await send<{ Token?: string; UserID: string; OrzID: string }>(
    '',
    `/api/Home/Login?name=${name}&password=demo123`,
    {}
  )
  return { ...user, call: <T = { ID: string }>(path: string, body?: object, method?: string) => send<T>(Token, path, body, method) }
}

/** Logs in to OA mode. */
export async function openOffice(name = 'boss'): Promise<Page> {
  const page = await newPhonePage()
  await logIn(page, name, 'OA')
  await visibleElement(page, '.van-tabbar').waitFor()
  return page
}
/** Logs in to OA mode and opens an entry of its home page. */
export async function openOfficeEntry(entry: string): Promise<Page> {
  const page = await openOffice()
  await page.getByText(entry, { exact: true }).filter({ visible: true }).first().tap()
  return page
}

/** Logs in and opens a menu entry of the main project. */
export async function logInAndOpen(entry: string, name = 'site', options?: BrowserContextOptions, phone?: Phone): Promise<Page> {
  const page = await newPhonePage(options, phone)
  await logIn(page, name)
  await openProjectMenu(page)
  await openMenuEntry(page, entry)
  return page
}
/** Opens the menu of the main project after the login. */
export async function openProjectMenu(page: Page): Promise<void> {
  await tap(page, '.card:has-text("临溪新城文化艺术中心")')
  await tap(page, '.van-tabbar-item:has-text("工作菜单")')
}
export const openMenuEntry = (page: Page, entry: string): Promise<void> => tap(page, `.menu button:has-text("${entry}")`)

/** Returns a promise and the function that resolves it, to hold back a response until the test has reached a certain point. */
export function holdBack(): [released: Promise<void>, release: () => void] {
  let release = () => {}
  const released = new Promise<void>(resolve => {
    release = resolve
  })
  return [released, release]
}

/** Sets the phone's clock, from the next load of the app on. */
export async function setTime(page: Page, now: string): Promise<void> {
  await page.clock.setFixedTime(now)
  // The app corrects the phone's clock by the `Date` header of responses. This hides the header.
  await page.addInitScript(() => {
    const { get } = Headers.prototype
    Headers.prototype.get = function (name) {
      return name === 'Date' ? null : get.call(this, name)
    }
  })
}

export const waitForTitle = (page: Page, text: string): Promise<void> =>
  visibleElement(page, `h1:text-is("${text}"), h1 > :text-is("${text}")`).waitFor()
/** Excludes elements that are fading out: they are visible, but can't be tapped. */
const stays = ':not([class*=leave-active] *)'
export const tapButton = (page: Page, name: string): Promise<void> =>
  page.getByRole('button', { name, exact: true }).and(page.locator(stays)).filter({ visible: true }).last().tap()
/** Returns the top overlay: an action sheet, a picker or a dialog. */
export const findOverlay = (page: Page): Locator =>
  page.locator('.van-popup:not(.van-toast, [class*=leave-active])').filter({ visible: true }).last()

export const field = (page: Page, label: string): Locator => visibleElement(page, `.van-field:has(:text-is("${label}"))`)
export const fillField = (page: Page, label: string, text: string): Promise<void> =>
  field(page, label).locator('input, textarea').fill(text)
/** Opens the picker of a field. A tap in the middle could hit the button that removes a selected name. */
async function openPicker(page: Page, label: string): Promise<void> {
  await field(page, label).waitFor()
  const arrow = field(page, label).locator('.arrow')
  await ((await arrow.count()) ? arrow : field(page, label)).tap()
}
/** Selects a choice of a field, in the form itself or in the overlay that it opens. */
export async function pickEntry(page: Page, label: string, name: string): Promise<void> {
  await field(page, label).waitFor()
  const choice = field(page, label).locator('.picks').getByText(name, { exact: true })
  if (await choice.count()) return choice.tap()
  await openPicker(page, label)
  await findOverlay(page).getByText(name, { exact: true }).last().tap()
}
/** Selects several entries of a picker, and confirms them. */
export async function pickAll(page: Page, label: string, ...names: string[]): Promise<void> {
  await openPicker(page, label)
  for (const name of names) await findOverlay(page).getByText(name, { exact: true }).last().tap()
  await findOverlay(page).getByRole('button', { name: '确定' }).tap()
}
/** Adds a photo from the album to a field. */
export async function choosePhoto(page: Page, label: string): Promise<void> {
  const buffer = await sharp({ create: { width: 400, height: 300, channels: 3, background: 'orange' } })
    .jpeg()
    .toBuffer()
  const chosen = page.waitForEvent('filechooser')
  await field(page, label).getByRole('button', { name: '添加' }).tap()
  await page.getByText('从相册选择').tap()
  await (await chosen).setFiles({ name: '现场.jpg', mimeType: 'image/jpeg', buffer })
}
/** Scrolls a list until the record with this name is loaded, and opens it. Other tests may have added records before it. */
export async function openListed(page: Page, name: string): Promise<void> {
  const card = visibleElement(page, `main .card:has-text("${name}")`)
  await expect
    .poll(async () => {
      if (!(await card.count())) await page.mouse.wheel(0, 600)
      return card.count()
    })
    .toBe(1)
  await card.tap()
}

/** Returns the value beside a label. Long labels consist of several elements, between which they wrap. */
export const detailValue = (page: Page, label: string): Locator => visibleElement(page, `dt:text-matches("^${label}$") + dd`)

/** Taps the button at the bottom of a form. */
export const save = (page: Page): Promise<void> => tap(page, '.dock button')

/** Waits until an approval shows a step with this result. */
export const waitForApprovalStep = (page: Page, name: string, result: string): Promise<void> =>
  visibleElement(page, `.steps li:has-text("${name}"):has(.tag:text-is("${result}"))`).waitFor()

/** Taps an action in the menu of a detail. */
export async function tapMenuAction(page: Page, name: string): Promise<void> {
  await tap(page, '.bar :is([aria-label=更多], [aria-label=其他], [aria-label=其它])')
  await findOverlay(page).getByText(name, { exact: true }).tap()
}
