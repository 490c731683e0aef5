/*
 * Tests the office's customers and contracts, above all what happens to data that a form doesn't
 * show or only partly saves. Each test creates a small tree of records through the forms and then
 * edits it, so later steps rely on the names and amounts typed earlier. Amounts are compared with
 * the total that the page showed at the start.
 */
import type { Page } from 'playwright-core'
import { expect, test } from 'vitest'
import { tap, visibleElement } from './login'
import {
  detailValue,
  field,
  fillField,
  openOfficeEntry,
  pickAll,
  save,
  tapButton,
  tapMenuAction,
  waitForTitle,
  waitForToast
} from './records'

/**
 * The whole text must match, because one contract's name, 补充协议, is also the beginning of
 * another's.
 */
const card = (page: Page, name: string) => tap(page, `.subject:text-is("${name}")`)
const toggleSwitch = (page: Page, label: string) => field(page, label).locator('.van-switch').tap()

test("if saving a customer's contacts fails, a retry adds them without a second customer", async () => {
  const page = await openOfficeEntry('客户管理')
  await tap(page, '.van-tab:has-text("客户列表")')
  await tap(page, '[aria-label=添加]')
  await fillField(page, '单位名称', '青岚片区')
  await fillField(page, '邮箱', 'office@qinglan.example')
  await tap(page, 'button:has-text("新增表格")')
  await fillField(page, '姓名', '沈国栋')
  await fillField(page, '手机号码', '13800004035')
  await tapButton(page, '确定')
  // Only the request for the contacts fails, and only once. The customer itself has been saved by
  // then.
  await page.route('**/OrzCommissionedContact/*', route => route.fulfill({ status: 500, json: { Message: '数据库维护中' } }), { times: 1 })
  await save(page)
  await waitForToast(page, '单位已保存，联系人未保存，请重试')
  await save(page)
  await waitForTitle(page, '客户管理')
  // A retry that created the customer again would show two cards.
  expect(await page.locator('.card:has-text("青岚片区")').filter({ visible: true }).count()).toBe(1)

  await card(page, '青岚片区')
  await visibleElement(page, '.well:has-text("沈国栋") [aria-label=拨打13800004035]').waitFor()
  await visibleElement(page, '[aria-label="发邮件给office@qinglan.example"]').waitFor()
  await tapMenuAction(page, '添加子项')
  expect(await field(page, '父级').textContent()).toContain('青岚片区')
  await fillField(page, '单位名称', '青岚建设有限公司')
  await save(page)
  await waitForTitle(page, '客户管理')

  // A unit that isn't an area must belong to one. The form for editing it shows this area.
  await tap(page, '[aria-label=添加]')
  await fillField(page, '单位名称', '石桥水务有限公司')
  // Switching this off turns the unit into one that isn't an area, so the field for its area
  // becomes required.
  await toggleSwitch(page, '是否为区域')
  await save(page)
  await waitForToast(page, '选择区域没有填写')
  await pickAll(page, '选择区域', '青岚片区')
  await save(page)
  await waitForTitle(page, '客户管理')
  await card(page, '石桥水务有限公司')
  await tapMenuAction(page, '编辑')
  expect(await field(page, '父级').textContent()).toContain('青岚片区')
  // The first step leaves the form, the second the detail page.
  await page.goBack()
  await page.goBack()

  await card(page, '青岚片区')
  await tapMenuAction(page, '编辑')
  await tap(page, '.van-field [aria-label^=删除]')
  await save(page)
  await waitForToast(page, '青岚片区修改成功')
  await card(page, '青岚片区')
  // Without waiting for the detail, the count below could be zero just because nothing has loaded.
  await visibleElement(page, 'h2:text-is("基本信息")').waitFor()
  expect(await page.getByText('沈国栋').filter({ visible: true }).count()).toBe(0)
})

