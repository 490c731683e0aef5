/*
 * Tests construction plans and work tasks, from moving and editing entries to passing them on
 * between users. Most steps follow one path: `open` leads from a card to its page, `tapMenuAction`
 * starts an action there, and a toast tells the result. The list is polled afterwards, since it
 * may be loaded again only after the toast. Where two users are involved, both have their pages
 * open before the first one saves, so that the second works on outdated data.
 */
import type { Page } from 'playwright-core'
import { expect, test } from 'vitest'
import { agree, logIn, newPhonePage, tap, visibleElement } from './login'
import {
  fillField,
  logInAndOpen,
  logInElsewhere,
  loseResponse,
  pickAll,
  projectOf,
  save,
  tapButton,
  tapMenuAction,
  waitForTitle,
  waitForToast
} from './records'

/**
 * The title has to match as a whole, so that an item isn't confused with one whose longer title
 * contains it.
 */
const card = (page: Page, text: string) =>
  page.locator('article.card').filter({ visible: true, has: page.locator(`b:text-is("${text}"), h2:text-is("${text}")`) })
/**
 * Taps near the upper left corner, because the middle of a card can hold controls of its own.
 */
const open = (page: Page, text: string) =>
  card(page, text)
    .locator('.whole')
    .tap({ position: { x: 8, y: 8 } })
/** Returns the visible rows of the outline, such as "2.1 桩基". */
const readOutline = async (page: Page) =>
  (await page.locator('article .node').filter({ visible: true }).allInnerTexts()).map(text => text.replace(/\s+/g, ' '))

test('plan items can be expanded, and moved up, down and between levels', async () => {
  const page = await logInAndOpen('施工计划')
  await visibleElement(page, 'article').first().waitFor()
  const top = await readOutline(page)
  expect(top.slice(0, 2)).toEqual(['1 施工准备', '2 地下结构'])

  await tapButton(page, '2 地下结构')
  // The children appear right after their parent, at the third and fourth place.
  expect((await readOutline(page)).slice(1, 4)).toEqual(['2 地下结构', '2.1 桩基施工与检测', '2.2 基坑开挖与支护'])
  await open(page, '基坑开挖与支护')
  await tapMenuAction(page, '上移')
  await waitForToast(page, '上移成功')
  // Expanded items stay expanded.
  await expect.poll(async () => (await readOutline(page))[2]).toBe('2.1 基坑开挖与支护')
  await open(page, '基坑开挖与支护')
  await tapMenuAction(page, '上移')
  // The item is already the first below its parent, so moving it up is refused and the order
  // stays.
  await waitForToast(page, '第一条数据，无法上移')
  await tapMenuAction(page, '升级')
  await waitForToast(page, '升级成功')
  // An item that moves up a level lands directly behind its former parent: 2.1 becomes 3.
  await expect.poll(() => readOutline(page)).toContain('3 基坑开挖与支护')

  await open(page, '基坑开挖与支护')
  await tapMenuAction(page, '子计划')
  await fillField(page, '计划事项', '第一道支撑')
  await save(page)
  await waitForTitle(page, '施工计划')
  await tapButton(page, '3 基坑开挖与支护')
  expect(await readOutline(page)).toContain('3.1 第一道支撑')

  await open(page, '基坑开挖与支护')
  await tapMenuAction(page, '删除')
  const warning = visibleElement(page, '.van-dialog:has-text("其下1项将一并删除")')
  await warning.waitFor()
  // Also if the item was opened by its URL, without the list.
  const url = page.url()
  // Going straight to an address with the same path and a hash wouldn't load the page again, and
  // the list would still be in memory.
  await page.goto('about:blank')
  await page.goto(url)
  await tapMenuAction(page, '删除')
  await warning.waitFor()
})

test('two users who edit the same plan item both keep what they added', async () => {
  const editing = async (name: string) => {
    const page = await logInAndOpen('施工计划', name)
    await open(page, '施工准备')
    await tapMenuAction(page, '编辑')
    await tapButton(page, '添加行')
    return page
  }
  // Both forms are open before either is saved, so the second save is based on a version that
  // lacks the first user's row.
  const [page, other] = [await editing('site'), await editing('admin')]
  for (const [editor, work] of [
    [page, '临时用电验收'],
    [other, '围挡加固']
  ] as const) {
    // The row that was just added is the last one.
    await editor.locator('.well input').filter({ visible: true }).last().fill(work)
    await save(editor)
    await waitForToast(editor, '修改成功')
  }
  // The second user's page must also show the row that it never had in its form.
  await other.locator('.well:has-text("临时用电验收")').filter({ visible: true }).waitFor()
  await other.locator('.well:has-text("围挡加固")').filter({ visible: true }).waitFor()
})

