/*
 * These tests fill in office forms on a phone, send them for approval and follow them to the
 * approvers, and also cover the attendance lists. Helpers open a page under a chosen login and
 * clock, turn date wheels and record write requests. Requests are delayed, aborted or robbed of
 * their response on purpose, and the recorded writes then show whether the app repeated too much
 * or too little. Within a test the order matters, because pages that were opened early keep an
 * outdated state for later steps.
 */
import type { Page, Route } from 'playwright-core'
import { expect, inject, test } from 'vitest'
import { agree, logIn, newPhonePage, tap, visibleElement } from './login'
import {
  field,
  fillField,
  holdBack,
  loseResponse,
  pickAll,
  pickEntry,
  save,
  setTime,
  tapButton,
  waitForApprovalStep,
  waitForTitle,
  waitForToast
} from './records'

/** Logs in to OA mode and opens a page. `now` sets the phone's clock. */
async function openOfficePage(name: string, path: string, now?: string): Promise<Page> {
  const page = await newPhonePage()
  // The clock has to be set before the login, so that the app never runs with the real time.
  if (now) await setTime(page, now)
  await logIn(page, name, 'OA')
  await visibleElement(page, '.van-tabbar').waitFor()
  await page.goto('about:blank')
  await page.goto(`${inject('url')}/#/pagesOA/${path}`)
  return page
}
async function fillIn(name: string, now?: string): Promise<Page> {
  const page = await openOfficePage('site', 'WebOA/SendApprovalForm/SendApprovalForm', now)
  await tap(page, `.rows button:has-text("${name}")`)
  return page
}
/** Turns the wheels of a date to these texts, and confirms it. */
async function pickDate(page: Page, label: string, ...texts: string[]): Promise<void> {
  await field(page, label).tap()
  // The texts are tapped in the given order, each matching an entry in full. Without texts, the
  // date that the wheels show at first is confirmed.
  for (const text of texts) await visibleElement(page, '.van-popup .van-picker').locator(`li :text-is("${text}")`).last().tap()
  await tap(page, '.van-popup .van-picker__confirm')
}
const textOf = (page: Page, label: string) => field(page, label).locator('.van-field__body').textContent()

/** Returns a list to which each write request is added. */
function watchWrites(page: Page): string[] {
  const writes: string[] = []
  // The caller gets the list at once, and it grows while the page works. Requests count when they
  // are sent, so those that fail or lose their response are included.
  page.on('request', request => {
    const [, entity = ''] =
      /\/(OrzCustomizeTableRow|OrzOAApplyRecord|SystemWorkFlowInstance|Next)(?:\/[^/]{36})?$/.exec(request.url()) ?? []
    if (entity && request.method() !== 'GET') writes.push(`${request.method()} ${entity}`)
  })
  return writes
}

