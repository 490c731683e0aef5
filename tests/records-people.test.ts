/*
 * Follows briefings, safety funds and certified workers from creation to deletion, mostly through
 * the screens of the app. Two tests use a second phone, logged in as boss, to check that a change
 * made on one phone arrives on the other. The steps of a test build on each other: later ones
 * open, edit or delete the record that earlier ones added, so they can't be reordered.
 */
import type { Locator, Page } from 'playwright-core'
import { expect, inject, test } from 'vitest'
import { agree, logIn, newPhonePage, tap, visibleElement } from './login'
import {
  choosePhoto,
  field,
  fillField,
  logInAndOpen,
  openMenuEntry,
  projectOf,
  save,
  tapButton,
  tapMenuAction,
  tokenOf,
  waitForTitle,
  waitForToast
} from './records'

/**
 * The text may be anywhere in a card, so a label inside it finds the card as well. The search runs
 * again at each use of the locator.
 */
const cards = (page: Page, text: string): Locator => page.locator('main .card').filter({ visible: true, hasText: text })

test('a briefing is saved once with its photo, is unchanged after a rejected edit, and marks its day in the calendar', async () => {
  const page = await logInAndOpen('班前教育')
  await tap(page, 'a[aria-label=添加]')
  await fillField(page, '安全教育标题', '夜间浇筑交底')
  await fillField(page, '受教育班组', '夜班混凝土组')
  await field(page, '安全教育时间').tap()
  await tapButton(page, '确认')
  await choosePhoto(page, '照片')
  // Two quick taps on the save button must create one record, which the count below checks.
  await visibleElement(page, '.dock button').dblclick()
  await waitForTitle(page, '班前教育')
  expect(await cards(page, '夜间浇筑交底').count()).toBe(1)

  await cards(page, '夜间浇筑交底').tap()
  // The caption is the name of the file from choosePhoto, without its extension.
  await visibleElement(page, '.shots :text-is("现场")').waitFor()
  await tapMenuAction(page, '编辑')
  await fillField(page, '安全教育标题', '夜间浇筑与照明交底')
  // The error is answered here, so the edit doesn't reach the server and the old title must still
  // be there after leaving the form. The route has to be removed before the later save, which
  // should succeed.
  await page.route('**/TeamEducation/*', route => route.fulfill({ status: 500, json: { Message: '服务器忙' } }))
  await save(page)
  await waitForToast(page, '服务器忙')
  await page.unroute('**/TeamEducation/*')
  await page.goBack()
  await visibleElement(page, '.van-dialog:has-text("未保存是否确认退出?")').waitFor()
  await tapButton(page, '继续填写')
  expect(await field(page, '安全教育标题').locator('input').inputValue()).toBe('夜间浇筑与照明交底')
  // Leaving by the button in the form asks the same question as the browser's way back above. This
  // time the input is given up.
  await tapButton(page, '返回')
  await tapButton(page, '退出')
  await visibleElement(page, '.subject:text-is("夜间浇筑交底")').waitFor()

  await tapMenuAction(page, '编辑')
  await fillField(page, '安全教育标题', '夜间浇筑与照明交底')
  await save(page)
  await visibleElement(page, '.subject:text-is("夜间浇筑与照明交底")').waitFor()
  await page.goBack()
  await cards(page, '夜间浇筑与照明交底').waitFor()

  const boss = await logInAndOpen('班前教育汇总', 'boss')
  await cards(boss, '夜班混凝土组').waitFor()
  expect(await visibleElement(boss, '.today').getAttribute('class')).toContain('checked')

  await cards(page, '夜间浇筑与照明交底').tap()
  await tapMenuAction(page, '删除')
  await agree(page)
  await waitForTitle(page, '班前教育')
  // Both the old and the new title start with these characters, so a leftover under either name
  // would be counted.
  expect(await cards(page, '夜间浇筑').count()).toBe(0)
  // This phone loaded its list before the deletion, and has to fetch it again to notice.
  await tapButton(boss, '刷新')
  await cards(boss, '夜班混凝土组').waitFor({ state: 'detached' })
})

