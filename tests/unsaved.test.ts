/*
 * Checks that unsaved input survives a reload, a lost connection, the back key and a closed tab,
 * and that it disappears once the user discards it or logs out. The tests type into a form,
 * disturb the page and then read the input again. Tabs opened with page.context().newPage() share
 * the browser storage of the first one, which lets a draft pass between them.
 */
import type { Locator, Page } from 'playwright-core'
import { expect, test } from 'vitest'
import { agree, appUrl, logIn, tap, visibleElement } from './login'
import { field, findOverlay, logInAndOpen, loseResponse, openMenuEntry, save, tapButton, waitForTitle, waitForToast } from './records'

const question = '.van-dialog:has-text("未保存是否确认退出?")'
/**
 * Waits until the dialog is gone from the document, so that a back key pressed next can't meet a
 * dialog that is still closing.
 */
async function answer(page: Page, button: '继续填写' | '退出'): Promise<void> {
  await visibleElement(page, question).waitFor()
  await tapButton(page, button)
  await visibleElement(page, question).waitFor({ state: 'detached' })
}

test('an unsaved form is restored after the phone has closed the app, and can be saved once or discarded', async () => {
  const page = await logInAndOpen('施工计划')
  const open = () => tap(page, 'a[aria-label=添加]')
  const name = field(page, '计划事项').locator('input')
  await open()
  await name.fill('塔吊拆除')
  // With times: 1 the handler applies to the first request alone, and the second save reaches the
  // server.
  await page.route('**/ProjectPlan/New', loseResponse, { times: 1 })
  await save(page)
  await waitForToast(page, '请检查网络设置!')
  await page.reload()
  await waitForToast(page, '已恢复未保存的内容')
  expect(await name.inputValue()).toBe('塔吊拆除')
  await save(page)
  await waitForToast(page, '新增成功')
  await waitForTitle(page, '施工计划')
  // Exactly one entry may exist: saving again after the lost response must not add a second one.
  await expect.poll(() => page.locator('article:has-text("塔吊拆除")').filter({ visible: true }).count()).toBe(1)

  await open()
  await name.fill('塔吊')
  await page.goBack()
  await answer(page, '继续填写')
  await page.reload()
  await waitForToast(page, '已恢复未保存的内容')
  await page.goBack()
  await answer(page, '退出')
  await waitForTitle(page, '施工计划')
  await open()
  // Leaving with 退出 has discarded the draft, so the new form starts empty.
  expect(await name.inputValue()).toBe('')
})

test('the back key asks for confirmation before unsaved input is lost', async () => {
  const page = await logInAndOpen('报批报建')
  await tap(page, 'a[aria-label=增加]')
  await tapButton(page, '新增表格')
  const text = findOverlay(page).locator('input').first()
  await text.fill('规划许可')
  await page.goBack()
  await answer(page, '继续填写')
  expect(await text.inputValue()).toBe('规划许可')
  await tapButton(page, '返回')
  await answer(page, '退出')
  // The discarded input must not raise the question again: this back key is expected to lead
  // straight to the list.
  await page.goBack()
  await waitForTitle(page, '报批报建')

  await page.goBack()
  await openMenuEntry(page, '实测实量')
  await tap(page, 'text=检查数据录入')
  await tap(page, '.card:has-text("定量分析")')
  await tapButton(page, '修改')
  await findOverlay(page).locator('input').fill('1')
  await tapButton(page, '取消')
  await answer(page, '退出')
  await tapButton(page, '添加')
  await tap(page, '.van-key:text-is("6")')
  await page.goBack()
  await answer(page, '继续填写')
  await page.reload()
  await waitForToast(page, '已恢复未保存的内容')
  // The digit came from the on-screen keypad and not from an input element, but it has to be
  // restored as well.
  expect(await visibleElement(page, '.entries b').innerText()).toBe('6')
})

test('the back key leaves neither a form nor a dialog while it is saved, so nothing is lost if that fails', async () => {
  const page = await logInAndOpen('施工计划')
  await tap(page, 'a[aria-label=添加]')
  /** Saves while the connection stalls, presses back, and loses the connection. */
  async function saveInVain(endpoint: string, text: Locator, submit: () => Promise<void>): Promise<void> {
    // A placeholder until the route handler below runs and stores the function that ends the
    // stalled request.
    let disconnect = () => {}
    // The request hangs as long as this promise is pending. Calling disconnect() aborts it, which
    // the page sees as a lost connection.
    await page.route(endpoint, route => new Promise<void>(done => (disconnect = () => done(route.abort()))), { times: 1 })
    await text.fill('塔吊拆除')
    // Listening has to begin before submit(), or a request that is sent quickly would be missed.
    const sent = page.waitForRequest(endpoint)
    await submit()
    // From here on the form is being saved, which is the state in which the back key must be
    // refused.
    await sent
    await page.goBack()
    await waitForToast(page, '正在提交，请稍候')
    disconnect()
    await waitForToast(page, '请检查网络设置!')
    expect(await text.inputValue()).toBe('塔吊拆除')
    // Once saving has failed, the back key works again and asks its usual question.
    await page.goBack()
    await answer(page, '退出')
  }
  await saveInVain('**/ProjectPlan/New', field(page, '计划事项').locator('input'), () => save(page))
  await page.goBack()
  await openMenuEntry(page, '项目资料')
  await tapButton(page, '添加')
  await tapButton(page, '新建文件夹')
  // The same sequence for a dialog, which posts to another endpoint.
  await saveInVain('**/ProjectFileClass', field(page, '文件夹名称').locator('input'), () => tapButton(page, '确认'))
})

test('a new browser tab takes over the form of a closed one, but not that of an open one', async () => {
  const page = await logInAndOpen('施工计划')
  await tap(page, 'a[aria-label=添加]')
  await field(page, '计划事项').locator('input').fill('塔吊加节')
  const openTab = async () => {
    const tab = await page.context().newPage()
    await tab.goto(page.url())
    await field(tab, '计划事项').waitFor()
    return tab
  }
  const valueIn = (tab: Page) => field(tab, '计划事项').locator('input').inputValue()
  const other = await openTab()
  // The first tab is still open and keeps its draft, so the second one starts empty.
  expect(await valueIn(other)).toBe('')
  await page.close()
  expect(await valueIn(await openTab())).toBe('塔吊加节')
  // The tab opened just before has taken the draft over and is still open, so nothing is left for
  // this one.
  expect(await valueIn(await openTab())).toBe('')
})

test('after a logout in one browser tab, the next user finds nothing of the last one in any tab', async () => {
  const page = await logInAndOpen('施工计划')
  const name = (tab: Page) => field(tab, '计划事项').locator('input')
  await tap(page, 'a[aria-label=添加]')
  await name(page).fill('塔吊加节')
  // Kept because the first tab is closed before the address is opened again for the next user.
  const form = page.url()
  const other = await page.context().newPage()
  await other.goto(appUrl)
  await tap(other, '.van-tabbar-item:has-text("我的")')
  await tapButton(other, '退出')
  await agree(other)
  // Nothing is tapped in the first tab; it has to notice the logout from the other one by itself.
  await page.getByText('设置端口号').waitFor()
  await page.close()

  await logIn(other, 'boss')
  await visibleElement(other, 'main .card').waitFor()
  const next = await other.context().newPage()
  await next.goto(form)
  expect(await name(next).inputValue()).toBe('')
})