test('a custom form starts a single approval, and its second approver fills in a part before deciding', async () => {
  const page = await fillIn('采购申请')
  // Recording starts before the first save, so a write despite the missing reason would show up in
  // the final list.
  const writes = watchWrites(page)
  await save(page)
  await waitForToast(page, '采购事由没有填写')
  await fillField(page, '采购事由', '深基坑监测点加密')
  await pickEntry(page, '采购类别', '检测仪器')
  await fillField(page, '数量', '3')
  await fillField(page, '单价', '1200.5')
  // 3 × 1200.5 = 3601.5, calculated by the form.
  await expect.poll(() => textOf(page, '金额')).toBe('¥3,601.50')
  await fillField(page, '本月已采购', '1500')
  await fillField(page, '超额说明', '监测周期延长')
  await pickDate(page, '需要日期')
  await field(page, '是否加急').locator(':text-is("否")').tap()

  const [row, start] = ['OrzCustomizeTableRow', 'SystemWorkFlowInstance']
  const fail = async (request: string, handler: (route: Route) => Promise<void>) => {
    await page.route(`**/${request}`, handler, { times: 1 })
    // The wait has to be set up before saving, or a quick failure would be missed.
    const failed = page.waitForEvent('requestfailed')
    await save(page)
    await failed
    // While the button is still loading, the next save could be lost.
    await page.locator('.dock .van-button--loading').waitFor({ state: 'detached' })
  }
  const reason = '深基坑监测点加密，需增配水准仪'
  // The row is stored, but the app doesn't learn of it. The next save has to post it again before
  // it can ask for the approval, which is then aborted before it reaches the server.
  await fail(row, loseResponse)
  await fail(start, route => route.abort())
  await fillField(page, '采购事由', '监测')
  await fail(start, loseResponse)
  // The phone ends the app. The approval that it has started is revoked, and started again with the changed values.
  await page.reload()
  await expect.poll(() => field(page, '采购事由').locator('textarea').inputValue()).toBe('监测')
  await fillField(page, '采购事由', reason)
  await fail(start, loseResponse)
  // A double tap must not start a second approval.
  await visibleElement(page, '.dock button').dblclick()
  await waitForToast(page, '审批发起成功')
  const [add, edit, begin] = [`POST ${row}`, `PUT ${row}`, `POST ${start}`]
  // The second add repeats the one whose response was lost. Each change of the reason leads to one
  // edit. The three starts are the ones that were made to fail, so the final double tap, which
  // comes without new changes, finds the approval that already exists and sends no further write.
  expect(writes).toEqual([add, add, begin, edit, begin, edit, begin])
  await waitForTitle(page, '发起审批列表')

  const open = async (name: string) => {
    const approver = await openOfficePage(name, 'WebOA/ApprovalFormList/ApprovalFormList')
    await tap(approver, 'a.card:has-text("王建国-采购申请")')
    // The active tab appears once the form has loaded.
    await visibleElement(approver, '.van-tab--active').waitFor()
    return approver
  }
  const manager = await open('boss')
  expect(await field(manager, '采购事由').locator('textarea').inputValue()).toBe(reason)
  await expect.poll(() => textOf(manager, '经办人')).toBe('--')
  await field(manager, '超额说明').getByText('监测周期延长').waitFor()
  await tapButton(manager, '同意')
  await agree(manager)
  await waitForApprovalStep(manager, '部门经理', '通过')

  // Three pages of the same login are opened while the step is waiting. Each keeps this state
  // until it acts, which allows the conflicts below.
  const late = await open('admin')
  const colleague = await open('admin')
  const receiver = await open('admin')
  const done = watchWrites(receiver)
  // The part that the approver has to fill in comes first. The applicant's form is in another tab.
  expect(await visibleElement(receiver, '.van-tab--active').textContent()).toBe('到货验收')
  await tap(receiver, '.van-tab:has-text("采购申请")')
  await expect.poll(() => field(receiver, '采购事由').locator('textarea').inputValue()).toBe(reason)
  await tapButton(receiver, '同意')
  await waitForToast(receiver, '验收情况没有填写')
  await field(receiver, '验收情况').locator(':text-is("数量相符")').tap()
  // The part has no submit button of its own. It is stored by the decision.
  expect(await receiver.getByRole('button', { name: '提交' }).count()).toBe(0)
  await receiver.route('**/OrzCustomizeTableRow', loseResponse, { times: 1 })
  await tapButton(receiver, '同意')
  await waitForToast(receiver, '请检查网络设置!')
  // Changing the text after the lost response means that the retry carries other values than the
  // row that may already be stored.
  await fillField(receiver, '说明', '随货资料齐全')
  await tapButton(receiver, '同意')
  await visibleElement(receiver, '.van-dialog:has-text("确定同意")').waitFor()
  await pickAll(receiver, '抄送人', '冯雨晴')

  // Both approvers of the step sign only for what they have read: what the other one has written is shown first.
  const noteOf = (page: Page) => field(page, '说明').locator('textarea').inputValue()
  // This page was loaded before the receiver's entry. It must show that entry before it may
  // replace it.
  await field(colleague, '验收情况').locator(':text-is("资料齐全")').tap()
  await tapButton(colleague, '同意')
  await waitForToast(colleague, '该内容刚被他人修改，请核对后再操作')
  expect(await noteOf(colleague)).toBe('随货资料齐全')
  await fillField(colleague, '说明', '只到了两台')
  await tapButton(colleague, '同意')
  await visibleElement(colleague, '.van-dialog:has-text("确定同意")').waitFor()
  // The receiver's dialog is still open from before the colleague's change, so the decision is
  // refused and the new text is shown.
  await agree(receiver)
  await waitForToast(receiver, '该数据已有变化，请核对后再操作')
  await expect.poll(() => noteOf(receiver)).toBe('只到了两台')
  await tapButton(receiver, '同意')
  await field(receiver, '抄送人').getByText('冯雨晴').waitFor()
  await agree(receiver)
  await waitForApprovalStep(receiver, '到货验收', '通过')
  // The two rows are the lost attempt and its retry. The two decisions are the refused one and the
  // accepted one. Between them the receiver changed nothing, so no row is sent again.
  expect(done).toEqual(['POST OrzCustomizeTableRow', 'POST OrzCustomizeTableRow', 'POST Next', 'POST Next'])
  await tap(receiver, '.van-tab:has-text("到货验收")')
  await expect.poll(() => noteOf(receiver)).toBe('只到了两台')

  // The step has been decided since this page was opened, so its form is closed and the page has
  // to catch up.
  await field(late, '验收情况').locator(':text-is("资料齐全")').tap()
  await tapButton(late, '同意')
  await waitForToast(late, '当前节点不能修改该表单')
  await waitForApprovalStep(late, '到货验收', '通过')
})

