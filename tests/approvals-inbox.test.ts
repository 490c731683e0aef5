/*
 * These tests cover the lists of approvals and the ways in and out of them: starting one from a
 * record, deciding, searching, filtering and returning. Small helpers read the visible cards and
 * their titles, change tabs and scroll until enough rows are loaded. Some tests work with the
 * server's own data, others replace its responses to control their order or to make them fail.
 * Most checks compare the titles in the list, since these show which rows the app displays after
 * something has changed elsewhere.
 */
import type { Page } from 'playwright-core'
import { expect, inject, test } from 'vitest'
import { agree, logIn, newPhonePage, tap, visibleElement } from './login'
import {
  field,
  fillField,
  findOverlay,
  logInAndOpen,
  loseResponse,
  openMenuEntry,
  openOffice,
  save,
  tapButton,
  tapMenuAction,
  waitForTitle,
  waitForToast
} from './records'

/**
 * Pages further back can stay in the document, so hidden cards must not be counted.
 */
const cards = (page: Page) => page.locator('a.card').filter({ visible: true })
const titles = (page: Page) => cards(page).locator('h2 .grow').allTextContents()
const openTab = (page: Page, tab: string) => tap(page, `.van-tab:has-text("${tab}")`)
/**
 * Meant for requests with a query. The plain path, to which a new approval is sent, doesn't match.
 */
const approvals = '**/api/SystemWorkFlowInstance?**'

/** Keeps scrolling to the end of the list until it has loaded this many rows. */
const scrollToEnd = (page: Page, rows: number) =>
  expect
    .poll(
      async () => {
        // Scrolls again in each round, because newly loaded rows move the end further down.
        await visibleElement(page, '.pane').evaluate(pane => pane.scrollTo(0, pane.scrollHeight))
        return cards(page).count()
      },
      { interval: 10 }
    )
    .toBeGreaterThanOrEqual(rows)

async function openInbox(name: string, project = '临溪新城文化艺术中心'): Promise<Page> {
  const page = await newPhonePage()
  await logIn(page, name)
  await tap(page, `.card:has-text("${project}")`)
  await tap(page, '.van-tabbar-item:has-text("审批")')
  // Callers need at least one waiting approval in the project. Otherwise this wait fails.
  await cards(page).first().waitFor()
  return page
}

test('a retry after a lost response starts no second approval, and what the user has changed counts', async () => {
  const page = await logInAndOpen('旁站')
  const name = '裙楼屋面梁浇筑'
  await tap(page, '[aria-label=添加]')
  await fillField(page, '工程名称', name)
  await save(page)
  await tap(page, `a.card:has-text("${name}")`)

  await tapButton(page, '发起审批')
  await field(page, '部门经理审批人').waitFor()
  // Nobody logs in as either approver. Once an approver has seen an approval, the retry can't change it.
  async function chooseApprover(name: string): Promise<void> {
    // Choosing again replaces the earlier approver, as the last steps of the test show.
    await field(page, '部门经理审批人').tap()
    await findOverlay(page).getByText(name).tap()
    await findOverlay(page).getByRole('button', { name: '确定' }).tap()
  }
  await chooseApprover('何志强')
  await fillField(page, '备注', '请于今日审完')
  let starts = 0
  // The first start loses its response, later ones pass. The count includes both.
  await page.route('**/api/SystemWorkFlowInstance', route => (starts++ ? route.continue() : loseResponse(route)))
  await tapButton(page, '确定')
  await waitForToast(page, '请检查网络设置!')
  // After the error, the dialog must still hold what was typed.
  expect(await field(page, '备注').locator('input').inputValue()).toBe('请于今日审完')
  await fillField(page, '备注', '请于明日审完')
  await chooseApprover('石明远')
  // A double tap has to send a single request, which makes two starts with the lost one.
  await visibleElement(page, '.van-dialog__confirm').dblclick()
  await waitForToast(page, '审批发起成功')
  expect(starts).toBe(2)

  await waitForTitle(page, '旁站')
  await tap(page, `a.card:has-text("${name}")`)
  await visibleElement(page, '.tag:text("审核中")').waitFor()
  // A record can't be deleted while its approval is running.
  await tapMenuAction(page, '删除')
  await waitForToast(page, '该数据正在审批中')
  await tap(page, '.hint:has-text("审核")')
  // The remark and the approver of the second attempt must have replaced those of the first.
  await visibleElement(page, '.steps li:has-text("请于明日审完")').waitFor()
  await visibleElement(page, '.steps li:has-text("石明远")').waitFor()

  // The way back has to lead through each page once. The title is awaited first, or a tap could
  // hit the page that is just being left.
  for (const above of ['流程审核', '旁站详情', '旁站']) {
    await waitForTitle(page, above)
    await tapButton(page, '返回')
  }
  await openMenuEntry(page, '项目审批')
  await openTab(page, '我发起的')
  // The search field of a hidden page would match too.
  await page.fill('.van-search input >> visible=true', name)
  await tapButton(page, '搜索')
  // At a server without idempotency keys, the app has revoked the first one.
  await expect.poll(async () => [...new Set(await titles(page))]).toEqual([name])
  // Whatever the server did with the first attempt, exactly one approval that isn't revoked may be
  // left.
  expect(await page.locator('main .card:not(:has-text("撤销"))').filter({ visible: true }).count()).toBe(1)
})

