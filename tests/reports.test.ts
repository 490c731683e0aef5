/*
 * Walks through permits, project forms and reports as a user on a phone would. Each test logs in,
 * opens one menu page and judges the outcome by what the cards, sheets and toasts show. The permit
 * test also calls the API directly with the page's own token, to add data that the page did not
 * create. Its steps build on each other: the template comes from the permit made before, and the
 * import then adds a second permit.
 */
import type { Page } from 'playwright-core'
import { expect, inject, test } from 'vitest'
import { agree, tap, visibleElement } from './login'
import { field, fillField, findOverlay, logInAndOpen, save, tapButton, tapMenuAction, tokenOf, waitForTitle, waitForToast } from './records'

/** Taps a card beside its buttons. */
const open = (page: Page, name: string) => visibleElement(page, `article:has-text("${name}") .whole`).tap({ position: { x: 60, y: 28 } })

// The steps depend on their order, because the edited permit is advanced, turned into a template
// and finally imported again.
test('a permit can contain documents with the same name, move to its next stage, and be used as a template', async () => {
  const page = await logInAndOpen('报批报建')
  await tap(page, 'a[aria-label=增加]')
  // Both rows get the same document name and differ only in what must come before them, so mixing
  // them up by name would show.
  for (const before of ['立项批复', '施工许可证']) {
    await tapButton(page, '新增表格')
    // The locator is evaluated anew at each use, so it serves both rounds of the loop and finds
    // the fields of the dialog that is visible then.
    const row = page.locator('[role=dialog] .van-field').filter({ visible: true })
    await row.filter({ hasText: '名称' }).locator('input').fill('交通导改图')
    await row.filter({ hasText: '前置事项' }).tap()
    await findOverlay(page).getByText(before, { exact: true }).last().tap()
    await tapButton(page, '确定')
    // Picker and dialog are both confirmed with 确定. Waiting for the chosen value makes sure that
    // the next tap reaches the dialog and not the picker.
    await row.getByText(before).waitFor()
    await tapButton(page, '确定')
    await row.first().waitFor({ state: 'hidden' })
  }
  await fillField(page, '名称', '占道施工许可')
  await save(page)

  const card = visibleElement(page, 'article:has-text("占道施工许可")')
  await card.waitFor()
  await open(page, '占道施工许可')
  await tapMenuAction(page, '编辑')
  await visibleElement(page, 'textarea').fill('分两次报')
  await save(page)
  // The pattern demands the order too: each document is followed by its own predecessor, 立项批复 for
  // the first and 施工许可证 for the second.
  await expect.poll(() => card.innerText()).toMatch(/交通导改图[\s\S]*立项批复[\s\S]*交通导改图[\s\S]*施工许可证/)

  await open(page, '占道施工许可')
  await visibleElement(page, 'dd:has-text("分两次报")').waitFor()
  await tapButton(page, '下一步')
  await agree(page)
  await visibleElement(page, '[aria-current=step]:has-text("资料准备")').waitFor()

  await tapMenuAction(page, '生成模板')
  await fillField(page, '模板名称', '占道模板')
  const pickRegion = async () => {
    await field(page, '省市地区').tap()
    await tapButton(page, '确定')
  }
  await pickRegion()
  await tapButton(page, '确定')
  await waitForToast(page, '生成模板成功')
  // Another region has a template with the same name.
  const headers = { Authorization: `Bearer ${await tokenOf(page)}` }
  const data = { Name: '占道模板', Provinces: '浙江省', ReportApprovalTemplates: [{ Name: '占道备案', content: '备案表' }] }
  expect((await page.request.post(`${inject('url')}/api/ReportApprovalVersion`, { headers, data })).status()).toBe(200)
  await open(page, '立项批复')
  await tapMenuAction(page, '上移')
  await waitForToast(page, '第一条数据，无法上移！')
  await tapMenuAction(page, '导入模板')
  await pickRegion()
  await visibleElement(page, '.van-dialog:has-text("占道模板")').waitFor()
  await tapButton(page, '确定')
  await waitForToast(page, '导入模板成功')
  // One card is the original permit and the other comes from the imported template. The other
  // region's template contains 占道备案 and would not raise this count.
  await expect.poll(() => page.locator('article:has-text("占道施工许可")').count()).toBe(2)
})

test('the content of a form can be opened, and editing its other fields keeps the content', async () => {
  const page = await logInAndOpen('项目表单')
  const first = visibleElement(page, 'article:has-text("施工方案报审表（125）")')
  await first.getByText('未读').waitFor()
  await first.getByRole('button', { name: '查看', exact: true }).tap()
  await visibleElement(page, 'td:has-text("临溪新城文化艺术中心")').waitFor()
  await page.goBack()
  // Going back must update the card, which said 未读 before the content was opened.
  await first.getByText('已读').waitFor()

  await open(page, '施工方案报审表（125）')
  await tapMenuAction(page, '编辑')
  await fillField(page, '名称', '工程复工报审表')
  await save(page)
  const renamed = visibleElement(page, 'article:has-text("工程复工报审表")')
  await renamed.getByText('李慧敏，王建国').tap()
  await visibleElement(page, '.sheet .crew :text("李慧敏")').waitFor()
  // The list of names counts as a step in the history, so going back closes it and leaves the card
  // in reach.
  await page.goBack()
  await renamed.getByRole('button', { name: '查看', exact: true }).tap()
  await visibleElement(page, 'td:has-text("临溪新城文化艺术中心")').waitFor()
})

test('reports are listed by type, with the week that they cover', async () => {
  const page = await logInAndOpen('周报月报')
  await tap(page, '.van-tab:has-text("周报")')
  await visibleElement(page, '.card:has-text("监理周报")').waitFor()
  // Only visible cards are counted, since cards of another tab may remain in the page.
  expect(await page.locator('.card:has-text("监理日报")').filter({ visible: true }).count()).toBe(0)
  await tap(page, '.card:has-text("监理周报")')
  await waitForTitle(page, '详情')
  // Matches a week such as 2026年第12周, followed later in the text by 监理工作.
  await expect.poll(() => visibleElement(page, 'dl').innerText()).toMatch(/\d{4}年第\d+周[\s\S]*监理工作/)
})
