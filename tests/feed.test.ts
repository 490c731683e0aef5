/*
 * Plays the feed and a meeting on test phones, with requests that are aborted, refused or lost on
 * purpose. In the first test two users work at the same time: the author on `page` and another one
 * on `reader`, and each has to see what the other has stored. Locators such as `own` and `like`
 * search again at each use, so they still work after a reload. The other tests cut the connection
 * for a moment, and move the page's clock past the end of a meeting.
 */
import type { Locator, Page } from 'playwright-core'
import { expect, test } from 'vitest'
import { agree, tap, visibleElement } from './login'
import { addRecord, fillField, logInAndOpen, loseResponse, openMenuEntry, save, tapButton, waitForTitle, waitForToast } from './records'

/**
 * Playwright refuses to act on a locator with several matches, so `first` picks the topmost post
 * with this text.
 */
const post = (page: Page, text: string): Locator => page.locator('article').filter({ visible: true, hasText: text }).first()

test('a post can be published, liked and commented on, and a rejected like is undone', async () => {
  const page = await logInAndOpen('现场动态')
  await tap(page, '[aria-label=发表]')
  await fillField(page, '内容', '塔吊附墙验收完成')
  // The tags are separated by `、`, so this makes two of them. The second one is shown as `#附墙#`
  // below.
  await fillField(page, '分类标签', '塔吊、附墙')
  // The first save fails and the second one succeeds without filling in anything again, so the
  // form has to keep its values after an error.
  await page.route('**/ProjectDynamic', route => route.abort())
  await save(page)
  await waitForToast(page)
  await page.unroute('**/ProjectDynamic')
  await save(page)
  const own = post(page, '塔吊附墙验收完成')
  await own.getByText('#附墙#').waitFor()

  const reader = await logInAndOpen('现场动态', 'boss')
  const seenByOther = post(reader, '塔吊附墙验收完成')
  const like = seenByOther.getByRole('button', { name: '点赞' })
  await reader.route('**/Like*', route => route.fulfill({ status: 500, json: { Message: '服务器忙' } }))
  await like.tap()
  await waitForToast(reader, '服务器忙')
  // The button may change back a little later than the message appears, so its state is polled.
  await expect.poll(() => like.getAttribute('aria-pressed')).toBe('false')
  await reader.unroute('**/Like*')
  await like.tap()
  await expect.poll(() => like.getAttribute('aria-pressed')).toBe('true')
  await seenByOther.getByRole('button', { name: '评论' }).tap()
  await reader.locator('.write textarea').fill('资料请同步归档')
  // The comment hasn't been sent yet. After the reload it has to come back from what the phone has
  // kept, and can be sent as it is.
  await reader.reload()
  await waitForToast(reader, '已恢复未保存的内容')
  await tapButton(reader, '发送')
  await seenByOther.getByText('资料请同步归档').waitFor()
  expect(await seenByOther.getByRole('button', { name: '删除' }).count()).toBe(0)

  // The server has stored the comment. What the user writes after giving up is another one.
  const line = reader.locator('.write textarea')
  await seenByOther.getByRole('button', { name: '评论' }).tap()
  await line.fill('照片已上传')
  await reader.route('**/Comment*', loseResponse, { times: 1 })
  await tapButton(reader, '发送')
  await waitForToast(reader, '请检查网络设置!')
  await line.fill('')
  await line.blur()
  await seenByOther.getByRole('button', { name: '评论' }).tap()
  await line.fill('周五复查')
  await tapButton(reader, '发送')
  await line.waitFor({ state: 'detached' })
  await reader.reload()
  // Both texts have to be there. If the second comment were taken for a retry of the first, one of
  // them would be missing.
  for (const text of ['照片已上传', '周五复查']) await seenByOther.getByText(text).waitFor()

  await seenByOther.getByRole('button', { name: '评论' }).tap()
  // This comment stays unsent while the author deletes the post, so that it is later sent to a
  // post that no longer exists.
  await line.fill('已收到')
  const remove = async () => {
    await own.getByRole('button', { name: '删除' }).tap()
    await agree(page)
  }
  // The first attempt doesn't delete the post, because the other user's comments are new to the
  // author's page. It brings them up instead, and the second attempt goes through.
  await remove()
  // The author sees the comments before they are deleted with the post.
  await own.getByText('周五复查').waitFor()
  await remove()
  await own.waitFor({ state: 'detached' })
  await tapButton(reader, '发送')
  await waitForToast(reader, '已被删除')
  await seenByOther.waitFor({ state: 'detached' })
})

test('photos and lists that failed to load appear once the phone is online again', async () => {
  const page = await logInAndOpen('现场动态')
  const failed = page.getByText('加载失败')
  // First only the files fail, then the list of posts itself.
  for (const address of ['**/api/File/**', '**/ProjectDynamic*']) {
    await page.route(address, route => route.abort())
    // Waits until the network is quiet, so that the requests have failed before the route is
    // removed. A late one could otherwise succeed without any retry.
    await page.reload({ waitUntil: 'networkidle' })
    await failed.first().waitFor()
    await page.unroute(address)
    // Going offline and back makes the browser report that it is online again. Nothing is tapped
    // or reloaded, so this alone has to bring the contents back.
    await page.context().setOffline(true)
    await page.context().setOffline(false)
    await expect.poll(() => failed.count()).toBe(0)
  }
})

test('users can sign in only during the meeting, and publish posts from its page', async () => {
  const page = await logInAndOpen('现场动态')
  // `toISOString` writes UTC, so 8 hours are added to get the local time of UTC+8, and the cut
  // after 19 characters drops the milliseconds and the "Z". At 02:00 UTC, `time(-10)` ends with
  // "T09:50:00".
  const time = (minutes: number) => new Date(Date.now() + minutes * 60_000 + 8 * 3_600_000).toISOString().slice(0, 19)
  await addRecord(page, 'ProjectOnlineMeeting', { Name: '吊装协调会', BeginTime: time(-10), EndTime: time(30) })
  await page.goBack()
  await openMenuEntry(page, '会议')
  await tap(page, '.card:has-text("吊装协调会")')
  await page.getByRole('tab', { name: '会议签到' }).tap()
  await tapButton(page, '签到')
  // Somebody else signs in on this phone.
  await fillField(page, '姓名', '赵六')
  // Seven digits are too few for a mobile number, so the form has to refuse them before the full
  // number is accepted.
  await fillField(page, '手机', '1380000')
  await tapButton(page, '确定')
  await waitForToast(page, '请输入正确手机号')
  await fillField(page, '手机', '13800001029')
  await tapButton(page, '确定')
  await waitForToast(page, '签到成功')
  await visibleElement(page, '.crew:has-text("赵六")').waitFor()
  expect(await visibleElement(page, '.dock button').isDisabled()).toBe(true)

  await page.getByRole('tab', { name: '会议现场' }).tap()
  await tapButton(page, '更多')
  await tapButton(page, '发布')
  await fillField(page, '动态内容', '第二榀桁架已就位')
  await save(page)
  await waitForTitle(page, '会议')
  await post(page, '第二榀桁架已就位').waitFor()

  // Sets the page's clock one hour ahead, past the end of the meeting, which is 30 minutes after
  // its creation. The server's clock doesn't move.
  await page.clock.install({ time: Date.now() + 3_600_000 })
  await page.getByRole('tab', { name: '会议签到' }).tap()
  await page.getByText('不在签到时间范围内').waitFor()
})