test('the duration of leave counts only working days, and is updated when type or dates change', async () => {
  // A Friday morning, so the next days are a weekend.
  const page = await fillIn('请假申请', '2026-03-06T09:00:00+08:00')
  const counted = async () => [await textOf(page, '天数'), await textOf(page, '时数')]
  const duration = '**/SummaryApplyDuration?**'
  await pickEntry(page, '层级', '普通员工')
  await pickEntry(page, '假别', '事假')
  // Both dates are confirmed as first shown, so the end isn't after the start and no duration may
  // appear.
  await pickDate(page, '请假开始日期')
  await pickDate(page, '请假结束日期')
  await waitForToast(page, '结束时间小于或等于开始时间，请重新选择！')
  expect(await counted()).toEqual(['--', '--'])
  await pickDate(page, '请假结束日期', '3月8日 周日', '3月9日 周一')
  // From Friday 09:00 to Monday 09:00 are three days, of which the weekend doesn't count. One day
  // remains, with 7 hours.
  await expect.poll(counted).toEqual(['1.00', '7.0'])

  // Maternity leave includes days off. The response about it arrives after the one about the type that is chosen next.
  const [answered, answer] = holdBack()
  await page.route(`${duration}isIncludeVacation=true*`, async route => {
    await answered
    await route.continue()
  })
  await pickEntry(page, '假别', '产假')
  // The old figures must disappear while the new ones are on their way, or they would seem to
  // belong to the new type.
  await expect.poll(counted).toEqual(['--', '--'])
  await pickEntry(page, '假别', '年假')
  await waitForToast(page, '剩余年假天数')
  await expect.poll(counted).toEqual(['1.00', '7.0'])
  // Released once the figures for the later type are shown, so this response is outdated when it
  // arrives.
  answer()
  await fillField(page, '请假事由', '探望父母')

  await page.unroute(`${duration}isIncludeVacation=true*`)
  await page.route(duration, loseResponse, { times: 1 })
  await pickDate(page, '请假结束日期', '3月10日 周二')
  await waitForToast(page, '请检查网络设置!')
  // Without a response there is no duration for the new end date, and the previous one no longer
  // fits.
  expect(await counted()).toEqual(['--', '--'])
  await page.route('**/SystemWorkFlowInstance', loseResponse, { times: 1 })
  const lost = page.waitForEvent('requestfailed')
  await save(page)
  await lost
  await page.locator('.dock .van-button--loading').waitFor({ state: 'detached' })
  // The app ends after a start whose outcome it doesn't know. The form has to come back with its
  // values.
  await page.reload()
  await waitForToast(page, '已恢复未保存的内容')
  await fillField(page, '请假事由', '陪父母体检')
  const sent = page.waitForRequest('**/OrzOAApplyRecord')
  await save(page)
  // Tuesday adds a second working day: 2 × 7 = 14 hours. The figures whose response was lost have
  // to be in the request.
  expect((await sent).postDataJSON()).toMatchObject({ LeaveType: 2, TotalDays: 2, TotalHours: 14, EndTime: '2026-03-10 09:00' })
  await waitForToast(page, '审批发起成功')
})

