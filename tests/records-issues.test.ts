/*
 * Follows issues and rectification notices through their states, with the person who raises them
 * and those who answer on separate pages. Clients without a page make changes at exact moments,
 * for instance while a dialog is open or a request is under way. A page that is open doesn't learn
 * of such changes by itself, so the tests reload it, reopen it or expect its next action to be
 * refused. The helpers that count cards don't wait, whereas those that return a card can be waited
 * for.
 */
import type { Locator, Page, Route } from 'playwright-core'
import { expect, inject, test } from 'vitest'
import { agree, logIn, newPhonePage, tap, visibleElement } from './login'
import {
  field,
  logInAndOpen,
  logInElsewhere,
  openMenuEntry,
  openProjectMenu,
  pickEntry,
  projectOf,
  tapButton,
  tapMenuAction,
  tokenOf,
  waitForTitle,
  waitForToast
} from './records'

const card = (page: Page, text: string): Locator => visibleElement(page, `main .card:has-text("${text}")`)
/**
 * Counts what is visible right now. Callers must poll, or wait for the list first, before they
 * rely on a zero.
 */
const cards = (page: Page, text: string) => page.locator('main .card').filter({ visible: true, hasText: text }).count()

/** Opens a page by its URL, as messages and QR codes do. */
const openPage = (page: Page, path: string, query: Record<string, string>) =>
  page.evaluate(
    address => {
      // Changing the hash switches the page inside the running app, without reloading the
      // document, so the state of the app is kept.
      location.hash = address
    },
    `/pages/WorkSpace/${path}?${new URLSearchParams(query)}`
  )

/** Returns the query with which the user's message opens its record. */
async function messageAbout(page: Page, about: string) {
  // The messages are requested directly from the server, with the token of the user logged in on
  // this page.
  const headers = { Authorization: `Bearer ${await tokenOf(page)}` }
  const answer = await page.request.get(`${inject('url')}/api/SystemNotice/GetListByUserID?isRead=false&take=50`, { headers })
  const messages: Record<'Title' | 'ProjectInfo_ID' | 'Module' | 'ModuleInfo', string>[] = await answer.json()
  // Takes the first match among at most 50 unread messages, so the text must be specific to the
  // issue.
  const found = messages.find(({ Title }) => Title.includes(about))
  if (!found) throw new Error(`No message about ${about}`)
  // Module and ModuleInfo are JSON texts within the JSON answer, so each needs parsing of its own.
  const { Name, Token: NavToken } = JSON.parse(found.Module)
  return { ProjectID: found.ProjectInfo_ID, ID: JSON.parse(found.ModuleInfo).ID, Name, NavToken }
}

