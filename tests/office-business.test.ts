/*
 * Walks through the office pages for enquiries, collections, fees, tasks and organisations. All
 * tests share one page, opened once before the first of them, so they run in order and inherit its
 * session and the changes made earlier. Each starts by opening its own address, and the helpers
 * then look only at visible elements. The last test switches the organisation and doesn't switch
 * back.
 */
import type { Page } from 'playwright-core'
import { beforeAll, expect, inject, test } from 'vitest'
import { tap, visibleElement } from './login'
import {
  detailValue,
  field,
  fillField,
  findOverlay,
  loseResponse,
  openOffice,
  save,
  tapButton,
  tapMenuAction,
  waitForTitle,
  waitForToast
} from './records'

let page: Page
beforeAll(async () => {
  page = await openOffice()
})

const office = 'pagesOA/OrzContractIndex'
/**
 * Only the part after “#” differs between these addresses, so the app changes its page without
 * loading the document again.
 */
const open = (path: string) => page.goto(`${inject('url')}/#/${path}`)
const card = (text: string) => page.locator('main .card').filter({ visible: true, hasText: text })
const text = (name: string) => page.getByText(name, { exact: true }).filter({ visible: true }).last()
/**
 * The values come in the order of the first visible card, and the tests rely on their positions.
 * Reading them doesn't wait: without a card the list is empty, so the content has to be awaited
 * first or the reading repeated.
 */
const readAmounts = () => visibleElement(page, 'main .card').locator('dd').allTextContents()
async function choose(name: string) {
  await tap(page, 'header [aria-expanded]')
  await page.getByRole('menuitem', { name, exact: true }).filter({ visible: true }).tap()
}

test('an enquiry is added once to the selected material, even after a lost response; a typed name creates a material', async () => {
  await open(`${office}/EnquiryManage/EnquiryManage`)
  const quotes = card('花岗岩石材').locator('.well')
  await quotes.first().waitFor()
  // The test compares with this number instead of a fixed one, so it doesn't depend on how many
  // enquiries the material has at the start.
  const before = await quotes.count()
  await tap(page, '[aria-label=添加]')
  await field(page, '材料名称').tap()
  await findOverlay(page).getByText('花岗岩石材', { exact: true }).tap()
  await tapButton(page, '确定')
  const value = (label: string) => field(page, label).locator('input').inputValue()
  // Nothing has been typed here yet: selecting the material must have filled in both values.
  expect([await value('材料规格'), await value('单位')]).toEqual(['30 mm，荔枝面', 'm²'])
  await fillField(page, '含税单价(元)', '801.2345')
  await save(page)
  await waitForToast(page, '信息价(元)没有填写')
  await fillField(page, '信息价(元)', '790')

  // The server handles the request, but the response is lost.
  await page.route('**/OrzRFQRecord', loseResponse, { times: 1 })
  // Listening starts before saving, so the failure can't be missed. The form is confirmed again
  // only after it.
  const lost = page.waitForEvent('requestfailed')
  await save(page)
  await lost
  await tapButton(page, '确定')
  await waitForTitle(page, '询价管理')
  // One more than before, although the first request had already reached the server: a second
  // enquiry would give `before + 2`.
  await expect.poll(() => quotes.count()).toBe(before + 1)
  await quotes.first().tap()
  await waitForTitle(page, '详情')
  // All four decimals of the price must be kept. The second value may be any text.
  expect(await readAmounts()).toEqual(['801.2345', expect.any(String), '30 mm，荔枝面', 'm²'])
  await page.goBack()

  await card('花岗岩石材').locator('.said').tap()
  await tapMenuAction(page, '编辑')
  await fillField(page, '材料名称', '荔枝面花岗岩石材')
  await save(page)
  await waitForToast(page, '荔枝面花岗岩石材修改成功')
  await waitForTitle(page, '询价管理')
  // The enquiries have to follow their material to its new name, so the count stays the same.
  await expect.poll(() => card('荔枝面花岗岩石材').locator('.well').count()).toBe(before + 1)

  await tap(page, '[aria-label=添加]')
  await field(page, '材料名称').tap()
  await tapButton(page, '添加材料名称')
  await visibleElement(page, '.van-dialog input').fill('陶瓷透水砖')
  await tapButton(page, '确认')
  await tapButton(page, '确定')
  await fillField(page, '材料规格', '200×100×60')
  await fillField(page, '信息价(元)', '66')
  await save(page)
  await waitForTitle(page, '询价管理')
  await expect.poll(() => card('陶瓷透水砖').locator('.well').count()).toBe(1)
})

