/** What only the installed app does: its requests, files and permissions go through Android. */
import { readFileSync } from 'node:fs'
import type { Page, Route } from 'playwright-core'
import { expect, inject, test } from 'vitest'
import { lockAndUnlock } from '../browser'
import { appUrl, logIn, newPhonePage, tap, visibleElement } from '../login'
import {
  addRecord,
  field,
  fillField,
  logInAndOpen,
  openMenuEntry,
  openProjectMenu,
  projectOf,
  save,
  tapButton,
  waitForTitle,
  waitForToast
} from '../records'
import { packDraco, packMeshopt } from '../viewer/compressed'
import { Phone, type Traits } from './phone'

const picture = readFileSync('public/static/img/model/pz.jpg')

async function recordVoice(page: Page): Promise<void> {
  await field(page, '录音').getByRole('button', { name: '录音' }).tap()
  const record = page.locator('[aria-label=长按录音]')
  await record.dispatchEvent('pointerdown')
  await page.getByRole('timer').getByText('00:01').waitFor()
  await record.dispatchEvent('pointerup')
  await tapButton(page, '确定')
}

test('the app starts without a push service, and says what to do if the web view is too old', async () => {
  const phone = new Phone('')
  const page = await newPhonePage(undefined, phone)
  await page.getByText('设置端口号').tap()
  expect(await page.inputValue('[placeholder=请输入端口号]')).toBe('')
  await expect.poll(() => phone.calls).toContain('SplashScreen.hide')
  expect(phone.crash).toBeUndefined()

  phone.calls.length = 0
  await page.addInitScript(() => Reflect.deleteProperty(window, 'CSSLayerBlockRule'))
  await page.reload()
  await page.getByText('Android System WebView').waitFor()
  await expect.poll(() => phone.calls).toContain('SplashScreen.hide')
})

test("a login that fails because the phone doesn't trust the server's certificate gives the reason and shows the URL", async () => {
  const phone = new Phone('https://site.example')
  const page = await newPhonePage(undefined, phone)
  phone.connect = async () => {
    throw new Error('Chain validation failed')
  }
  await logIn(page, 'site')
  await waitForToast(page, '请检查手机日期')
  expect(await page.inputValue('[placeholder=请输入端口号]')).toBe('https://site.example')
})

test('a user whose password was changed can look up the new one in another application', async () => {
  const page = await newPhonePage()
  await logIn(page, 'site')
  await visibleElement(page, '.van-tabbar').waitFor()
  let attempts = 0
  await page.route('**/api/Home/Login?*', route => {
    attempts++
    return route.fulfill({ status: 400, json: { Message: '姓名或密码错误' } })
  })
  await page.goto('about:blank')
  await page.goto(appUrl)
  await waitForToast(page, '姓名或密码错误')
  const password = page.getByPlaceholder('请输入密码')
  // Nobody can read the stored password there.
  const eye = page.getByLabel('显示密码')
  expect(await eye.count()).toBe(0)
  for (const typed of ['demo123', '']) {
    await password.fill(typed)
    await lockAndUnlock(page)
    expect(await password.inputValue()).toBe(typed)
  }
  await eye.waitFor()
  expect(attempts).toBe(1)
})

test('small and large files keep their Chinese names on the server, and open under them in other applications', async () => {
  const phone = new Phone(inject('url'))
  const page = await logInAndOpen('项目资料', 'site', undefined, phone)
  await tap(page, '.doc:has-text("会议纪要")')
  await visibleElement(page, '.path:has-text("会议纪要")').waitFor()
  const upload = async () => {
    await tapButton(page, '添加')
    const chosen = page.waitForEvent('filechooser')
    await tapButton(page, '上传文件')
    await (await chosen).setFiles([
      { name: '上报清单.txt', mimeType: 'text/plain', buffer: Buffer.from('1') },
      { name: '施工方案（上报）.pdf', mimeType: 'application/pdf', buffer: Buffer.alloc(16_000_000) }
    ])
  }
  // The phone ends the app during the first attempt.
  const stall = () => {}
  await page.route('**/api/File?*', stall)
  await upload()
  await page.getByText('上传中').first().waitFor()
  await page.reload()
  await waitForToast(page, '未上传完的文件请重新添加')
  await page.unroute('**/api/File?*', stall)
  phone.isStorageFull = true
  await upload()
  await waitForToast(page, '手机存储空间不足')
  phone.isStorageFull = false
  await tap(page, '[aria-label^=重试]')
  await visibleElement(page, '.doc:has-text("上报清单")').waitFor()
  await tap(page, '.doc:has-text("施工方案（上报）")')
  await expect.poll(() => phone.opened).toEqual(['施工方案（上报）.pdf application/pdf'])

  // Clearing the cache makes room on the phone.
  await page.goto('about:blank')
  await page.goto(appUrl)
  await tap(page, '.van-tabbar-item:has-text("我的")')
  await tapButton(page, '缓存')
  await tapButton(page, '清空')
  await page.getByText('设置端口号').waitFor()
  await expect.poll(() => phone.cachedFiles()).toEqual([])
})

