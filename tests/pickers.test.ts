/*
 * Tests the pickers on a gallery page, with `answer` responding to its API requests. `open` passes
 * the initial values as JSON in the address. A test then opens a field, chooses in the full-screen
 * picker and calls `confirm`, after which the page holds the new values. The page prints them as
 * JSON in its `output` element, from which `readValues` takes them. Short lists and wheels apply a
 * choice without `confirm`, so their values are polled.
 */
import type { Page } from 'playwright-core'
import { expect, test } from 'vitest'
import { openGallery } from './gallery'
import { answer, id } from './pickers/server'

/**
 * Without `size`, `answer` uses its own default of 30 members and 30 departments.
 */
const open = (held: Record<string, unknown> = {}, size?: { members: number; departs: number }): Promise<Page> =>
  openGallery(`/pickers?${new URLSearchParams({ held: JSON.stringify(held) })}`, page => answer(page, size))
const screen = (page: Page) => page.locator('.full-screen')
/**
 * The match is exact because names contain each other: 4号地块住宅项目 is also a part of 14号地块住宅项目.
 */
const choose = (page: Page, name: string) => screen(page).getByText(name, { exact: true }).tap()
async function confirm(page: Page): Promise<void> {
  await screen(page).getByRole('button', { name: '确定' }).tap()
  // The picker has to be gone before the next step, which may open another one or read the values.
  await screen(page).waitFor({ state: 'detached' })
}
const readValues = async (page: Page) => JSON.parse((await page.locator('output').textContent()) ?? '')

// Each name is the last row of its list. For departments this follows from the tree and not from
// the count: the last root is 3, its last child is 43, then come 443 and 4443, whose own children
// would start at 44434 and so don't exist among 10,000.
test.each([
  ['监理人员', '郑志强4999', '4999'],
  ['部门', '设计单位4443', '4443']
])('a picker with thousands of rows renders only the visible ones: %s', async (field, last, word) => {
  const page = await open({}, { members: 5000, departs: 10_000 })
  await page.getByText(`请选择${field}`).tap()
  const rows = screen(page).locator('.virtual > *')
  // Waits for an eleventh row, because an empty list would also have fewer than 50.
  await rows.nth(10).waitFor()
  expect(await rows.count()).toBeLessThan(50)

  await screen(page).evaluate(element => element.scrollTo(0, element.scrollHeight))
  await screen(page).getByText(last, { exact: true }).waitFor()
  expect(await rows.count()).toBeLessThan(50)

  await page.getByPlaceholder('搜索您想要的').fill(word)
  // More than ten rows were shown before, so fewer than eight means that the search has taken
  // effect.
  await expect.poll(() => rows.count()).toBeLessThan(8)
  await choose(page, last)
  // Emptying the search brings back the whole list, and the choice must survive that.
  await page.getByPlaceholder('搜索您想要的').fill('')
  await confirm(page)
  await page.getByRole('button', { name: `移除${last}` }).waitFor()
})

test('selected entries keep their order, and stay selected even if the server no longer lists them', async () => {
  const gone = { UserID: 'gone', UserName: '退场人员' }
  const depart = { ID: id(3, 0), Name: '监理项目部' }
  const page = await open({ Supervisor: [gone], Departs: [depart] })
  await page.getByText('退场人员', { exact: true }).waitFor()

  await page.getByText('部门', { exact: true }).tap()
  // This is department 4, directly below the selected department 0. When it shows, the tree is
  // loaded, and confirming must not add the children of the selected entry.
  await screen(page).getByText('机电监理组', { exact: true }).first().waitFor()
  await confirm(page)
  expect((await readValues(page)).Departs).toMatchObject([depart])
  expect((await readValues(page)).Departs).toHaveLength(1)

  // 王建国 comes first in the list.
  for (const name of ['赵文博', '王建国']) {
    await page.getByText('监理人员', { exact: true }).tap()
    await choose(page, name)
    await confirm(page)
  }
  const names = (await readValues(page)).Supervisor.map((one: { UserName: string }) => one.UserName)
  // The entry held from the start comes first, then the others in the order in which they were
  // tapped.
  expect(names).toEqual(['退场人员', '赵文博', '王建国'])

  await page.getByText('退场人员', { exact: true }).tap()
  // A second tap deselects. This needs the picker to list the selected person, though the server
  // doesn't return them.
  await choose(page, '退场人员')
  await confirm(page)
  await page.getByText('退场人员', { exact: true }).waitFor({ state: 'detached' })
})

