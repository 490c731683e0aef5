/*
 * Drives the screens for measurement checks, material tracking and building progress in a
 * phone-sized page, and compares what they show with what was entered. Each test logs in at one
 * menu entry, acts through visible labels and polls the screen, because results arrive after the
 * tap. Routes make requests fail, or lose the response after the server has done the work. The
 * tests then check that a second attempt neither repeats the work nor loses the user's input.
 */
import type { Route } from 'playwright-core'
import { expect, test } from 'vitest'
import { agree, tap, visibleElement } from './login'
import { fillField, findOverlay, logInAndOpen, logInElsewhere, loseResponse, projectOf, save, tapButton, waitForToast } from './records'

test('check items come from templates, and a typed reading is checked and counted at once', async () => {
  const page = await logInAndOpen('实测实量')
  await tap(page, 'a[aria-label=添加]')
  for (const label of ['总包单位', '分包单位作业班组', '施工阶段', '施工单位负责人', '监理单位', '监理单位负责人'])
    await fillField(page, label, '一')
  // These fields take a digit, unlike the ones above, which are filled with text.
  for (const label of ['建筑面积㎡', '甲方项目负责人', '检查人员']) await fillField(page, label, '1')
  await fillField(page, '检查部分', '五号楼六层')
  await tap(page, 'text=请选择检查内容')
  await tap(page, '.line:has-text("楼板厚度") .tick')
  await findOverlay(page).getByText(/^确定/).tap()
  await save(page)

  await tap(page, '.card:has-text("五号楼六层") >> text=检查数据录入')
  await tap(page, '.card:has-text("楼板厚度")')
  await tapButton(page, '添加')
  // The verdict is read before anything is saved. Typing 131 must turn it to 否, and deleting one
  // key after switching to 偏差值 must turn it to 是.
  const verdict = () => visibleElement(page, '.verdict').innerText()
  for (const key of '131') await tap(page, `.van-key:text-is("${key}")`)
  await expect.poll(verdict).toMatch(/否$/)
  await tap(page, '.entries button:has-text("偏差值")')
  await tap(page, '.van-key--delete, .van-key:has(.van-key__delete-icon)')
  await expect.poll(verdict).toMatch(/是$/)
  await tap(page, '.van-key:text-is("确定")')
  await waitForToast(page, '新增成功')
  // One passing reading gives a rate of 100.00, and the text ends with the count 1.
  await expect.poll(() => visibleElement(page, '.figures').innerText()).toMatch(/100\.00[\s\S]*1$/)

  // Removing the design value removes the readings, but none that the page doesn't show.
  const clear = async () => {
    await tapButton(page, '修改')
    await visibleElement(page, '[role=dialog] input').fill('')
    await tapButton(page, '确认')
  }
  const boss = await logInElsewhere('boss')
  // The query is taken from behind the first question mark of the whole address, so it is also
  // found inside a fragment, where `URL.search` would be empty.
  const { itemId } = Object.fromEntries(new URLSearchParams(page.url().split('?')[1]))
  const reading = { ProjectActualMeasurementItem_ID: itemId, Value: 121 }
  // This second reading is saved behind the page's back. The first attempt to clear is therefore
  // refused and brings the count to 2. The second attempt, with both readings known, brings it to
  // 0.
  await boss.call(`/api/Pro/${await projectOf(page)}/ProjectActualMeasurementRecored`, reading)
  await clear()
  await waitForToast(page, '请核对后重试')
  await expect.poll(() => visibleElement(page, '.figures').innerText()).toMatch(/2$/)
  await clear()
  await expect.poll(() => visibleElement(page, '.figures').innerText()).toMatch(/0\.00[\s\S]*0$/)
})