test('a user without the right to send a form sees a message, however the form was opened', async () => {
  const page = await openOfficePage('site', 'WebOA/SendApprovalForm/SendApprovalForm')
  await page.route('**/GetRoleModuleKey?**', route => route.fulfill({ json: [] }))
  const [answered, answer] = holdBack()
  // The route that was added last runs first. It holds back one request and then passes it on to
  // the route above, which answers that there are no rights. Later requests get that answer at
  // once.
  await page.route(
    '**/GetRoleModuleKey?**',
    async route => {
      await answered
      await route.fallback()
    },
    { times: 1 }
  )
  await tap(page, '.rows button:has-text("用车申请")')
  // On a slow line, the form would otherwise open over another one that was tapped meanwhile.
  await page.locator('.van-toast--loading').waitFor()
  answer()
  await waitForToast(page, '该角色没有发起审批权限')
  await waitForTitle(page, '发起审批列表')

  // Opened by address, without the list. The cases are a missing right, a template without a form
  // and a form name that doesn't exist.
  for (const [query, text] of [
    ['ID=1&title=用车申请', '该角色没有发起审批权限'],
    ['WorkFlowType=2&FormUrl=', '该流程尚未设置表单！'],
    ['WorkFlowType=2&FormUrl=探亲', '没有查到相关的表单！']
  ]) {
    await page.goto(`${inject('url')}/#/pagesOA/WebOA/SendApprovalForm/Add?${query}`)
    await visibleElement(page, `.none:has-text("${text}")`).waitFor()
  }
})

test('attendance is listed by month, for the user or for all users', async () => {
  const page = await openOfficePage('site', 'AttendanceDetail/AttendanceDetail?Type=user')
  // A set, as several cards can show the same day or person.
  const listed = async (what: string) => new Set(await page.locator(`.card ${what}`).filter({ visible: true }).allTextContents())
  await waitForTitle(page, '考勤明细(个人)')
  await tapButton(page, '上个月')
  // Read after the change of month, so the test doesn't depend on today's date.
  const [, year, month = ''] = /(\d+)年(\d+)月/.exec((await visibleElement(page, '.month').textContent()) ?? '') ?? []
  const days = async () => new Set([...(await listed('h2'))].map(day => day.slice(0, 7)))
  // The headings are cut to year and month, and the month on the page is padded to match: 3
  // becomes 03. The set may hold this one month and no other.
  await expect.poll(days).toEqual(new Set([`${year}-${month.padStart(2, '0')}`]))
  expect(await listed('.who b')).toEqual(new Set(['王建国']))

  await page.goto(`${inject('url')}/#/pagesOA/AttendanceDetail/AttendanceDetail?Type=All`)
  await waitForTitle(page, '考勤明细')
  await tapButton(page, '上个月')
  // Counts different people, not cards.
  await expect.poll(async () => (await listed('.who b')).size).toBe(6)
})
