/*
 * Walks through two record areas of OA mode as a user would: list, form, detail and back. Both
 * tests open their area with openOfficeEntry and wait for a title or toast after saving, since the
 * app answers asynchronously. The supplier test also opens a second page in the same browser
 * context, to change the record that the first page is editing.
 */
import type { Page } from 'playwright-core'
import { expect, test } from 'vitest'
import { tap, visibleElement } from './login'
import { field, fillField, openOfficeEntry, pickAll, save, tapButton, tapMenuAction, waitForTitle, waitForToast } from './records'

/**
 * Reads the subjects at once, without waiting for cards to appear, so the list has to be on the
 * screen before the call.
 */
const names = (page: Page) => visibleElement(page, '.list').locator('.card .subject').allTextContents()

test('a business opportunity is added with its customer and project, and approved in OA mode', async () => {
  const page = await openOfficeEntry('客户管理')
  await tap(page, '[aria-label=添加]')
  await pickAll(page, '客户名称', '临溪建工集团有限公司')
  await pickAll(page, '建设项目', '临溪新城文化艺术中心')
  await fillField(page, '关键人', '沈国栋')
  await fillField(page, '商机描述', '二期立项')
  // 公关计划 is still empty, so this save is refused. The form keeps the other values: nothing else is
  // filled in before the second save.
  await save(page)
  await waitForToast(page, '公关计划没有填写')
  await fillField(page, '公关计划', '下周拜访')
  await save(page)
  await waitForTitle(page, '客户管理')
  await tap(page, '.card:has-text("沈国栋")')
  expect(await visibleElement(page, '.card:has-text("公关计划")').textContent()).toMatch(/临溪建工集团有限公司.*临溪新城文化艺术中心/)

  await tapButton(page, '发起审批')
  await field(page, '审批流程').getByText('商机管理审批').waitFor()
  await tapButton(page, '确定')
  await waitForToast(page, '审批发起成功')
  await waitForTitle(page, '客户管理')
  await tap(page, '.card:has-text("沈国栋")')
  await visibleElement(page, '.hint:has-text("待")').waitFor()

  // A nested record in a customer's card has its own detail.
  await page.goBack()
  await tap(page, '.van-tab:has-text("客户列表")')
  await tap(page, '.card .well')
  expect(page.url()).toMatch(/CustomerManagement\/Detail\?.*itemId=/)
})

test('after a supplier was edited, the app returns to the list, which shows the change', async () => {
  const page = await openOfficeEntry('供应商管理')
  await waitForTitle(page, '供应商管理')
  const [first = ''] = await names(page)
  await tap(page, 'main .card')
  const place = (await visibleElement(page, '.facts dd:nth-of-type(3)').textContent()) ?? ''
  await tapMenuAction(page, '编辑')
  await fillField(page, '供应商名称', '青岚新材料有限公司')
  // Another user saves the same record meanwhile.
  const other = await page.context().newPage()
  await other.goto(page.url())
  await fillField(other, '供应类别', '岩棉与保温板')
  await save(other)
  await waitForToast(other, '修改成功')
  // A page renders only once a second while another one is in front of it.
  await other.close()
  await save(page)
  await waitForToast(page, '青岚新材料有限公司修改成功')
  await waitForTitle(page, '供应商管理')
  expect(await names(page)).not.toContain(first)
  await tap(page, '.card:has-text("青岚新材料有限公司")')
  // This page changed the name, the other one the category. Finding both shows that the later save
  // didn't write back the old category from its own form.
  await visibleElement(page, '.facts:has-text("岩棉与保温板")').waitFor()
  // Two empty texts would be equal too, so the comparison below needs a place that isn't empty.
  expect(place).not.toBe('')
  expect(await visibleElement(page, '.facts dd:nth-of-type(3)').textContent(), 'the place is kept in three parts').toBe(place)

  // A new record is visible even if the user had scrolled down the list.
  await page.goBack()
  await visibleElement(page, '.list').locator('.card').last().scrollIntoViewIfNeeded()
  await tap(page, '[aria-label=添加]')
  await fillField(page, '供应商名称', '云栖幕墙有限公司')
  await save(page)
  await waitForTitle(page, '供应商管理')
  const added = visibleElement(page, '.card:has-text("云栖幕墙有限公司")')
  // The position is measured from the top of the viewport: a card scrolled out above it has a
  // negative y.
  await expect.poll(async () => (await added.boundingBox())?.y).toBeGreaterThan(0)
})