test('an issue is created, answered by the person responsible, rejected, answered again, accepted and closed', async () => {
  const site = await logInAndOpen('安全质量问题')
  await tap(site, 'a[aria-label=添加]')
  await waitForTitle(site, '发起问题')
  await site.getByPlaceholder('请输入标题，限20字').fill('消防通道被占用')
  await pickEntry(site, '类型', '安全')
  await tapButton(site, '发布任务')
  await tapButton(site, '发布')
  // Publishing needs a person responsible, so this attempt only shows the message and leaves the
  // form open.
  await waitForToast(site, '责任人没有填写')
  await pickEntry(site, '责任人', '李慧敏')
  // The button shows how many people are selected.
  await tapButton(site, '确定(1)')

  // The issue was saved, but publishing it fails. A retry doesn't create a second issue.
  await site.route('**/PostQSProblem', route => route.fulfill({ status: 500, json: { Message: '服务器忙' } }))
  await tapButton(site, '发布')
  await waitForToast(site, '服务器忙')
  await site.unroute('**/PostQSProblem')
  await tapButton(site, '发布')
  await waitForTitle(site, '安全质量问题')
  const listed = (state: string) => card(site, '消防通道被占用').getByText(state).waitFor()
  await listed('已发布')
  expect(await card(site, '消防通道被占用').textContent()).toContain('责任人：李慧敏')
  // The form was sent twice, but the issue must exist once.
  expect(await cards(site, '消防通道被占用')).toBe(1)

  // The message opens the issue even if another project is open.
  const boss = await newPhonePage()
  await logIn(boss, 'boss')
  await tap(boss, '.card:not(:has-text("临溪新城文化艺术中心"))')
  const query = await messageAbout(boss, '消防通道被占用')
  await openPage(boss, 'ProjectQSIndex/Detail', query)
  const answer = async (text: string) => {
    await tapButton(boss, '反 馈')
    await field(boss, '描述').locator('textarea').fill(text)
    // A double click must send one answer, which the count after the first call checks.
    await visibleElement(boss, '.dock button').dblclick()
    await waitForTitle(boss, '问题详情')
    await boss.getByText(text).waitFor()
  }
  await answer('正在清理')
  expect(await boss.getByText('正在清理').count()).toBe(1)
  // While an answer awaits its decision, no other can be given.
  expect(await boss.getByText('反 馈').count()).toBe(0)

  await card(site, '消防通道被占用').tap()
  await tapButton(site, '不通过')
  await card(site, '正在清理').getByText('不通过').waitFor()
  await site.goBack()
  // A rejected answer leaves the issue open.
  await listed('已发布')

  // The rejection was made on the other page. After reloading, this user can answer again.
  await boss.reload()
  await answer('已清理，立牌警示')
  // An answer can still be changed until it's decided on.
  await tapButton(boss, '修改')
  await field(boss, '描述').locator('textarea').fill('已清理，并立牌警示')
  await tapButton(boss, '发送')
  await boss.getByText('已清理，并立牌警示').waitFor()

  // The list was left on another tab. An answered issue that isn't finished is found in this one.
  await tap(site, '.van-tab:has-text("处理中")')
  await card(site, '消防通道被占用').tap()
  await tapButton(site, '通过')
  await card(site, '已清理，并立牌警示').getByText('已通过').waitFor()
  await tapButton(site, '完成问题')
  await agree(site)
  await waitForTitle(site, '安全质量问题')
  // The card may stay for a moment until the list has been loaded again, so the count is polled.
  await expect.poll(() => cards(site, '消防通道被占用'), { message: 'what is done leaves the tab' }).toBe(0)
  await tap(site, '.van-tab:has-text("已完成")')
  await listed('已完成')
  await openPage(boss, 'ProjectQSIndex/ProjectQSIndex', { ProjectInfo_ID: query.ProjectID })
  await card(boss, '消防通道被占用').getByText('已完成').waitFor()
})