test('a work item is edited on its page, and a milestone is ticked if the server has stored it', async () => {
  const page = await logInAndOpen('施工计划')
  await tap(page, 'button.node:has-text("主体结构")')
  const item = card(page, '大剧院钢屋盖')
  await item.getByRole('button', { name: '修改' }).tap()
  await fillField(page, '名称', '第三榀桁架吊装')
  await tapButton(page, '确定')
  await waitForToast(page, '修改成功')
  await item.locator('.well:has-text("第三榀桁架吊装"):has-text("彭刚")').waitFor()

  await page.route('**/ProjectPlan/New/*', route => route.fulfill({ status: 403, json: { Message: '没有权限' } }))
  const box = item.getByRole('checkbox')
  await box.tap()
  await waitForToast(page, '没有权限')
  // After a refusal the box has to be as before the tap.
  expect(await box.getAttribute('aria-checked')).toBe('false')

  await page.unroute('**/ProjectPlan/New/*')
  // Here the request is lost on its way back, after the server has stored it. The user sees an
  // error, but the box must end up ticked. Only one response is lost, so the app can then ask for
  // the stored state.
  await page.route('**/ProjectPlan/New/*', loseResponse, { times: 1 })
  await box.tap()
  await waitForToast(page, '请检查网络设置!')
  await expect.poll(() => box.getAttribute('aria-checked')).toBe('true')
})

test('a task is assigned by the responsible user, and its executors open it from a message and reply', async () => {
  const page = await logInAndOpen('工作任务')
  await tap(page, 'a[aria-label=添加]')
  await fillField(page, '工作内容', '样板段淋水试验')
  await save(page)
  const title = (place: number) => page.locator('article.card h2').filter({ visible: true }).nth(place).innerText()
  // The new task is at the top of the list, so moving it down takes it to place 1 and moving it up
  // brings it back to 0.
  for (const [action, place] of [
    ['下移', 1],
    ['上移', 0]
  ] as const) {
    await open(page, '样板段淋水试验')
    await tapMenuAction(page, action)
    await waitForToast(page, `${action}成功`)
    await expect.poll(() => title(place)).toContain('样板段淋水试验')
  }
  await open(page, '样板段淋水试验')
  await tapMenuAction(page, '编辑')
  await fillField(page, '任务进度', '40')
  await save(page)
  await card(page, '样板段淋水试验').getByText('40%').waitFor()

  // In its middle is the bar of its progress.
  await card(page, '样板段淋水试验').tap()
  await tapButton(page, '发布任务')
  await pickAll(page, '执行人', '李慧敏')
  await tapButton(page, '发布')
  await waitForToast(page, '发布成功')

  const boss = await newPhonePage()
  await logIn(boss, 'boss')
  await tap(boss, '[aria-label=通知]')
  await tap(boss, '.card:has-text("王建国把任务「样板段淋水试验」交给了您")')
  await boss.getByPlaceholder('请输入消息内容').fill('二十分钟无渗漏')
  // Reloads before the reply is sent, so that the text can only come from the saved draft.
  await boss.reload()
  await waitForToast(boss, '已恢复未保存的内容')
  await tapButton(boss, '发送')
  await visibleElement(boss, '.said:text-is("二十分钟无渗漏")').waitFor()

  await card(page, '样板段淋水试验').getByRole('button', { name: '催办', exact: true }).tap()
  await agree(page)
  await waitForToast(page, '通知成功')
  await card(page, '样板段淋水试验').getByRole('button', { name: '催办记录' }).tap()
  await visibleElement(page, '.van-popup:has-text("王建国催办：样板段淋水试验")').waitFor()

  // A task is only passed on as the user has read it.
  await tapButton(boss, '添加转阅')
  await pickAll(boss, '执行人', '赵文博')
  // Changes the task from a separate login while the person is already picked on the other page
  // but not yet confirmed.
  const { call } = await logInElsewhere('site')
  const tasks = `/api/Pro/${await projectOf(page)}/ProjectOther`
  const [task] = await call<{ ID: string }[]>(`${tasks}?where=${encodeURIComponent('Title="样板段淋水试验"')}`)
  await call(`${tasks}/${task?.ID}`, { ...task, Description: '改到下周' }, 'PUT')
  await agree(boss)
  await waitForToast(boss, '该数据刚被他人修改，请核对后重试')
  // The page shows the changed task, and nobody has been added yet.
  await visibleElement(boss, 'main:has-text("改到下周"):has-text("转阅（0人）")').waitFor()
  // The choice that wasn't saved belongs to 转阅, so 添加执行 must start empty.
  await tapButton(boss, '添加执行')
  await visibleElement(boss, '.van-dialog:has-text("请选择")').waitFor()
  await tapButton(boss, '取消')
  await tapButton(boss, '添加转阅')
  // The person picked before the conflict is still selected, and can now be confirmed against the
  // new version.
  await visibleElement(boss, '.van-dialog:has-text("赵文博")').waitFor()
  await agree(boss)
  await visibleElement(boss, 'main:has-text("转阅（1人）")').waitFor()
})
