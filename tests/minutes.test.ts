/*
 * Creates minutes and news on logged-in pages and checks what other users and later visits show. A
 * test that needs a second user or another list opens another page with logInAndOpen, while its
 * first page stays open. Records are found again by the names that the test typed, so these names
 * have to stay the same throughout a test.
 */
import { expect, test } from 'vitest'
import { agree, tap, visibleElement } from './login'
import { field, fillField, logInAndOpen, pickAll, save, setTime, tapButton, tapMenuAction, waitForToast } from './records'

test('minutes keep typed and selected members when they are edited, and show who has read them; the others can be reminded', async () => {
  const page = await logInAndOpen('会议纪要')
  await tap(page, 'a[aria-label=增加]')
  await fillField(page, '会议名称', '塔吊拆除协调会')
  await fillField(page, '会议成员', '特邀专家刘工、业主代表')
  await pickAll(page, '选择成员', '李慧敏')
  await save(page)

  await tap(page, '.card:has-text("塔吊拆除协调会")')
  const names = () => page.locator('.crew').filter({ visible: true }).innerText()
  // The line breaks in the pattern require each name to end its line, so the text typed with “、”
  // must have been split into two members. The order counts too: typed members come before the
  // selected one.
  await expect.poll(names).toMatch(/刘工\n[\s\S]*业主代表\n[\s\S]*李慧敏/)
  await tapMenuAction(page, '编辑')
  await fillField(page, '会议地点', '三号会议室')
  await save(page)
  await visibleElement(page, 'dd:text-is("三号会议室")').waitFor()
  expect(await names()).toMatch(/刘工\n[\s\S]*业主代表\n[\s\S]*李慧敏/)

  await tap(page, '.members')
  const reader = page.locator('.rows > div').filter({ visible: true, hasText: '李慧敏' })
  await reader.getByText('未读').waitFor()
  await reader.getByRole('button', { name: '催办' }).tap()
  await agree(page)
  await waitForToast(page, '催办成功')
  await reader.getByRole('button', { name: '催办' }).tap()
  await waitForToast(page, '请勿频繁催办')

  const participant = await logInAndOpen('会议纪要', 'boss')
  // Listening starts before the tap, so a quick response isn't missed. The first page reads the
  // list again only after this response.
  const isMarked = participant.waitForResponse('**/Readed*')
  await tap(participant, '.card:has-text("塔吊拆除协调会")')
  await isMarked
  await page.goBack()
  await tap(page, '.members')
  await reader.getByText('已读').waitFor()
})

test('the suggested time of a meeting stays when its form is restored later', async () => {
  const page = await logInAndOpen('会议纪要')
  await setTime(page, '2027-01-02T09:30:00+08:00')
  await page.reload()
  await tap(page, '.add')
  await fillField(page, '会议名称', '塔吊验收会')
  // The clock moves on by several hours before the reload. A time that was suggested anew would no
  // longer be 09:30.
  await page.clock.setFixedTime('2027-01-02T13:10:00+08:00')
  await page.reload()
  await waitForToast(page, '已恢复未保存的内容')
  expect(await field(page, '会议时间').innerText()).toContain('2027-01-02 09:30')
})

test('each menu entry lists the news of its type, and a stamp shows where it was used', async () => {
  const page = await logInAndOpen('通知公告')
  await tap(page, 'a[aria-label=添加]')
  await fillField(page, '名称', '停水通知')
  await save(page)
  await visibleElement(page, '.card:has-text("停水通知")').waitFor()
  const other = await logInAndOpen('工程新闻')
  // Counting doesn't wait. Without a card on the page, the count of 0 below could come from a list
  // that is still loading.
  await visibleElement(other, '.card').waitFor()
  expect(await other.locator('.card:has-text("停水通知")').count()).toBe(0)

  const stamps = await logInAndOpen('印章管理')
  await tap(stamps, '.card:has-text("监理项目部章")')
  await tapMenuAction(stamps, '用章记录')
  await visibleElement(stamps, '.listing td').waitFor()
  const rows = stamps.locator('.listing tbody tr')
  const all = await rows.count()
  await stamps.locator('.sheet input').fill('陈思远')
  await tapButton(stamps, '搜索')
  await expect.poll(() => rows.count()).toBeLessThan(all)
})