test('planned and spent amounts are added up for their main item, and deleted with it', async () => {
  const page = await logInAndOpen('安全资金投入')
  const totals = () => cards(page, '合计').locator('dd').allTextContents()
  const group = cards(page, '有限空间作业')
  const amounts = () => group.locator('dd').allTextContents()
  // Reading the amounts doesn't wait for them, so the list must be loaded first.
  await cards(page, '灭火器').waitFor()
  expect(await totals()).toEqual(['1,286,460.00', '968,570.00'])

  await tap(page, 'a[aria-label=添加]')
  await fillField(page, '总项目名称', '有限空间作业')
  await save(page)
  await group.getByText('该项目没有子项目').waitFor()
  await group.getByText('添加子项').tap()
  await fillField(page, '项目名称', '气体检测仪')
  await fillField(page, '单位', '台')
  await fillField(page, '计划数量', '4')
  await fillField(page, '计划单价(元)', '2500.5')
  await save(page)
  await group.getByText('气体检测仪').waitFor()
  // 4 × 2,500.50 = 10,002.00 is planned. Without a detail, the spent amount is empty instead of
  // 0.00.
  expect(await amounts()).toEqual(['10,002.00', ''])

  await group.getByText('气体检测仪').tap()
  await tapMenuAction(page, '添加明细')
  await fillField(page, '实际数量', '3')
  await fillField(page, '实际单价(元)', '1200')
  await save(page)
  await waitForTitle(page, '安全资金投入')
  expect(await amounts()).toEqual(['10,002.00', '3,600.00'])
  // The totals grow by the amounts of the new item: 1,286,460 + 10,002 = 1,296,462 planned, and
  // 968,570 + 3 × 1,200 = 972,170 spent.
  expect(await totals()).toEqual(['1,296,462.00', '972,170.00'])

  await group.getByText('删除').tap()
  await page.getByText('确定要删除大项目有限空间作业吗?').waitFor()
  await agree(page)
  await group.waitFor({ state: 'detached' })
  expect(await totals()).toEqual(['1,286,460.00', '968,570.00'])
})

test('a QR code opens the workers of its own project, even if another project is open', async () => {
  const site = await logInAndOpen('持证上岗')
  await cards(site, '牛大壮').waitFor()
  const project = await projectOf(site)

  const boss = await newPhonePage()
  await logIn(boss, 'boss')
  // Opens any project but the one of the code, so that the right workers can come only from the ID
  // in the address.
  await tap(boss, 'main .card:not(:has-text("临溪新城文化艺术中心"))')
  await visibleElement(boss, '.van-tabbar-item:has-text("工作菜单")').waitFor()
  const open = (page: string, query: Record<string, string>) =>
    boss.goto(`${inject('url')}/#/pages/WorkSpace/ProjectWorker/${page}?${new URLSearchParams(query)}`)
  await open('ProjectWorker', { ID: project })
  await tap(boss, 'a[aria-label=添加]')
  await waitForTitle(boss, '添加')
  await save(boss)
  await waitForToast(boss, '姓名没有填写')
  await fillField(boss, '姓名', '钟小川')
  // The last digit is a check digit. The weighted sum of the first 17 digits is 176, and 176 mod
  // 11 = 0 requires a 1, so the 2 is refused and the number below is accepted.
  await fillField(boss, '身份证号码', '330110196801150002')
  await save(boss)
  await waitForToast(boss, '身份证号码格式不对')
  await fillField(boss, '身份证号码', '330110196801150001')
  await choosePhoto(boss, '有效上岗证件照片')
  await save(boss)
  await waitForTitle(boss, '持证上岗')
  await cards(boss, '钟小川').waitFor()

  // Leaves the list and opens it again, so that it includes the worker added on the other phone.
  await site.goBack()
  await openMenuEntry(site, '持证上岗')
  await cards(site, '钟小川').tap()
  await cards(site, '有效上岗证件照片').getByRole('button').waitFor()
  // The query belongs to the route behind the #, where the searchParams of a URL wouldn't find it.
  const worker = new URLSearchParams(site.url().split('?')[1]).get('itemId') ?? ''

  // The query of a message.
  await open('Detail', { ID: worker, ProjectID: project })
  await boss.getByText('330110196801150001').waitFor()
  await tapMenuAction(boss, '删除')
  await agree(boss)
  // The detail is still open on this phone. Loading it again must explain that the record is gone.
  await site.reload()
  await site.getByText('该数据不存在或已被删除').waitFor()

  // Cloud meetings can't be edited, whatever the address says.
  const headers = { Authorization: `Bearer ${await tokenOf(boss)}` }
  // Takes the ID of an existing meeting from the API, so the message below can't be due to an
  // unknown ID. The project needs at least one meeting.
  const meetings = await boss.request.get(`${inject('url')}/api/Pro/${project}/ProjectCloudMeeting`, { headers })
  const query = new URLSearchParams({ pageType: 'edit', ID: (await meetings.json())[0].ID, ProjectID: project })
  await boss.goto(`${inject('url')}/#/pages/WorkSpace/NewVideoConference/addNewVideoConference?${query}`)
  await boss.getByText('该数据不存在或已被删除').waitFor()
})
