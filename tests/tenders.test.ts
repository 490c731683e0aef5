/*
 * Drives the app through Playwright along two business flows: a contract plan that is turned into
 * a tender and moved through its states, and stage costs whose edits must change a total. Both
 * tests log in through logInAndOpen and then stay on one page, so later steps depend on the
 * records that earlier steps saved. Waiting for a toast, title or card after an action keeps the
 * steps in order.
 */
import { expect, test } from 'vitest'
import { agree, tap, visibleElement } from './login'
import { detailValue, fillField, logInAndOpen, openMenuEntry, save, tapButton, tapMenuAction, waitForTitle, waitForToast } from './records'

test('a contract plan becomes a tender, which can be started and ended, and opens its documents', async () => {
  const page = await logInAndOpen('合约规划')
  await tap(page, 'a[aria-label=添加]')
  await fillField(page, '合约规划编号', 'HY-200')
  await fillField(page, '合约规划名称', '直饮水设备采购')
  await fillField(page, '目标成本(元)', '125000.5')
  await save(page)
  // The amount typed as 125000.5 has to come back grouped and with two decimals.
  await visibleElement(page, '.card:has-text("直饮水设备采购"):has-text("125,000.50"):has-text("未生成")').tap()

  // Confirming with nothing chosen must be refused; the choices are then made and confirmed again.
  await tap(page, '.dock button')
  await tapButton(page, '确定')
  await waitForToast(page, '招标阶段没有填写')
  await tapButton(page, '施工阶段')
  await tapButton(page, '设备招标')
  await tapButton(page, '确定')
  await waitForToast(page, '发起招投标成功')
  await waitForTitle(page, '合约规划')
  await visibleElement(page, '.card:has-text("直饮水设备采购"):has-text("已生成招投标")').tap()
  await tapMenuAction(page, '生成招投标')
  await waitForToast(page, '所选的数据没有')
  await tapButton(page, '返回')
  await waitForTitle(page, '合约规划')
  await tapButton(page, '返回')

  await openMenuEntry(page, '招标台账')
  // Locators are looked up anew at each use, so this one still works after the detail page was
  // opened and left.
  const card = page.locator('.card').filter({ visible: true, hasText: '直饮水设备采购' })
  await card.waitFor()
  // count() doesn't wait. Without the waitFor above, a list that hasn't been drawn yet would also
  // give 0.
  expect(await card.getByRole('button', { name: '查看' }).count()).toBe(0)
  await card.tap()
  for (const [step, state] of [
    ['招标启动', '启动'],
    ['招标结束', '结束']
  ] as const) {
    await tap(page, `.dock button:has-text("${step}")`)
    await agree(page)
    await visibleElement(page, `.subject .tag:text-is("${state}")`).waitFor()
    // Repeating a step that is already done must give a message instead of changing the state
    // again.
    await tapMenuAction(page, step)
    await waitForToast(page, `该招投标已${state}！`)
  }
  await tapButton(page, '返回')
  await card.getByRole('button', { name: '查看' }).tap()
  await waitForTitle(page, '招标过程文件')
  await visibleElement(page, '.none').waitFor()
  await tapButton(page, '返回')

  await page.locator('.card', { hasText: '舞台机械' }).getByRole('button', { name: '查看' }).tap()
  await tap(page, '.van-tab:has-text("开评标")')
  await waitForTitle(page, '开评标')
  await tap(page, '.card:has-text("舞台机械")')
  await detailValue(page, '第一候选人').getByText('启辰舞台设备有限公司').waitFor()
})

test('costs belong to a stage, and each change updates the totals', async () => {
  const page = await logInAndOpen('进度成本')
  const stage = async (name: string) => {
    await tap(page, 'h1 button')
    await tapButton(page, name)
    await visibleElement(page, `h1:has-text("${name}")`).waitFor()
  }
  // The separators have to go first, since Number('50,006.25') is NaN.
  const total = async () => Number((await visibleElement(page, '.figures dd').innerText()).replaceAll(',', ''))
  await stage('屋面与砌体阶段')
  await visibleElement(page, '.card h2').waitFor()
  const before = await total()

  await tap(page, 'a[aria-label=添加]')
  await fillField(page, '项目名称', '屋面检修梯')
  await fillField(page, '实物量', '12')
  await fillField(page, '实物价', '150')
  await save(page)
  const card = visibleElement(page, '.card:has-text("屋面检修梯")')
  // 12 × 150 = 1,800.00.
  await card.filter({ hasText: '¥1,800.00' }).waitFor()
  await stage('主体结构阶段')
  await visibleElement(page, '.card h2').waitFor()
  expect(await card.count()).toBe(0)
  await stage('屋面与砌体阶段')

  await card.tap()
  await tapMenuAction(page, '编辑')
  await fillField(page, '构件工程量', '1000.125')
  await fillField(page, '综合单价', '50')
  await save(page)
  // 1,000.125 × 50 = 50,006.25. A quantity rounded to two decimals, 1,000.13, would give
  // 50,006.50.
  await visibleElement(page, '.share:has-text("¥50,006.25")').waitFor()
  await visibleElement(page, 'text="1,000.125"').waitFor()
  await tapButton(page, '返回')
  // The total was read before the record existed, so it grows by the final amount alone, without
  // the earlier 1,800.
  await expect.poll(total).toBe(before + 50_006.25)

  await visibleElement(page, '.card:has-text("卷材防水（变更部分）")').tap()
  await visibleElement(page, '.tag:text-is("自动")').waitFor()
  await tapMenuAction(page, '编辑')
  await waitForToast(page, '自动计算的数据，暂不允许修改！')
})
