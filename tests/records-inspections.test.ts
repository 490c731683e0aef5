/*
 * Tests the inspection points, hazards and assessments of a project, with an eye to two users
 * working on the same record. The second user is either another page or a client that calls the
 * server directly. Such a change is placed between the opening of a form and its saving, since
 * that is when a form holds old data. Several steps depend on records created earlier in the same
 * test.
 */
import type { Page } from 'playwright-core'
import { expect, inject, test } from 'vitest'
import { agree, logIn, newPhonePage, tap, visibleElement } from './login'
import {
  field,
  fillField,
  logInAndOpen,
  logInElsewhere,
  pickEntry,
  projectOf,
  save,
  tapButton,
  tapMenuAction,
  waitForTitle,
  waitForToast
} from './records'

/** Returns the row with this name. Some rows show the type before the name. */
const row = (page: Page, name: string) =>
  page
    .locator('main')
    .getByText(new RegExp(`^(\\S{2}危险源|\\S+巡检点)?${name}$`))
    .filter({ visible: true })
    .first()

/**
 * Limited to the full-screen picker, because the form beneath it has a dock with buttons, too.
 */
const confirmPicker = (page: Page) => tap(page, '.full-screen .dock button:has-text("确定")')
/** Selects an entry in a field's picker, and closes the picker. */
const choose = (page: Page, label: string, name: string) => pickEntry(page, label, name).then(() => confirmPicker(page))

test('a hazard can be linked to a new inspection point, and inspections there must select it', async () => {
  const page = await logInAndOpen('巡检')
  await tap(page, 'a:has-text("巡检点管理")')
  await waitForTitle(page, '巡检点管理')
  await tap(page, 'a[aria-label=添加]')

  await fillField(page, '名称', '雨污水顶管工作井')
  await pickEntry(page, '巡检点类别', '日常+危险巡检点')
  // A point of this type needs a hazard, so the first attempt to save is refused and the form
  // stays open.
  await save(page)
  await waitForToast(page, '关联危险源没有填写')
  await choose(page, '关联危险源', '集水井有限空间作业')
  await save(page)
  await waitForTitle(page, '巡检点管理')
  await row(page, '雨污水顶管工作井').waitFor()
  await tapButton(page, '返回')

  await tap(page, 'a[aria-label=添加]')
  await fillField(page, '描述', '井内气体检测合格')
  await choose(page, '巡检点', '雨污水顶管工作井')
  await choose(page, '关联危险源', '集水井有限空间作业')
  await pickEntry(page, '巡检记录类型', '日常巡检')

  // Choosing another inspection point clears the selected hazards.
  await choose(page, '巡检点', '1 号塔机基础')
  expect(await field(page, '关联危险源').textContent()).not.toContain('集水井')
  await choose(page, '巡检点', '雨污水顶管工作井')
  await choose(page, '关联危险源', '集水井有限空间作业')
  // Confirming the same one keeps them.
  await field(page, '巡检点').locator('.arrow').tap()
  await confirmPicker(page)
  expect(await field(page, '关联危险源').textContent()).toContain('集水井')
  // Replaces the type chosen above. The saved record must show this last choice.
  await pickEntry(page, '巡检记录类型', '危险巡检')
  await save(page)

  await waitForTitle(page, '巡检')
  await row(page, '井内气体检测合格').tap()
  await row(page, '集水井有限空间作业').waitFor()
  await row(page, '危险巡检').waitFor()

  // Another user opens the same record from a message.
  const query = new URLSearchParams(page.url().split('?')[1])
  const other = await newPhonePage()
  await logIn(other, 'admin')
  // The login must have finished before the page goes elsewhere, or its own navigation could
  // replace the address opened below.
  await waitForTitle(other, '项目')
  await other.goto(
    `${inject('url')}/#/pages/WorkSpace/ProjectInspection/ProjectInspectionDetail?ID=${query.get('itemId')}&ProjectID=${query.get('proId')}`
  )
  await row(other, '集水井有限空间作业').waitFor()

  // The list on the previous page shows the point's new name.
  await tapButton(page, '返回')
  await tap(page, 'a:has-text("巡检点管理")')
  await row(page, '雨污水顶管工作井').tap()
  await tapMenuAction(page, '编辑')
  await fillField(page, '名称', '三号工作井')
  await save(page)
  await waitForTitle(page, '巡检点详情')
  await row(page, '三号工作井').waitFor()
  // Two steps back, from the point to the list of points and then to the inspections. That page
  // was open before the renaming and must not show its old data.
  await tapButton(page, '返回')
  await tapButton(page, '返回')
  await waitForTitle(page, '巡检')
  await visibleElement(page, '.card:has-text("三号工作井")').waitFor()
})

