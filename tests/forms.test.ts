/*
 * Fills in the gallery's forms as a user would, and checks messages, typed numbers, pickers, the
 * back key and the layout. The tests start with `open`, which registers a script that stores a
 * theme before the page's own scripts run; `state` in the address selects a variant of the form.
 * The back key is a function that the gallery puts on `window`, since a browser has no such key.
 * The labels and rules that the tests rely on are in the list of fields, so the two have to change
 * together.
 */
import type { Page } from 'playwright-core'
import { expect, test } from 'vitest'
import { openGallery } from './gallery'

const open = (address: string, theme = ''): Promise<Page> =>
  openGallery(address, page => page.addInitScript(value => localStorage.setItem('$clientId_theme', JSON.stringify(value)), theme))
const pressBack = (page: Page) => page.evaluate(() => (window as unknown as { backKey(): void }).backKey())

test('the form scrolls to a missing value, and accepts it', async () => {
  const page = await open('/kinds')
  const save = page.getByRole('button', { name: '添加' })
  const message = page.locator('.van-field__error-message')

  await save.tap()
  await expect.poll(() => message.textContent()).toBe('工程名称没有填写')
  expect(await page.getByLabel('工程名称').getAttribute('aria-describedby')).toBe(await message.getAttribute('id'))
  await page.getByLabel('工程名称').fill('三号楼')
  await expect.poll(() => message.count()).toBe(0)
  // `getByLabel` accepts part of a label. The whole one also names 关键工序施工情况.
  await page.getByLabel('旁站的关键部位').fill('顶板')

  await save.tap()
  await expect.poll(() => message.textContent()).toBe('开始日期没有填写')
  // The message has to be in the upper part of the screen, but below its first 60 pixels. Without
  // a box `y` is 0, which fails the first check.
  const { y = 0 } = (await message.boundingBox()) ?? {}
  expect(y).toBeGreaterThan(60)
  expect(y).toBeLessThan(400)
  await page.getByText('请选择开始日期').tap()
  await page.getByRole('button', { name: '确认' }).tap()

  // 关联危险源 is shown only while the type is 安全. It isn't marked as optional, so it has to be filled
  // in before the form can be saved.
  await page.getByRole('button', { name: '安全', exact: true }).tap()
  await page.getByLabel('关联危险源').fill('深基坑')
  await save.tap()
  await page.getByText('可以提交').waitFor()
})

test('an amount is cut to two decimals while it is typed, and updates sums and capitals', async () => {
  const page = await open('/kinds')
  const amount = page.getByLabel('合同金额')
  // Types key by key, since `fill` would set the whole text at once. The third decimal is cut off,
  // not rounded: 12.345 gives 12.34.
  await amount.pressSequentially('12.345')
  expect(await amount.inputValue()).toBe('12.34')
  await page.getByText('壹拾贰元叁角肆分').waitFor()
  // The letter is dropped, so the count is 12, and 12 × 3.5 gives the 42 that is expected below.
  await page.getByLabel('数量').pressSequentially('1a2')
  await page.getByLabel('单价').pressSequentially('3.5')
  await page.getByText('42', { exact: true }).waitFor()
})

test("numbers are typed on the app's own keyboard, and amounts show grouped digits", async () => {
  const page = await open('/kinds')
  const count = page.getByLabel('数量')
  await count.tap()
  // The keys give "-1.57", and the delete key then takes the 7 away.
  for (const key of ['-', '1', '.', '5', '7']) await page.locator('.van-key').getByText(key, { exact: true }).tap()
  await page.locator('.van-key--delete').tap()
  expect(await count.inputValue()).toBe('-1.5')
  await pressBack(page)
  await page.locator('.van-key').first().waitFor({ state: 'detached' })

  const price = page.getByLabel('单价')
  await price.pressSequentially('1234567')
  expect(await price.inputValue()).toBe('1,234,567')
  // The digits are grouped again after each key. After the 9 the text is "91,234,567", and the
  // caret has to stay behind the 9 for the 8 to land next to it.
  await page.keyboard.press('Home')
  await page.keyboard.type('98')
  expect(await price.inputValue()).toBe('981,234,567')
  await page.getByText('高于合同单价').waitFor()
})