test('without camera and position, a post can still be published, with a voice note', async () => {
  const denied: Traits['denied'] = ['camera', 'location services']
  const phone = new Phone(inject('url'), { denied })
  const page = await logInAndOpen('现场动态', 'site', undefined, phone)
  await tap(page, '[aria-label=发表]')
  await fillField(page, '内容', '夜间巡查')
  await field(page, '上传图片/视频').getByRole('button', { name: '添加' }).tap()
  await tapButton(page, '拍照')
  await page.getByText('需要相机权限').waitFor()
  await tapButton(page, '取消')
  denied.splice(0, 1)
  phone.isStorageFull = true
  await field(page, '上传图片/视频').getByRole('button', { name: '添加' }).tap()
  await tapButton(page, '拍照')
  await waitForToast(page, '手机存储空间不足')
  phone.isStorageFull = false

  await field(page, '所在位置').tap()
  await tapButton(page, '使用当前位置')
  await waitForToast(page, '请打开手机的定位服务')
  denied.splice(0, 1, 'location')
  await tapButton(page, '使用当前位置')
  await page.getByText('需要定位权限').waitFor()
  await tapButton(page, '取消')
  await page.goBack()

  phone.isInCall = true
  await field(page, '录音').getByRole('button', { name: '录音' }).tap()
  await page.locator('[aria-label=长按录音]').dispatchEvent('pointerdown')
  await waitForToast(page, '录音失败，请重试')
  await page.goBack()
  phone.isInCall = false
  await recordVoice(page)
  await save(page)
  await visibleElement(page, 'article:has-text("夜间巡查") :text("录音20")').waitFor()
})

test('a form that an earlier version of the app has stored is restored, and only saved once', async () => {
  const phone = new Phone(inject('url'))
  const page = await logInAndOpen('施工计划', 'site', undefined, phone)
  const open = async () => {
    await tap(page, 'a[aria-label=添加]')
    await field(page, '计划事项').waitFor()
  }
  await open()
  const plan = { Name: '施工电梯拆除', PlanBeginDate: '2027-01-03', PlanEndDate: '2027-01-03' }
  await addRecord(page, 'ProjectPlan/New', { ...plan, ClientKey: 'earlier' })
  const route = new URL(page.url()).hash.slice(1)
  const endpoint = `POST ${inject('url')}/api/Pro/${await projectOf(page)}/ProjectPlan/New`
  phone.setStored('formDrafts', {
    [`${route} Name`]: { before: {}, typed: plan, isUploading: false },
    [`${route}  writes`]: [{ key: 'earlier', endpoint, content: '', isPending: false, isLost: true, isConfirmed: false }]
  })

  await page.goto('about:blank')
  await page.goto(appUrl)
  await openProjectMenu(page)
  await openMenuEntry(page, '施工计划')
  await open()
  await waitForToast(page, '已恢复未保存的内容')
  await save(page)
  await waitForTitle(page, '施工计划')
  await expect.poll(() => page.locator('article:has-text("施工电梯拆除")').filter({ visible: true }).count()).toBe(1)
})

test('a phone that runs out of memory while a form is open keeps what was typed, until the user leaves the form', async () => {
  const phone = new Phone(inject('url'))
  const page = await logInAndOpen('施工计划', 'site', undefined, phone)
  await tap(page, 'a[aria-label=添加]')
  await fillField(page, '计划事项', '塔吊加节')
  await expect.poll(() => phone.stored('formDrafts')).toContain('塔吊加节')
  await page.goBack()
  await tapButton(page, '退出')
  await expect.poll(() => phone.stored('formDrafts')).not.toContain('塔吊加节')
})