test('a decision about an issue is refused if its page shows an old version, and the page loads the new one', async () => {
  const site = await newPhonePage()
  await logIn(site, 'site')
  await openProjectMenu(site)
  // Three clients without pages. The first is the same user as on the page, so it can create and
  // publish the issue faster than through the forms.
  const [own, boss, admin] = [await logInElsewhere('site'), await logInElsewhere('boss'), await logInElsewhere('admin')]
  const issues = `/api/Pro/${await projectOf(site)}/ProjectQS`
  const { ID } = await own.call(`${issues}/CreateQSProblem`, { Title: '泵房渗水', QSType: '质量', Description: '东侧' })
  const answers = `/api/Pro/${ID}/QSFeedback`
  // A refusal has two parts: the message, and the new text on the page, which lets the user decide
  // again.
  const refused = async (text: string) => {
    await waitForToast(site, '该数据刚被他人修改，请核对后重试')
    await visibleElement(site, `main .card:has-text("${text}")`).waitFor()
  }

  await openMenuEntry(site, '安全质量问题')
  await card(site, '泵房渗水').tap()
  // The page must show the old description before the admin changes it, or it could load the new
  // one straight away.
  await visibleElement(site, 'main :text("东侧")').waitFor()
  // What counts is what the page showed at the tap, not what it may have loaded since.
  await tapButton(site, '发布问题')
  // The change falls between opening the form for publishing and sending it.
  await admin.call(`${issues}/${ID}/EditQSProblem`, { Description: '东侧和西侧' }, 'PUT')
  await pickEntry(site, '责任人', '李慧敏')
  await tapButton(site, '确定(1)')
  await tapButton(site, '发布')
  await refused('东侧和西侧')

  // Both are made responsible, because each of them answers later in this test.
  await own.call(`${issues}/${ID}/PostQSProblem`, { QSProblemMembers: [boss, admin].map(({ UserID }) => ({ UserID })) })
  const reply = await boss.call(answers, { Description: '已注浆修补' })
  // Opening the issue anew loads the answer that was just sent without this page.
  await site.goBack()
  await card(site, '泵房渗水').tap()
  await card(site, '已注浆修补').waitFor()
  // Changes the answer after the tap but before the server gets the decision, the latest moment at
  // which they can collide.
  const editFirst = async (route: Route) => {
    await boss.call(`${answers}/${reply.ID}`, { Description: '下周再修' }, 'PUT')
    await route.continue()
  }
  await site.route('**/RegQSProblemFeedback?**', editFirst, { times: 1 })
  await tapButton(site, '通过')
  await refused('下周再修')
  // The page now shows the changed answer, so the same decision is accepted.
  await tapButton(site, '通过')
  await card(site, '下周再修').getByText('已通过').waitFor()

  await tapButton(site, '完成问题')
  // The answer arrives while the question about finishing the issue is open, so the user confirms
  // without having seen it.
  const late = await admin.call(answers, { Description: '西侧修不了' })
  await agree(site)
  await refused('西侧修不了')

  // The issue is as new as this change, so its replies must be, too.
  await site.route('**/GetQSProblemOnly*', async route => {
    // The answer changes while the page is fetching the issue. Answers loaded before or alongside
    // the issue could still have the old text.
    await admin.call(`${answers}/${late.ID}`, { Description: '西侧下月再修' }, 'PUT')
    await route.continue()
  })
  await site.reload()
  await card(site, '西侧下月再修').waitFor()
})

test('a draft is edited, and the list keeps its tab and filter', async () => {
  const page = await logInAndOpen('安全质量问题')
  await tap(page, 'a[aria-label=添加]')
  await page.getByPlaceholder('请输入标题，限20字').fill('洞口盖板松动')
  await pickEntry(page, '类型', '安全')
  await pickEntry(page, '关联危险源', '地下室照明临时用电')
  await tapButton(page, '确定')
  // This button saves the issue without publishing it, so no person responsible is needed.
  await tapButton(page, '添加')
  await card(page, '洞口盖板松动').getByText('地下室照明临时用电').waitFor()

  // The tab and the two filters together leave only the new issue, which the count below confirms.
  await tapButton(page, '我发布的')
  await tapButton(page, '筛选')
  await tapButton(page, '安全')
  await tapButton(page, '地下室照明临时用电')
  await tapButton(page, '确定')
  await expect.poll(() => cards(page, '')).toBe(1)
  await card(page, '洞口盖板松动').tap()
  await tapMenuAction(page, '编辑问题')
  // The locator is evaluated at each use, so it also finds the field when the form is opened a
  // second time.
  const name = visibleElement(page, 'input[placeholder="请输入标题，限20字"]')
  await name.fill('洞口无盖板')

  await page.route('**/EditQSProblem', route => route.fulfill({ status: 500, json: { Message: '服务器忙' } }))
  await tapButton(page, '确定')
  await waitForToast(page, '服务器忙')
  // The failed save must leave the form open with the new title in it.
  expect(await name.inputValue()).toBe('洞口无盖板')
  await page.goBack()
  // Agrees to discard the changes, so the detail shows the old title again.
  await agree(page)
  await card(page, '洞口盖板松动').waitFor()
  await page.unroute('**/EditQSProblem')
  await tapMenuAction(page, '编辑问题')
  await name.fill('洞口无盖板')
  await tapButton(page, '确定')
  await card(page, '洞口无盖板').waitFor()
  // The list must show the new title and still apply the tab and filters chosen before the issue
  // was opened.
  await page.goBack()
  await card(page, '洞口无盖板').getByText('地下室照明临时用电').waitFor()
  expect(await cards(page, '')).toBe(1)
  const first = () => visibleElement(page, '.van-tab').innerText()
  // The number on the tab follows the filter and so changes once the filter is cleared.
  expect(await first()).toBe('全部(1)')
  await tapButton(page, '清除')
  await expect.poll(() => cards(page, '')).toBeGreaterThan(1)
  await expect.poll(first).not.toBe('全部(1)')

  // An issue without a sponsor counts as raised by the supervisors.
  const ID = await projectOf(page)
  await openPage(page, 'ProjectQSIndex/ProjectQSIndex', { ID, Name: '施工问题', Sponsor: '施工' })
  await waitForTitle(page, '施工问题')
  // Waits for a card first, since the count on the next line would also be zero in a list that
  // hasn't loaded.
  await card(page, '').waitFor()
  expect(await cards(page, '洞口无盖板')).toBe(0)
  await openPage(page, 'ProjectQSIndex/ProjectQSIndex', { ID, Name: '监理问题', Sponsor: '监理' })
  await card(page, '洞口无盖板').tap()

  // Only safety issues have a hazard source.
  const hazard = page.getByText('地下室照明临时用电').filter({ visible: true })
  // The hazard must be visible before the type changes. Otherwise its absence afterwards would
  // prove nothing.
  await hazard.waitFor()
  await tapMenuAction(page, '编辑问题')
  await pickEntry(page, '类型', '质量')
  await tapButton(page, '确定')
  await waitForTitle(page, '问题详情')
  await expect.poll(() => hazard.count()).toBe(0)

  await tapMenuAction(page, '删除')
  await agree(page)
  // After the deletion the app returns to the list for the supervisors' issues, the one from which
  // the issue was opened.
  await waitForTitle(page, '监理问题')
  await expect.poll(() => cards(page, '洞口无盖板')).toBe(0)
})