test('a user who adds a hazard to a point is told if a colleague has made it a point without hazards meanwhile', async () => {
  const page = await logInAndOpen('巡检')
  // This colleague only sends requests and needs no page.
  const colleague = await logInElsewhere('boss')
  const points = `/api/Pro/${await projectOf(page)}/ProjectInspectionPoint`
  // With type 1 the form offers hazards. Type 0, which the colleague sets later, is shown as 日常巡检点
  // and has none.
  const ProjectInspectionPoint = { Name: '临时用电总箱', PointType: 1 }
  const { ID } = await colleague.call(points, { ProjectInspectionPoint, ProjectHazardSourceIDs: [] })
  await tap(page, 'a:has-text("巡检点管理")')
  await row(page, '临时用电总箱').tap()
  await tapMenuAction(page, '编辑')
  await choose(page, '关联危险源', '集水井有限空间作业')
  // The change must come after the hazard has been chosen and before saving, so that the form is
  // based on a type that no longer holds.
  await colleague.call(`${points}/${ID}`, { ProjectInspectionPoint: { ...ProjectInspectionPoint, ID, PointType: 0 } }, 'PUT')
  await save(page)
  await waitForToast(page, '巡检点类别刚被他人修改，请核对')
  // The form has taken over the colleague's type, so the field for hazards is gone and the second
  // save is accepted.
  await field(page, '关联危险源').waitFor({ state: 'hidden' })
  await save(page)
  await waitForTitle(page, '巡检点详情')
  await row(page, '日常巡检点').waitFor()
})

test("a hazard is saved once, a rejected change isn't shown, and the list stays complete after a deletion", async () => {
  const page = await logInAndOpen('危险源管理')
  const names = () => visibleElement(page, '.list').locator('h2').allTextContents()
  await row(page, '裙房报告厅高支模坍塌').waitFor()
  await tap(page, 'a[aria-label=添加]')
  await fillField(page, '危险源', '钢栈桥超载')
  await field(page, '是否受控').locator('.van-switch').tap()
  await fillField(page, '受控时间', '限载牌设置后')
  // The second tap hides the field, but the time typed in it is still saved, as the detail page
  // shows below.
  await field(page, '是否受控').locator('.van-switch').tap()
  await field(page, '受控时间').waitFor({ state: 'hidden' })
  await pickEntry(page, '危险源类别', '较大危险源')
  // Two quick clicks must send the hazard once. The number of names below would reveal a second
  // one.
  await visibleElement(page, '.dock button').dblclick()
  await waitForTitle(page, '危险源管理')
  await row(page, '钢栈桥超载').waitFor()
  expect((await names()).filter(name => name.includes('钢栈桥超载'))).toHaveLength(1)

  await row(page, '钢栈桥超载').tap()
  await row(page, '限载牌设置后').waitFor()
  await tapMenuAction(page, '编辑')
  await fillField(page, '危险源', '钢栈桥超载、冲撞')
  // Applies to one request only, so the deletion further down reaches the server.
  await page.route('**/HazardSource/*', route => route.fulfill({ status: 400, json: { Message: '该数据正在审批' } }), { times: 1 })
  await save(page)
  await waitForToast(page, '该数据正在审批')
  // After a rejection the form keeps what the user typed, for another attempt.
  expect(await field(page, '危险源').locator('input').inputValue()).toBe('钢栈桥超载、冲撞')
  await tapButton(page, '返回')
  await agree(page)
  // row matches the whole name, so the rejected name, which only begins with this one, wouldn't be
  // accepted.
  await row(page, '钢栈桥超载').waitFor()

  await tapMenuAction(page, '删除')
  await agree(page)
  await waitForTitle(page, '危险源管理')
  await row(page, '钢栈桥超载').waitFor({ state: 'hidden' })
  const end = visibleElement(page, '.list .end')
  // Scrolling is repeated until the list says that it has no more entries, since each scroll may
  // load another part.
  await expect.poll(() => end.scrollIntoViewIfNeeded().then(() => end.innerText())).toBe('没有更多了')
  // The set counts each name once. An entry skipped while loading after the deletion would leave
  // fewer than 26.
  expect(new Set(await names()).size).toBe(26)
})