test('a phone that ends the app while its camera is open loses neither the form nor its photos', async () => {
  const phone = new Phone(inject('url'))
  const page = await logInAndOpen('现场动态', 'site', undefined, phone)
  await tap(page, '[aria-label=发表]')
  await fillField(page, '内容', '基坑渗水')
  const take = async (source: string, ...names: string[]) => {
    await field(page, '上传图片/视频').getByRole('button', { name: '添加' }).tap()
    const chosen = page.waitForEvent('filechooser')
    await tapButton(page, source)
    await (await chosen).setFiles(names.map(name => ({ name, mimeType: 'image/jpeg', buffer: picture })))
  }
  // On a slow line, the voice note and the first photo are still uploading when the user takes the second one.
  const stall = (route: Route) => (route.request().url().includes('water.jpg') ? route.continue() : undefined)
  await page.route('**/api/File?*', stall)
  await recordVoice(page)
  await take('拍照', '1.jpg')
  await waitForTitle(page, '添加水印')
  await save(page)
  await page.getByText('上传中').nth(1).waitFor()
  phone.isShortOfMemory = true
  await take('拍照', '2.jpg')
  await waitForToast(page, '已恢复未保存的内容')
  await page.unroute('**/api/File?*', stall)
  await expect.poll(() => field(page, '上传图片/视频').getByRole('button', { name: '查看' }).count()).toBe(2)

  // Android can't pass on pictures from the album.
  await take('从相册选择', '3.jpg')
  await waitForToast(page, '未上传完的文件请重新添加')
  phone.isShortOfMemory = false
  await save(page)
  await visibleElement(page, 'article:has-text("基坑渗水"):has-text("录音20") img >> nth=1').waitFor()
})

test('a photo for a folder returns to it, although the phone has ended the app meanwhile', async () => {
  const phone = new Phone(inject('url'))
  const page = await logInAndOpen('影像资料', 'site', undefined, phone)
  await page.getByText('隐蔽工程').tap()
  await visibleElement(page, '.doc:has-text("隐蔽验收影像")').waitFor()
  phone.isShortOfMemory = true
  await tapButton(page, '添加')
  await tapButton(page, '上传文件')
  const chosen = page.waitForEvent('filechooser')
  await tapButton(page, '拍照')
  await (await chosen).setFiles([{ name: '1.jpg', mimeType: 'image/jpeg', buffer: picture }])
  await waitForToast(page, '上传成功')
  await visibleElement(page, '.path:has-text("隐蔽工程")').waitFor()
})

test('a model that ends the app only opens again if the user wants it', async () => {
  const phone = new Phone(inject('url'))
  const first = await logInAndOpen('模型目录', 'site', undefined, phone)
  await first.getByText('门卫房模型').tap()
  await first.frameLocator('iframe').locator('nav.tools').waitFor()
  const crash = first.waitForEvent('crash')
  const session = await first.context().newCDPSession(first)
  void session.send('Page.crash').catch(() => undefined)
  await crash

  const page = await newPhonePage(undefined, phone)
  await openProjectMenu(page)
  await openMenuEntry(page, '模型目录')
  await page.getByText('门卫房模型').tap()
  await page.getByText('内存不足').waitFor()
  await tapButton(page, '仍然打开')
  await page.frameLocator('iframe').locator('nav.tools').waitFor()
})

test.each([packDraco, packMeshopt])(
  'compressed models open, although their server is another one than that of the decoders: %o',
  async pack => {
    const page = await logInAndOpen('模型目录')
    await page.context().route(
      ({ href }) => href.includes('ExporterTools'),
      route => {
        const [, path = '', stem = ''] = /output\/((\w+)\/.*)/.exec(decodeURIComponent(route.request().url())) ?? []
        return route.fulfill({ body: Buffer.from(pack(stem)[path] ?? []) })
      }
    )
    await page.getByText('门卫房模型').tap()
    await page.frameLocator('iframe').locator('nav.tools').waitFor()
  }
)