test('a rectification notice has the type of its menu entry, and can be answered once', async () => {
  const page = await logInAndOpen('质量整改通知单')
  await tap(page, 'a[aria-label=添加]')
  await field(page, '名称').locator('input').fill('幕墙预埋件检查')
  await pickEntry(page, '检查日期', '确认')
  await pickEntry(page, '检查人员', '赵文博')
  await tapButton(page, '确定')
  await tapButton(page, '添加')
  await card(page, '幕墙预埋件检查').tap()
  await tapButton(page, '回复')
  await visibleElement(page, '.van-dialog textarea').fill('已按图复核')
  await tapButton(page, '确认')
  // Declining the question sends nothing and leaves the dialog open with its text, so it can be
  // confirmed again further down.
  await tapButton(page, '取消')

  // A reply that comes too late stays in its dialog, where the user can copy it.
  const late = await newPhonePage()
  await logIn(late, 'boss')
  await openProjectMenu(late)
  await openMenuEntry(late, '质量整改通知单')
  // The second user opens the notice while it's unanswered. That is why the dialog still opens
  // there.
  await card(late, '幕墙预埋件检查').tap()
  await tapButton(late, '回复')
  await visibleElement(late, '.van-dialog textarea').fill('埋件已补设')

  // From here on the second user's dialog is out of date, so the order of these two replies
  // decides which one is refused.
  await tapButton(page, '确认')
  await agree(page)
  await card(page, '已按图复核').waitFor()
  await tapButton(late, '确认')
  await agree(late)
  await waitForToast(late, '他人已回复')
  expect(await visibleElement(late, '.van-dialog textarea').inputValue()).toBe('埋件已补设')
  await card(page, '赵文博').getByText('已回复').waitFor()
  // On a page that knows of the reply, the menu entry only shows a message.
  await tapMenuAction(page, '回复')
  await waitForToast(page, '当前数据已经回复！')
  await page.goBack()
  await card(page, '幕墙预埋件检查').waitFor()
  await page.goBack()
  await tap(page, '.menu button:has-text("安全整改通知单")')
  // The list must have loaded before the next line can show that the quality notice is missing
  // from the safety notices.
  await card(page, '').waitFor()
  expect(await cards(page, '幕墙预埋件检查')).toBe(0)
})