test('the last typed line stays visible above the button and the keyboard', async () => {
  const page = await open('/kinds')
  const text = page.getByLabel('旁站的关键部位')
  const lines = Array.from({ length: 30 }, (_, line) => `第${line}层`).join('\n')
  /** The distance from the end of the last line to the button, or to the edge of the screen. */
  const room = async () => {
    const { y = 0, height = 0 } = (await text.boundingBox()) ?? {}
    const button = await page.getByRole('button', { name: '添加' }).boundingBox()
    const { height: screen = 0 } = page.viewportSize() ?? {}
    const line = y + height
    // The button counts only if its lower edge is below a point 24 pixels above the line's end;
    // otherwise the screen's edge is the limit. If the line ends at 600 and the button reaches
    // from 620 to 664 on a screen of 844, the room is 20. A negative result means that the line is
    // covered.
    return Math.min(screen, button && button.y + button.height > line - 24 ? button.y : screen) - line
  }
  await text.pressSequentially(lines)
  expect(await room()).toBeGreaterThanOrEqual(0)
  // A lower window has the effect of an open keyboard. The button then has to be below the visible
  // part, as the last check shows, so that it takes no room from the text.
  await page.setViewportSize({ width: 390, height: 500 })
  await text.press('Enter')
  await text.pressSequentially('顶板')
  expect(await room()).toBeGreaterThanOrEqual(0)
  expect(await page.getByRole('button', { name: '添加' }).evaluate(button => button.getBoundingClientRect().top > innerHeight)).toBe(true)
})

test('only an optional date can be cleared', async () => {
  const page = await open('/kinds?state=edit')
  await page.getByText('2026-10-14 06:30').tap()
  await page.getByRole('button', { name: '清空' }).filter({ visible: true }).last().tap()
  await page.getByText('请选择开始时间').tap()
  await pressBack(page)
  await page.getByText('2026-10-14', { exact: true }).tap()
  // Waits for the picker first, or the count of 0 could come from a popup that isn't there yet.
  // 开始日期 is required, unlike 开始时间 above.
  await page.locator('.van-picker').waitFor()
  expect(await page.locator('.van-popup').getByRole('button', { name: '清空' }).count()).toBe(0)
})

test("the keyboard's enter key doesn't report the fields that are still to be filled in", async () => {
  const page = await open('/kinds')
  await page.getByLabel('工程名称').fill('三号楼')
  await page.getByLabel('工程名称').press('Enter')
  // There is nothing to wait for when no message is expected, so a wrong one gets 300 ms to
  // appear.
  await page.waitForTimeout(300)
  expect(await page.locator('.van-field__error-message').count()).toBe(0)
})

test('the back key closes a picker above a dialog, then the dialog', async () => {
  const page = await open('/dialog')
  await page.getByRole('button', { name: '生成招投标' }).tap()
  await page.getByText('请选择招标阶段').tap()
  await page.getByText('前期').waitFor()
  // The first press may close only the picker. The dialog below it has to stay until the second
  // press.
  await pressBack(page)
  await page.getByText('前期').waitFor({ state: 'hidden' })
  await page.getByRole('dialog').waitFor()
  await pressBack(page)
  await page.getByRole('dialog').waitFor({ state: 'hidden' })
})

test.each(['add', 'edit', 'disabled'])('nothing is wider than the phone: %s', async state => {
  const page = await open(`/kinds?state=${state}`, 'dark')
  await page.getByText('巡视内容').waitFor()
  // Collects the classes of the elements that reach beyond the right edge, so a failure names
  // them.
  const wide = await page.evaluate(() =>
    [...document.querySelectorAll('main *')]
      .filter(element => element.getBoundingClientRect().right > innerWidth)
      .map(element => element.getAttribute('class'))
  )
  expect(wide).toEqual([])
})