test('from a rejected approval, the applicant gets to the record and can edit it until a new approval has started', async () => {
  const page = await logInAndOpen('项目审批')
  await openTab(page, '我发起的')
  await page.fill('.van-search input >> visible=true', '室外回填土环刀样')
  await tapButton(page, '搜索')
  await tap(page, 'a.card:has-text("不通过")')
  // Leads from the approval to the record it is about.
  await tapButton(page, '去修改')
  await tapButton(page, '编辑取样')
  await expect.poll(() => field(page, '样品名称').locator('input, textarea').inputValue()).toBe('室外回填土环刀样')
  await fillField(page, '样品名称', '室外回填土环刀样（复检）')
  await save(page)
  await tapButton(page, '发起审批')
  await tapButton(page, '确定')
  await waitForToast(page, '审批发起成功')
  // Starting the approval returns the user to the page from which the record was opened.
  await waitForTitle(page, '流程审核')
  // With a new approval running, the record can't be edited, so the way to it has to disappear
  // from this page.
  await page.getByText('去修改').waitFor({ state: 'detached' })
})

test('a decision removes the approval from the list and the count, and keeps the scroll position', async () => {
  // No other test changes the approvals of this project.
  const page = await openInbox('boss', '北苑人才公寓')
  const waiting = async () => Number(await visibleElement(page, '.van-tabbar-item:has-text("审批") .van-badge').textContent())
  const before = await waiting()
  // Loads rows well past the tenth card, which is decided below, so that the list can be scrolled
  // and has cards on both sides.
  await scrollToEnd(page, 16)
  // Otherwise, the tap would scroll the list if the navigation bar covered the card.
  await cards(page)
    .nth(9)
    .evaluate(card => card.scrollIntoView({ block: 'center' }))
  const shown = await titles(page)
  // Not the scroll position, which the browser corrects once it knows the heights of the cards above.
  const placeOnScreen = async () => Math.round((await cards(page).nth(8).boundingBox())?.y ?? 0)
  // Measured at the ninth card. It stands before the decided one and so keeps its index when that
  // is removed.
  const place = await placeOnScreen()

  await cards(page).nth(9).tap()
  await tapButton(page, '驳回')
  await agree(page)
  await waitForToast(page, '成功')
  await page.goBack()
  // toSpliced returns a copy without the tenth title. The other rows must be the same and in the
  // same order.
  await expect.poll(() => titles(page)).toEqual(shown.toSpliced(9, 1))
  expect(await placeOnScreen()).toBe(place)
  await expect.poll(waiting).toBe(before - 1)

  // Approvals can arrive while the project is open.
  await page.route('**/SystemWorkFlowInstance/Count?**', route => route.fulfill({ json: 88 }))
  // Changing the tab is enough to make the app ask for the count again.
  await tap(page, '.van-tabbar-item:has-text("首页")')
  await expect.poll(waiting).toBe(88)
})

test('approvers can tell records with a suggested name apart, and read what minutes contain', async () => {
  const page = await logInAndOpen('巡视')
  async function send(values: Record<string, string>): Promise<void> {
    await tap(page, '.add')
    for (const [label, text] of Object.entries(values)) await fillField(page, label, text)
    await save(page)
    // The first value serves as the name on the card, so it has to come first in `values`.
    await tap(page, `a.card:has-text("${Object.values(values)[0]}")`)
    await tapButton(page, '发起审批')
    await tapButton(page, '确定')
    await waitForToast(page, '审批发起成功')
  }
  // `send` ends on the page of the record. The menu is reached from the list above it.
  await send({ 巡视的工程部位: '北侧坡道' })
  await page.goBack()
  await openMenuEntry(page, '会议纪要')
  await send({ 会议名称: '坡道专题会', 会议内容: '坡道止水带重新安装' })

  const approver = await openInbox('boss')
  await tap(approver, 'a.card:has-text("坡道专题会")')
  // The content of the minutes is readable on the approval itself, without opening the record.
  await visibleElement(approver, '.facts:has-text("坡道止水带重新安装")').waitFor()
  await approver.goBack()
  // The applicant typed only the first part. The project's name was added to it.
  await visibleElement(approver, 'a.card:has-text("北侧坡道-临溪新城文化艺术中心")').waitFor()
})