test('editing a contract keeps its amount, terms and markup, and its detail links to the contracts below it', async () => {
  const page = await openOfficeEntry('合同管理')
  const total = async () => Number((await visibleElement(page, '.share b').textContent())?.replaceAll(',', ''))
  // The list is loaded before the total.
  await expect.poll(total).toBeGreaterThan(0)
  const before = await total()
  // Fills in what each new contract needs and saves it. Other fields must be filled before the
  // call, because the form is gone afterwards.
  const add = async (name: string) => {
    await fillField(page, '合同名称', name)
    await field(page, '编号日期').tap()
    await tapButton(page, '确认')
    await pickAll(page, '项目类型', '造价咨询')
    await save(page)
    await waitForTitle(page, '合同管理')
  }
  await tap(page, '[aria-label=添加]')
  await fillField(page, '合同金额(元)', '1234567.89')
  // The bare < must come back as text and not be taken for the start of a tag.
  await fillField(page, '备注', '变更<3万不调价')
  await toggleSwitch(page, '合同送出')
  await fillField(page, '份数', '4')
  await add('青岚片区造价咨询合同')
  // Comparing to two decimals allows for the rounding errors of floating-point sums.
  await expect.poll(total).toBeCloseTo(before + 1234567.89, 2)

  // The first child is the parent of the second, which makes a tree of three levels.
  for (const [parent, name] of [
    ['青岚片区造价咨询合同', '补充协议'],
    ['补充协议', '补充协议之一']
  ] as const) {
    await card(page, parent)
    await tapMenuAction(page, '添加子合同')
    await add(name)
  }
  await tap(page, 'button:text-is("查看")')
  await card(page, '补充协议之一')
  await tapMenuAction(page, '编辑')
  await fillField(page, '合同金额(元)', '-67.89')
  await fillField(page, '付款方', '青岚建设投资有限公司')
  await save(page)
  await waitForTitle(page, '合同管理')
  expect(page.url()).toContain('ChildContract')
  // A negative amount lowers the total: 1234567.89 - 67.89 = 1234500.
  await expect.poll(total).toBeCloseTo(before + 1234500, 2)
  await page.goBack()

  await card(page, '青岚片区造价咨询合同')
  await tapMenuAction(page, '编辑')
  await toggleSwitch(page, '合同送出')
  // Waiting starts before the tap, or the request could be missed.
  const edited = page.waitForRequest(request => request.method() === 'PUT')
  await save(page)
  // The category is sent as JSON text, and editing another field mustn't lose it.
  expect((await edited).postDataJSON()).toMatchObject({ ContractCategory: '["1"]' })
  await waitForToast(page, '修改成功')
  await card(page, '青岚片区造价咨询合同')
  await visibleElement(page, 'dt:text-is("备注")').waitFor()
  const said = await visibleElement(page, 'main').textContent()
  for (const text of ['1,234,567.89', '造价咨询', '变更<3万不调价']) expect(said).toContain(text)
  // Switching off 合同送出 also removes the number of copies entered with it. The text joins label and
  // value, hence 份数4.
  expect(said).not.toContain('份数4')
  await tap(page, 'button.well:has-text("补充协议")')
  await detailValue(page, '父级合同').getByText('青岚片区造价咨询合同', { exact: true }).waitFor()
  await page.goBack()
  await page.goBack()

  await card(page, '青禾镇中心小学迁建项目后评价合同')
  await tapMenuAction(page, '编辑')
  expect(await field(page, '合同金额(元)').textContent()).toContain('修改后需重新审批')
  await page.goBack()
  await page.goBack()

  // The remark of this contract contains markup. The form shows it as plain text.
  const written = '临溪档案馆新馆监理服务合同'
  await card(page, written)
  await tapMenuAction(page, '编辑')
  expect(await field(page, '备注').locator('textarea').inputValue()).toMatch(/签订付 10 %/)
  // Another field is changed, so saving mustn't replace the remark's markup with the plain text
  // shown in the form. The bold 10 % below proves that it's still there.
  await fillField(page, '合同份数', '8')
  await save(page)
  await waitForToast(page, `${written}修改成功`)
  await card(page, written)
  await visibleElement(page, 'b:text-is("10 %")').waitFor()
})