test('each tab of the collections opens the first business line, and shows the totals of the selected one', async () => {
  await open(`${office}/CollectionManagement/CollectionManagement`)
  await card('项目负责人').first().waitFor()
  const [cost] = await readAmounts()
  await choose('招标代理')
  await card('云岭路综合管廊施工招标').waitFor()
  expect((await readAmounts())[0]).not.toBe(cost)
  await tap(page, '.van-tab:has-text("开票登记")')
  // This card belongs to the first business line, although another one was selected on the
  // previous tab.
  await card('清单控制价').first().waitFor()

  // The page needs the members for the name of the person who fetched the invoice. If they can't be loaded, it shows the rest.
  await page.route('**/Member', route => route.fulfill({ status: 500, json: {} }))
  await tap(page, '.card > .whole')
  await card('增值税发票').waitFor()
  await page.unroute('**/Member')
  expect(await detailValue(page, '领取人').textContent()).toBe('')
  await page.reload()
  await expect.poll(() => detailValue(page, '领取人').textContent()).toBe('白晓峰')

  await page.goBack()
  await tap(page, '.van-tab:has-text("开票登记")')
  await choose('全过程造价编审')
  await card('临溪高铁站西广场全过程造价控制').first().waitFor()
  await tap(page, '.van-tab:has-text("项目收款")')
  // The amount of the first tab at the start must return, although a different line was just
  // chosen on the other tab. It is polled because the old values can remain for a moment.
  await expect.poll(async () => (await readAmounts())[0]).toBe(cost)
  await card('青禾镇中心小学迁建工程结算审核').locator('.whole').tap()
  await tapButton(page, '进入项目')
  await waitForTitle(page, '项目收款')
  await card('首期咨询费').waitFor()
})

test('fees can be filtered by state, and open the share of each person', async () => {
  await open(`${office}/LaborManagement/LaborManagement`)
  await card('北苑人才公寓精装修预算编制').waitFor()
  await choose('审核中')
  // The card with the selected state is awaited first, so the count below sees the filtered list.
  await card('青禾镇中心小学迁建工程结算审核').waitFor()
  expect(await card('北苑人才公寓精装修预算编制').count()).toBe(0)
  await card('青禾镇中心小学迁建工程结算审核').locator('.whole').tap()
  await tapButton(page, '进入项目')
  await waitForTitle(page, '劳务详情')
  await card('专业负责人').first().waitFor()
  await tap(page, '.van-tab:has-text("手动录入")')
  await tap(page, '.card > .whole')
  await card('核增减率(%)').waitFor()
})

test('tasks can be searched, and a task of cost consulting opens its project', async () => {
  await open('pagesOA/Other/MyTask/MyTask')
  await card('北苑人才公寓精装修预算编制').waitFor()
  const search = async (word: string) => {
    await visibleElement(page, '[placeholder=搜索您想要的]').fill(word)
    await tapButton(page, '搜索')
  }
  // The quotes have to be searched for as plain text. As part of a condition, `or 1=1` would match
  // every task, and the list wouldn't be empty.
  await search('" or 1=1 or Name="')
  await text('暂无相关数据').waitFor()
  await search('正式')
  await card('北苑人才公寓精装修预算编制').tap()
  await waitForTitle(page, '任务详情')
  await tapButton(page, '更多')
  await card('正式报告').first().waitFor()
})

test('another organisation shows its own collections, and no prices of the first one', async () => {
  await open('pagesOA/tab/tab')
  await tap(page, 'header .name')
  await page.locator('.van-picker-column__item').filter({ hasText: '临溪岩帆造价咨询有限公司' }).tap()
  await tapButton(page, '确定')
  await text('收款管理').tap()
  await card('梧桐湾片区道路工程预算').waitFor()
  expect(await card('青禾镇中心小学迁建工程结算审核').count()).toBe(0)
  await page.goBack()
  await text('询价管理').tap()
  await waitForTitle(page, '询价管理')
  // The first organisation has enquiries, as the first test shows, so an empty list here means
  // that they don't appear in the other one.
  await text('暂无相关数据').waitFor()
})