test('several elements can be moved to a later state at once', async () => {
  const page = await logInAndOpen('材料跟踪')
  const pane = '.element:has-text("9层")'
  const state = () => visibleElement(page, pane).innerText()
  await expect.poll(state).toMatch(/下单/)
  await tapButton(page, '批量流转')
  await waitForToast(page, '没有选中项！')
  await tap(page, `${pane} .van-checkbox`)
  await tapButton(page, '批量流转（1）')
  await tap(page, '.to')
  await tap(page, 'text=安装完成')
  // The page shows that the element has moved although the response was lost, and doesn't offer to move it on.
  await page.route('**/MultiNextState?*', loseResponse, { times: 1 })
  await tapButton(page, '保存')
  await agree(page)
  await waitForToast(page, '请检查网络设置!')
  await expect.poll(() => page.locator('.to').filter({ visible: true }).count()).toBe(0)
  await tapButton(page, '返回')
  await expect.poll(state).toMatch(/安装完成/)

  // Loading more elements keeps the selection, and the button for all selected elements stays in reach.
  await tapButton(page, '全选')
  await page.locator('.element').last().scrollIntoViewIfNeeded()
  await visibleElement(page, 'text=没有更多了').waitFor()
  await tapButton(page, '批量流转（50）')
  await expect.poll(() => page.locator('.move').filter({ visible: true }).count()).toBe(50)
  const move = async () => {
    // The wait starts before the taps, or a quick request could be missed. The length of the
    // posted array is the number of elements that are moved.
    const request = page.waitForRequest('**/MultiNextState*')
    await tapButton(page, '保存')
    await agree(page)
    return (await request).postDataJSON().length
  }
  // The list is loaded again after a failure, and keeps the user's selection.
  await tap(page, '.card:has(.to) .van-checkbox')
  await page.route('**/MultiNextState*', route => route.abort(), { times: 1 })
  // This also has to be registered before the move, because the failed request triggers the
  // reload.
  const reloaded = page.waitForResponse('**/GetTrackingDtata*')
  const chosen = await move()
  expect(chosen).toBeGreaterThan(30)
  await reloaded
  await waitForToast(page, '请检查网络设置!')
  // The route was used up by the first attempt, so this one reaches the server. An equal count
  // shows that the reload left the selection alone.
  expect(await move()).toBe(chosen)
  await waitForToast(page, '保存成功！')
})

test('a building is added once with its monthly progress if a response is lost, and can be moved up', async () => {
  const page = await logInAndOpen('形象进度')
  await tapButton(page, '更多')
  await tap(page, 'text=添加')
  await fillField(page, '楼栋/月份', '能源站')
  await fillField(page, '1月', '桩基')
  await fillField(page, '2月', '底板完成')
  const loseFebruary = async (route: Route) => {
    // Each month is posted by itself. Only February's response is lost, so the server has both
    // months although the page reports a failure.
    const { Month } = route.request().postDataJSON()
    await (Month === 2 ? loseResponse(route) : route.continue())
  }
  await page.route('**/ProjectBuildingProgress', loseFebruary)
  await tapButton(page, '确定')
  await waitForToast(page, '请检查网络设置!')
  await page.unroute('**/ProjectBuildingProgress')
  // The second attempt changes the name and January. It must update the building that the first
  // one created: the old name may not remain in the table.
  await fillField(page, '楼栋/月份', '能源中心')
  await fillField(page, '1月', '桩基完成')
  await tapButton(page, '确定')
  await waitForToast(page, '新增成功')
  const names = () => page.locator('tbody th').filter({ visible: true }).allInnerTexts()
  await expect.poll(async () => (await names()).at(-1)).toBe('能源中心')
  expect(await names()).not.toContain('能源站')
  const cells = await page.locator('tr:has-text("能源中心") td').allInnerTexts()
  // The exact list also fails if a month appears twice or January keeps its first text.
  expect(cells.filter(text => /桩基|底板/.test(text))).toEqual(['桩基完成', '底板完成'])
  await tap(page, 'tr:has-text("能源中心") td:text-is("桩基完成")')
  await tapButton(page, '更多')
  await tap(page, 'text=上移')
  await expect.poll(async () => (await names()).at(-2)).toBe('能源中心')
})