test('the form for editing starts with the latest version of the record, and reports a deleted one', async () => {
  const page = await logInAndOpen('危险源管理')
  await tap(page, 'a[aria-label=添加]')
  await fillField(page, '危险源', '雨棚坠物')
  await pickEntry(page, '危险源类别', '较大危险源')
  await save(page)
  await row(page, '雨棚坠物').tap()
  const other = await logInAndOpen('危险源管理', 'admin')
  // This page shows the hazard under its first name, and keeps it while the other user renames it.
  await row(other, '雨棚坠物').tap()

  await tapMenuAction(page, '编辑')
  await fillField(page, '危险源', '雨棚脱落')
  await save(page)
  await row(page, '雨棚脱落').waitFor()
  await tapMenuAction(other, '编辑')
  const readValue = (label: string) => field(other, label).locator('input').inputValue()
  // The form must fetch the record anew instead of using what the detail page has loaded.
  await expect.poll(() => readValue('危险源')).toBe('雨棚脱落')

  // A restored draft keeps what others have saved meanwhile.
  await fillField(other, '负责人', '赵文博')
  await tapMenuAction(page, '编辑')
  await fillField(page, '危险源', '雨棚垮塌')
  await save(page)
  await row(page, '雨棚垮塌').waitFor()
  await other.reload()
  await waitForToast(other, '已恢复未保存的内容')
  // The name comes from the server and the person in charge from the draft: only fields that the
  // user has changed are restored.
  expect([await readValue('危险源'), await readValue('负责人')]).toEqual(['雨棚垮塌', '赵文博'])
  await tapButton(other, '返回')
  await agree(other)

  await tapMenuAction(page, '删除')
  await agree(page)
  await waitForTitle(page, '危险源管理')
  // The hazard is already gone, so deleting it again must be reported, not pass for a success.
  await tapMenuAction(other, '删除')
  await agree(other)
  await visibleElement(other, '.van-toast:has-text("该数据不存在或已被删除")').waitFor()
  await tapButton(other, '返回')
  await waitForTitle(other, '危险源管理')
  await row(other, '雨棚').waitFor({ state: 'hidden' })
})

test('each template can be used once a month, and the scores determine the grade', async () => {
  const page = await logInAndOpen('考核')
  await tapButton(page, '添加版本')
  await fillField(page, '月份名称', '竣工前专项')
  await tapButton(page, '确定')
  await visibleElement(page, '.months:has-text("竣工前专项")').waitFor()

  const assess = async () => {
    await tapButton(page, '添加')
    await field(page, '模板').tap()
    await page.getByText('实得分数').waitFor()
  }
  await assess()
  await page.getByLabel('应得分数').first().fill('99')
  await page.getByLabel('应得分数').nth(1).fill('8')
  // Moves the focus out of the second score, so that its input is finished before the percentage
  // is read.
  await page.getByLabel('应得分数').first().focus()
  await page.getByText('实得分数：88%').waitFor()
  await confirmPicker(page)
  // The entry tapped here is the date picker's own button, which accepts the date it opens with.
  await pickEntry(page, '考核日期', '确认')
  await fillField(page, '被考核人', '贺小龙')
  await save(page)
  // The result of 88% gives the grade 合格.
  await visibleElement(page, '.card:has-text("贺小龙"):has-text("合格")').waitFor()

  await assess()
  // The same template in the same month is refused as soon as the picker is confirmed, before the
  // rest of the form is filled in.
  await confirmPicker(page)
  await waitForToast(page, '相同考核每月只能一次！')
})
