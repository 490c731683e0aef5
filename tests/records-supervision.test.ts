/*
 * Tests patrols, inspections and samples, above all where work could be lost or stored twice:
 * failed uploads, lost responses, double taps and leaving a form too early. Network routes cause
 * these failures at a chosen moment, and are removed or limited to one request when the next
 * attempt should succeed. The photo tests follow the watermark from its settings through the
 * upload to the stored picture. Settings made in one step are reused by the following ones, so the
 * order within a test matters.
 */
import type { Locator, Page } from 'playwright-core'
import sharp from 'sharp'
import { expect, test } from 'vitest'
import { agree, appUrl, logIn, newPhonePage, tap, visibleElement } from './login'
import {
  choosePhoto,
  field,
  fillField,
  findOverlay,
  logInAndOpen,
  loseResponse,
  openMenuEntry,
  save,
  tapButton,
  tapMenuAction,
  waitForTitle,
  waitForToast
} from './records'

/**
 * An empty text matches any visible card, which the scroll test uses to count cards by position.
 */
const cards = (page: Page, text: string): Locator => page.locator('main .card').filter({ visible: true, hasText: text })

const takePhoto = (page: Page) => choosePhoto(page, '添加水印图片')
/** Takes the first photo of the day. It opens the watermark settings; closing them keeps the photo. */
async function takeFirstPhoto(page: Page): Promise<void> {
  await takePhoto(page)
  await waitForTitle(page, '添加水印')
  await page.goBack()
  await visibleElement(page, '[aria-label=水印模板]').waitFor()
}
/**
 * The address tells the state of the watermark: it contains water_model while there is no uploaded
 * one, and /api/File/ afterwards. The upload ends some time after the settings close, so callers
 * that expect a change poll this value.
 */
const readTemplate = (page: Page) => visibleElement(page, '[aria-label=水印模板] img').getAttribute('src')

test('a photo is attached once when the response was lost and the phone has ended the app', async () => {
  const page = await logInAndOpen('巡视')
  // Other tests add patrols without photos.
  await tap(page, 'a.card:has-text("主体结构")')
  const photos = page.locator('.page:not(.under) .shots img')
  await photos.first().waitFor()
  const count = await photos.count()
  await tapMenuAction(page, '编辑')
  await takePhoto(page)
  await waitForTitle(page, '添加水印')
  await tapButton(page, '确定')
  // The watermark has to be uploaded before the connection is disturbed, so that the save itself
  // is what fails.
  await expect.poll(() => readTemplate(page)).toContain('/api/File/')
  // Just the PUT that saves the patrol loses its response. Other requests for patrols continue as
  // usual.
  await page.route(
    url => url.pathname.includes('/ProjectVisitsg/'),
    route => (route.request().method() === 'PUT' ? loseResponse(route) : route.continue())
  )
  await save(page)
  await waitForToast(page, '请检查网络设置!')
  await page.unrouteAll()
  // Loading the page anew drops everything the app held in memory, so the form can come back only
  // from what was stored on the phone.
  await page.reload()
  await waitForToast(page, '已恢复未保存的内容')
  await save(page)
  await waitForToast(page, '修改成功')
  // One photo more than at the start, although the form was saved twice.
  await expect.poll(() => photos.count()).toBe(count + 1)
})