test("a selected name that is longer than its field doesn't hide the buttons", async () => {
  const UserName = '临溪新城文化艺术中心及地下停车库配套附属工程（含室外管网、景观绿化）'
  const page = await open({ Supervisor: [{ UserID: 'long', UserName }] })
  for (const name of [`移除${UserName}`, '选择监理人员']) {
    // A button without a box gives 0 for both, so that the first check fails.
    const { x = 0, width = 0 } = (await page.getByRole('button', { name, exact: true }).boundingBox()) ?? {}
    expect(x).toBeGreaterThan(0)
    expect(x + width).toBeLessThanOrEqual(390)
  }
})

test("a newly typed name is selected, and a name that is already listed isn't added again", async () => {
  const page = await open()
  await page.getByText('请选择监理人员').tap()
  // The list has to be loaded before a typed name can be recognised as one of its entries.
  await screen(page).getByText('王建国', { exact: true }).waitFor()
  for (const name of ['临时监理', '王建国']) {
    await page.getByRole('button', { name: '添加监理人员' }).tap()
    await page.getByPlaceholder('请输入', { exact: true }).fill(name)
    // The back key asks before the typed name is lost.
    await page.getByRole('button', { name: '返回' }).filter({ visible: true }).last().dispatchEvent('click')
    await page.getByRole('button', { name: '继续填写' }).tap()
    await page.getByRole('button', { name: '确认' }).tap()
  }
  await confirm(page)
  const chosen: { UserName: string }[] = (await readValues(page)).Supervisor
  expect(chosen.map(({ UserName }) => UserName)).toEqual(['临时监理', '王建国'])
})

test('an optional choice on wheels can be cleared, a required one not', async () => {
  const page = await open({ Material: '混凝土,C30', Address: '广东省-深圳市-福田区' })
  await page.getByText('广东省深圳市福田区').tap()
  await page.getByRole('button', { name: '清空' }).tap()
  await expect.poll(async () => (await readValues(page)).Address).toBe('')
  await page.getByText('混凝土,C30', { exact: true }).tap()
  // Waits for the wheels, because the button would also be absent before they open.
  await page.locator('.van-picker').filter({ visible: true }).waitFor()
  expect(await page.getByRole('button', { name: '清空' }).filter({ visible: true }).count()).toBe(0)
})

test('a short list selects with one tap, and an optional choice can be cleared there', async () => {
  const page = await open()
  const sheet = page.locator('.van-action-sheet')
  await page.getByText('采购方式', { exact: true }).tap()
  await sheet.getByText('其他,待定').tap()
  await expect.poll(async () => (await readValues(page)).Method).toBe('其他,待定')
  await page.getByText('采购方式', { exact: true }).tap()
  // The comma doesn't split the choice into two.
  expect(await sheet.getByText('其他').count()).toBe(1)
  await sheet.getByText('清空').tap()
  await expect.poll(async () => (await readValues(page)).Method).toBe('')
})

test('selected projects keep their type when the user searches or switches tabs', async () => {
  const page = await open()
  await page.getByText('请选择关联项目').tap()
  await choose(page, '3号地块住宅项目')
  await choose(page, '招标代理')
  await choose(page, '4号地块住宅项目')
  // Typing alone isn't enough here: the search starts with the button tapped next.
  await page.getByPlaceholder('搜索您想要的').fill('50')
  await choose(page, '搜索')
  await choose(page, '50号地块住宅项目')
  await confirm(page)
  // The first number of an ID is the type of the tab in which the project was chosen, and the
  // second counts from 0, so 3号 has 0-2. The project found by the search belongs to the tab that
  // was open, 2.
  expect((await readValues(page)).Projects).toEqual([
    { ID: '0-2', Name: '3号地块住宅项目', ProjectType: 0 },
    { ID: '2-3', Name: '4号地块住宅项目', ProjectType: 2 },
    { ID: '2-49', Name: '50号地块住宅项目', ProjectType: 2 }
  ])
})