test("a late response for one list doesn't change another one", async () => {
  const page = await openInbox('boss')
  const lists = async () => [...new Set(await titles(page))]
  await page.route(approvals, async route => {
    const type = new URL(route.request().url()).searchParams.get('type')
    // The list of the user's own approvals answers after 600 ms, so its response arrives when
    // another tab is already open.
    if (type === '1') await new Promise(done => setTimeout(done, 600))
    // All rows of a list have the same name, which contains its type. One look at the titles shows
    // whose response is displayed.
    const row = {
      InstanceName: `列表${type}`,
      InstanceAuditStatus: 2,
      ProjectType: 0,
      CreatedUserInfo: '',
      CreatedTime: '',
      CurrentTasks: []
    }
    // Type and index make the IDs unique across the lists: the first row of type 4 is i40.
    const rows = Array.from({ length: 12 }, (_, i) => ({ ...row, InstanceID: `i${type}${i}`, PrimaryKeyValue: `r${type}${i}` }))
    await route.fulfill({ json: rows })
  })
  await openTab(page, '我发起的')
  await openTab(page, '抄送我的')
  await expect.poll(lists).toEqual(['列表4'])
  // Scrolled down first, so that the next list can show that it starts at the top.
  await cards(page).last().scrollIntoViewIfNeeded()
  await openTab(page, '我的审批')
  await expect.poll(lists).toEqual(['列表0'])
  expect(await visibleElement(page, '.pane').evaluate(pane => pane.scrollTop)).toBe(0)
  await tapButton(page, '我已处理')
  // Longer than the delay of 600 ms, so the late response has arrived by now. That nothing changes
  // can't be polled for.
  await page.waitForTimeout(700)
  expect(await lists()).toEqual(['列表2'])

  // An approval that has been revoked meanwhile is removed from the list when the user opens it. The list itself can't be reloaded here.
  await page.unroute(approvals)
  const isForOne = (url: string) => decodeURIComponent(url).includes('PrimaryKeyValue')
  // The query for a single approval finds nothing, as after a revocation. All others fail, so the
  // list can't be repaired by a reload.
  await page.route(approvals, route => route.fulfill(isForOne(route.request().url()) ? { json: [] } : { status: 500, json: {} }))
  await cards(page).first().tap()
  await visibleElement(page, '.none:has-text("该审批已撤销或不存在")').waitFor()
  await page.goBack()
  // 12 rows less the one that was opened.
  await expect.poll(() => cards(page).count()).toBe(11)

  await openTab(page, '抄送我的')
  await visibleElement(page, '.none:has-text("加载失败")').waitFor()
  // From here on the server answers again, and the button must recover the list without leaving
  // the page.
  await page.unroute(approvals)
  await tapButton(page, '重新加载')
  await expect.poll(() => cards(page).count()).toBeGreaterThan(1)
})

test('in OA mode, approvals can be filtered by type, and started from there', async () => {
  const page = await openOffice()
  // Puts the organization in the place of the selected project in the phone's storage. The app is
  // then loaded afresh to read it.
  await page.evaluate(() => {
    const { OrganizationsID, Organizations } = JSON.parse(localStorage.getItem('LoginUserInfo_stor') ?? '{}')
    localStorage.setItem('projectInfo', JSON.stringify({ ID: OrganizationsID, Name: Organizations[0].Name }))
  })
  await page.goto('about:blank')
  await page.goto(`${inject('url')}/#/pagesOA/WebOA/ApprovalFormList/ApprovalFormList`)
  await cards(page).first().waitFor()
  // Without a filter, it isn't clear which form to start, so the button is missing. It is used
  // below, once a type has been chosen.
  expect(await visibleElement(page, '.bar').getByText('发起审批').count()).toBe(0)
  await visibleElement(page, 'a.card:has-text("王建国-采购申请"):has-text("¥3,720.00")').waitFor()
  await visibleElement(page, 'a.card:has-text("商机"):has-text("商机管理审批")').waitFor()

  await tapButton(page, '全部')
  await tapButton(page, '请假申请')
  // Each title ends in the form's name, which shows that the other types are gone.
  await expect.poll(async () => (await titles(page)).every(text => text.endsWith('-请假申请'))).toBe(true)
  await tapButton(page, '发起审批')
  // The button opens the form of the chosen type, without a detour through the list of forms.
  await visibleElement(page, 'h1 :text("请假申请")').waitFor()
})
