import type { Page } from 'playwright-core'
import { expect, test } from 'vitest'
import { openGallery } from './gallery'

const open = (address: string, theme = ''): Promise<Page> =>
  openGallery(address, page => page.addInitScript(value => localStorage.setItem('$clientId_theme', JSON.stringify(value)), theme))
const pressBack = (page: Page) => page.evaluate(() => (window as unknown as { backKey(): void }).backKey())

test('the form leads its user to what is missing, and takes it', async () => {
  const page = await open('/kinds')
  const save = page.getByRole('button', { name: '添加' })
  const message = page.getByRole('alert')

  await save.tap()
  await expect.poll(() => message.textContent()).toBe('工程名称没有填写')
  await page.getByLabel('工程名称').fill('三号楼')
  await expect.poll(() => message.count()).toBe(0)
  await page.getByLabel('旁站的关键部位').fill('顶板')

  await save.tap()
  await expect.poll(() => message.textContent()).toBe('开始日期没有填写')
  const { y = 0 } = (await message.boundingBox()) ?? {}
  expect(y).toBeGreaterThan(60)
  expect(y).toBeLessThan(400)
  await page.getByText('请选择开始日期').tap()
  await page.getByRole('button', { name: '确认' }).tap()

  await page.getByText('请选择类型').tap()
  await page.getByRole('button', { name: '安全', exact: true }).tap()
  await page.getByLabel('关联危险源').fill('深基坑')
  await save.tap()
  await page.getByText('可以提交').waitFor()
})

test('an amount is cut while it is typed, and sums and capitals follow', async () => {
  const page = await open('/kinds')
  const amount = page.getByLabel('合同金额')
  await amount.pressSequentially('12.345')
  expect(await amount.inputValue()).toBe('12.34')
  await page.getByText('壹拾贰元叁角肆分').waitFor()
  await page.getByLabel('数量').pressSequentially('1a2')
  await page.getByLabel('单价').pressSequentially('3.5')
  await page.getByText('42', { exact: true }).waitFor()
})

test('the back key closes a picker above a dialog, then the dialog', async () => {
  const page = await open('/dialog')
  await page.getByRole('button', { name: '生成招投标' }).tap()
  await page.getByText('请选择招标阶段').tap()
  await page.getByText('前期').waitFor()
  await pressBack(page)
  await page.getByText('前期').waitFor({ state: 'hidden' })
  await page.getByRole('dialog').waitFor()
  await pressBack(page)
  await page.getByRole('dialog').waitFor({ state: 'hidden' })
})

test.each(['add', 'edit', 'disabled'])('nothing is wider than the phone: %s', async state => {
  const page = await open(`/kinds?state=${state}`, 'dark')
  await page.getByText('巡视内容').waitFor()
  const wide = await page.evaluate(() =>
    [...document.querySelectorAll('main *')]
      .filter(element => element.getBoundingClientRect().right > innerWidth)
      .map(element => element.getAttribute('class'))
  )
  expect(wide).toEqual([])
})