test('photos get the watermark that was set up for their project', async () => {
  const page = await logInAndOpen('平行检验')
  await tap(page, 'a[aria-label=添加]')
  await save(page)
  await waitForToast(page, '请输入相关信息')
  await fillField(page, '工程名称', '后浇带止水钢板')
  // Without the logo the watermark can't be generated. The route stays until the failure has been
  // seen, and the same button is then tapped again.
  await page.route('**/waterLogo.png', route => route.abort())
  await takeFirstPhoto(page)
  // A photo alone isn't enough: the settings were closed without confirming them, so there is no
  // watermark yet.
  await save(page)
  await waitForToast(page, '请选择水印模板')

  await tap(page, '[aria-label=水印模板]')
  await fillField(page, '施工内容', '止水钢板焊缝')
  expect(await page.locator('#poster dt').allTextContents(), 'only lines with a value').toEqual(['施工内容:', '拍摄时间:'])
  await field(page, '项目名称').locator('.van-switch').tap()
  await tapButton(page, '确定')
  await waitForToast(page, '生成失败，请重试')
  await page.unroute('**/waterLogo.png')
  await tapButton(page, '确定')
  await waitForTitle(page, '添加平行检验')
  await expect.poll(() => readTemplate(page)).toContain('/api/File/')
  const morning = await readTemplate(page)
  const said = await page.evaluate(() => (window as unknown as { said: string[] }).said)
  expect(said, 'the form was never closed').not.toContain('已恢复未保存的内容')

  // The route serves a single request. The next attempt reaches the server without removing it.
  await page.route('**/ImageWaterMark', route => route.fulfill({ status: 500, json: { Message: '水印服务忙' } }), { times: 1 })
  await save(page)
  await waitForToast(page, '水印服务忙')
  // The retry is a double tap, so one record must result from three taps in total.
  await visibleElement(page, '.dock button').dblclick()
  await waitForTitle(page, '平行检验')
  expect(await cards(page, '后浇带止水钢板').count()).toBe(1)

  await cards(page, '后浇带止水钢板').tap()
  const picture = (await visibleElement(page, '.shots img').getAttribute('src')) ?? ''
  const photo = sharp(await (await page.request.get(picture.replace(/\?.*/, ''))).body())
  // The photo from choosePhoto is 400 × 300 pixels, so this pixel lies near the left edge, 10 rows
  // above the bottom. Raw data starts with the red channel, which is 255 in plain orange; a value
  // below 100 can come only from something drawn over it.
  const [red = 0] = await photo.extract({ left: 4, top: 290, width: 1, height: 1 }).raw().toBuffer()
  expect(red, 'the dark panel covers a corner of the orange photo').toBeLessThan(100)

  // Photos of the next record show their own time, so the panel is drawn again. If it can't be uploaded, saving tries again.
  await page.goBack()
  // Sets the stored time to 07:30, as the test may run within a single minute and the times would
  // then be equal. Session storage survives the reload below, which makes the app read the changed
  // value.
  await page.evaluate(() => {
    const key = 'allWaterSettingList'
    sessionStorage.setItem(key, (sessionStorage.getItem(key) ?? '').replace(/ \d\d:\d\d/, ' 07:30'))
  })
  await page.reload()
  await tap(page, 'a[aria-label=添加]')
  await page.route('**/api/File?filename=water.jpg*', route => route.abort(), { times: 1 })
  await takePhoto(page)
  // The failed upload leaves the watermark without a file address. Saving must still succeed, by
  // uploading it then.
  await expect.poll(() => readTemplate(page)).toContain('water_model')
  await fillField(page, '工程名称', '后浇带模板')
  await save(page)
  await waitForTitle(page, '平行检验')
  await tap(page, 'a[aria-label=添加]')
  await takePhoto(page)
  await expect.poll(() => readTemplate(page)).toMatch(/\/api\/File\//)
  // A new address proves that the panel was drawn again instead of being reused from the first
  // record.
  expect(await readTemplate(page)).not.toBe(morning)

  // A time that the user has set stays when the photo is exchanged.
  const lastYear = new Date().getFullYear() - 1
  await tap(page, '[aria-label=水印模板]')
  await field(page, '拍摄时间').getByRole('button').tap()
  // A time set automatically would have the current year, so last year's shows later that the
  // user's choice was kept.
  await findOverlay(page).getByText(`${lastYear}年`).tap()
  await findOverlay(page).getByRole('button', { name: '确认' }).tap()
  await tapButton(page, '确定')
  await waitForTitle(page, '添加平行检验')
  await tap(page, '[aria-label^=删除]')
  await agree(page)
  await takePhoto(page)
  await fillField(page, '工程名称', '后浇带清理')
  await save(page)
  await waitForTitle(page, '平行检验')
  // The quotation mark ties the year to the start of a stored value: in 2030 the text searched for
  // is "2029- with its opening quote.
  expect(await page.evaluate(() => sessionStorage.getItem('allWaterSettingList'))).toContain(`"${lastYear}-`)

  // The watermark contains the project's name, so another project needs a new one.
  for (let pages = 0; pages < 2; pages++) await page.goBack()
  await tap(page, 'main .card:not(:has-text("临溪新城文化艺术中心"))')
  await tap(page, '.van-tabbar-item:has-text("工作菜单")')
  await openMenuEntry(page, '验收')
  await tap(page, 'a[aria-label=添加]')
  await takeFirstPhoto(page)
  expect(await readTemplate(page)).toContain('water_model')
  // The new photo counts as unsaved input, so going back has to be confirmed.
  await page.goBack()
  await agree(page)

  // A photo that is still being uploaded isn't lost without a question either.
  await tap(page, 'a[aria-label=添加]')
  // A handler that does nothing leaves the request pending, so the upload never ends. The exact
  // path spares requests for stored files, whose paths continue after /api/File.
  await page.route(
    url => url.pathname === '/api/File',
    () => {}
  )
  await takePhoto(page)
  await waitForTitle(page, '添加水印')
  await page.goBack()
  await waitForTitle(page, '添加验收')
  await page.goBack()
  await visibleElement(page, '.van-dialog:has-text("未保存是否确认退出?")').waitFor()
})

test('the items of a sample are sent for testing one by one, and its files are archived once', async () => {
  const page = await logInAndOpen('取样见证')
  await cards(page, 'QY-231').tap()
  // The card with the sender appears with the first sending, so finding it below can't be due to
  // older data.
  expect(await cards(page, '送样人').count()).toBe(0)

  const lines = field(page, '见证送检记录')
  await tapMenuAction(page, '送检取样')
  await lines.tap()
  await visibleElement(page, '.rows').getByText('样品平卷立放，避免粘连').tap()
  await tapButton(page, '确定(1)')
  await tapButton(page, '确认')
  await waitForToast(page, '送检成功')
  await cards(page, '送样人').getByText('1. 样品平卷立放，避免粘连').waitFor()

  await tapMenuAction(page, '送检取样')
  await lines.getByRole('button', { name: '选择' }).tap()
  await visibleElement(page, '.rows').getByText('外观无孔洞').tap()
  // The number includes the item sent in the first round: one from before and one chosen now make
  // 2.
  await tapButton(page, '确定(2)')
  await tapButton(page, '确认')
  await cards(page, '送样人').getByText('2. 外观无孔洞').waitFor()

  // A link opens the record on a phone that doesn't have the menu of its project.
  const boss = await newPhonePage()
  await logIn(boss, 'boss')
  await visibleElement(boss, '.van-tabbar-item').waitFor()
  await boss.goto(page.url())
  // Both phones have the archive dialog open before one of them confirms, so each must offer it
  // while the sample isn't archived yet.
  for (const phone of [boss, page]) {
    await tapMenuAction(phone, '自动归档')
    await phone.getByText('施工现场管理/取样见证').waitFor()
  }
  await agree(page)
  await waitForTitle(page, '取样见证')
  await cards(page, 'QY-231').tap()
  await page.getByText('已归档').waitFor()
  // Archiving by hand is refused as well once the automatic way was used.
  await tapMenuAction(page, '手动归档')
  await waitForToast(page, '已归档,不需要重复归档操作！')
})

test('the list of patrols keeps its scroll position, and a message opens a patrol of another project', async () => {
  const page = await logInAndOpen('巡视')
  // The second match is on the second page of the list.
  const patrol = cards(page, '塔式起重机').nth(1)
  // Scrolling to the twelfth card makes the list load its next page. Until then the second match
  // doesn't exist, and scrolling to it would wait in vain.
  await cards(page, '').nth(11).scrollIntoViewIfNeeded()
  await patrol.scrollIntoViewIfNeeded()
  const place = await patrol.boundingBox()
  await patrol.tap()
  await page.getByText('否4.特种作业人员是否持证上岗。').waitFor()
  // Removing #/ turns the route into a part of the path, so that its query is parsed. Otherwise it
  // would belong to the fragment and searchParams would be empty.
  const { searchParams } = new URL(page.url().replace('#/', ''))

  await tapMenuAction(page, '编辑')
  // This item is answered with 否 already. Tapping the same answer again clears it, so the detail
  // must stop showing 否 before the item.
  await field(page, '巡视内容').locator('li').last().getByText('否', { exact: true }).tap()
  await save(page)
  await waitForTitle(page, '详情')
  await page.getByText('否4.特种作业人员是否持证上岗。').waitFor({ state: 'detached' })
  await page.goBack()
  await waitForTitle(page, '巡视')
  expect(await patrol.boundingBox()).toEqual(place)

  // If the user goes back before the response arrives, the app doesn't go back once more.
  await patrol.tap()
  await tapMenuAction(page, '编辑')
  // Goes back while the save is held up, and lets the request continue once the detail is shown.
  // The route is set after the form was opened, so loading the form doesn't trigger it.
  await page.route('**/ProjectVisitsg/*', async route => {
    await page.goBack()
    await waitForTitle(page, '详情')
    await route.continue()
  })
  await save(page)
  await waitForToast(page, '修改成功')
  // Checking the title right after the toast could pass before a second step back happens. Waiting
  // until the toast is gone leaves time for it.
  await visibleElement(page, '.van-toast').waitFor({ state: 'hidden' })
  await waitForTitle(page, '详情')

  const boss = await newPhonePage()
  await logIn(boss, 'boss')
  await tap(boss, 'main .card:not(:has-text("临溪新城文化艺术中心"))')
  await visibleElement(boss, '.van-tabbar-item').waitFor()
  // Messages call the parameters ID and ProjectID, while the app's own address has itemId and
  // proId.
  const query = new URLSearchParams({ ID: searchParams.get('itemId') ?? '', ProjectID: searchParams.get('proId') ?? '' })
  await boss.goto(`${appUrl}/#/pages/WorkSpace/ProjectVisitsg/Detail?${query}`)
  await visibleElement(boss, '.subject:text-is("塔式起重机")').waitFor()
  expect(await visibleElement(boss, '.facts').textContent()).toContain('4.特种作业人员是否持证上岗。')
})