test('selecting a document adds all its files once', async () => {
  const page = await open()
  await page.getByText('请选择关联文档').tap()
  await choose(page, '地下室方案')
  await confirm(page)
  const files = (await readValues(page)).Files
  // Both files of the document are added, and only the first one carries the document's ID.
  expect(files.map((file: { id?: string; Suffix: string }) => [file.Suffix, file.id])).toEqual([
    ['.pdf', id(5, 1)],
    ['.dwg', undefined]
  ])

  await page.getByText('关联文档', { exact: true }).tap()
  await choose(page, '例会纪要')
  await confirm(page)
  // Two files from before and one from the new document. Adding the first document again would
  // give five.
  expect((await readValues(page)).Files).toHaveLength(3)
})

test("scores can't exceed their weight, and are kept when the user goes back", async () => {
  const page = await open()
  await page.getByText('请选择模板').tap()
  const [first, second] = [0, 1].map(n => page.getByLabel('应得分数').nth(n))
  await first?.fill('50分')
  await second?.focus()
  // The weights are 60 and 40. Input that isn't a valid score becomes the full weight when the
  // field loses focus: 50分 and 120 give 60, and -3 gives 40.
  expect(await first?.inputValue()).toBe('60')
  await first?.fill('120')
  await second?.fill('-3')
  await second?.blur()
  expect(await second?.inputValue()).toBe('40')
  await second?.fill('0')
  await second?.blur()
  // 60 and 0 points out of 60 + 40 make 60%.
  await page.getByText('60%', { exact: true }).first().waitFor()
  // Leaves the picker without confirming. The 0 must still be there when it is opened again.
  await page.evaluate(() => (window as unknown as { backKey(): void }).backKey())
  await page.getByText('请选择模板').tap()
  expect(await second?.inputValue()).toBe('0')
  await confirm(page)
  // `ReduceScore` is the weight minus the score: 60 - 60 = 0 and 40 - 0 = 40.
  expect((await readValues(page)).Template.ProjectSaveAssessDetails).toMatchObject([
    { CurrentScore: 60, ReduceScore: 0 },
    { CurrentScore: 0, ReduceScore: 40 }
  ])
})

test("a list that can't be loaded shows the error and a retry button", async () => {
  const page = await open()
  const members = /\/api\/.*\/Member/
  // A route that is added later is asked first, so this one overrides `answer` until it is
  // removed.
  await page.route(members, route => route.fulfill({ status: 500, json: {} }))
  await page.getByText('请选择监理人员').tap()
  await screen(page).getByText('加载失败').waitFor()
  await page.unroute(members)
  await choose(page, '重新加载')
  await screen(page).getByText('王建国', { exact: true }).waitFor()
})

test('without a map service, the user types the name of the current place', async () => {
  const page = await open({ PointCoordinates: JSON.stringify([{ Pos: [118.1, 24.5], Title: '会展中心' }]) })
  await page.context().grantPermissions(['geolocation'])
  await page.context().setGeolocation({ longitude: 116.404, latitude: 39.915 })
  await page.getByText('会展中心', { exact: true }).tap()
  const longitude = page.getByPlaceholder('如 118.089425')
  expect(await longitude.inputValue()).toBe('118.1')
  await page.getByText('使用当前位置').tap()
  // The app converts the position of the device: 116.404 becomes 116.410244, and 39.915 becomes
  // 39.916404.
  await expect.poll(() => longitude.inputValue()).toBe('116.410244')
  await page.getByPlaceholder('请输入地址').fill('三号门')
  await confirm(page)
  expect((await readValues(page)).PointCoordinates).toMatchObject({ address: '三号门', longitude: 116.410244, latitude: 39.916404 })
})
