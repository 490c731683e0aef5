import { createServer, type IncomingMessage, type Server } from 'node:http'
import type { AddressInfo } from 'node:net'
import type { Locator, Page } from 'playwright-core'
import { afterAll, beforeAll, expect, inject, test } from 'vitest'
import { waitForToast } from './browser'
import { agree, appUrl, logIn, newPhonePage, tap, visibleElement } from './login'
import { addRecord, projectOf, tokenOf } from './records'

const url = inject('url')
/** The requests that another website has received from the app. None may contain the user's session. */
const asked: IncomingMessage[] = []
let stranger: Server
let strangerUrl: string

beforeAll(async () => {
  const page = `<h1>外站</h1><script>
    onmessage = ({ data }) => fetch('/told?' + JSON.stringify(data))
    for (const question of ['session', 'back']) parent.postMessage(question, '*')
    try { top.location = '/taken' } catch {}
  </script>`
  stranger = createServer((request, response) => {
    asked.push(request)
    response.setHeader('Content-Type', 'text/html; charset=utf-8').end(page)
  })
  await new Promise<void>(done => stranger.listen(0, '127.0.0.1', done))
  strangerUrl = `http://localhost:${(stranger.address() as AddressInfo).port}`
})
afterAll(() => stranger?.close())

async function openProject(page: Page): Promise<void> {
  await logIn(page, 'site')
  await tap(page, 'main .card')
  await visibleElement(page, '.menu button:has-text("旁站")').waitFor()
}
async function reopenProject(page: Page): Promise<void> {
  await page.goBack()
  await tap(page, 'main .card')
}
const card = (page: Page, title: string): Locator => visibleElement(page, `main .card:has(h2:text-is("${title}"))`)
/** Scrolls to a chart, which is rendered only when it is visible. */
async function scrollToChart(page: Page, title: string): Promise<Locator> {
  await card(page, title).locator('svg, [style*=height]').last().scrollIntoViewIfNeeded()
  return card(page, title)
}

test("the home page shows charts of the records, and a card that can't be loaded has a retry button", async () => {
  const page = await newPhonePage()
  await page.route('**/GetMilestone', route => route.fulfill({ status: 500, json: {} }))
  // Some servers return this for a home menu that was never saved.
  await page.route('**/RedisManage/GetValue*', route => route.fulfill({ status: 404, json: {} }))
  await openProject(page)
  await visibleElement(page, '.menu button:has-text("编辑菜单")').waitFor()
  const titles = await visibleElement(page, '.pane').locator('main .card h2').allTextContents()
  expect(titles).toEqual(['合同支付', '里程碑', '安全质量问题', '现场动态'])
  await page.unroute('**/GetMilestone')
  await card(page, '里程碑').getByText('重新加载').tap()
  await card(page, '里程碑').getByText('超期').first().waitFor()

  await (await scrollToChart(page, '安全质量问题')).getByText('总和').waitFor()
  expect(await card(page, '安全质量问题').textContent()).not.toContain('声学装饰')
  await addRecord(page, 'ProjectQS/CreateQSProblem', { Title: '吸声板翘曲', QSType: '质量', SubProject: '声学装饰' })
  await reopenProject(page)
  await (await scrollToChart(page, '安全质量问题')).getByText('声学装饰').waitFor()
})

test('markup in records is shown as it was typed, in the feed and in charts', async () => {
  const page = await newPhonePage()
  await openProject(page)
  const attack = '<img src=x onerror="ran=1">'
  await addRecord(page, 'ProjectDynamic', { DynamicCategory: '现场动态', Content: attack, Tag: attack })
  await addRecord(page, 'ProjectContract', { Name: attack, ContractSignedMoney: 9e9, DataType: 0 })
  await reopenProject(page)
  await card(page, '现场动态').getByText(attack).first().waitFor()
  // The largest contract comes first. A tap shows its full name.
  const chart = card(page, '合同支付').locator('svg').first()
  await chart.scrollIntoViewIfNeeded()
  await chart.tap({ position: { x: 80, y: 150 } })
  await card(page, '合同支付').getByText(attack).waitFor()
  expect(await page.evaluate('typeof ran')).toBe('undefined')
})

test('contacts are grouped by the first letter of their names and can be searched, and those without a number show a message', async () => {
  const page = await newPhonePage()
  const names = ['章四', '3号岗', '张三', '单雄', '李四', '曾国', '', 'Tom']
  const members = names.map((UserName, i) => ({ ID: `${i}`, UserID: `${i}`, UserName, Phone: '无' }))
  // In two departments
  members.push({ ID: '9', UserID: '2', UserName: '张三', Phone: '无' })
  await page.route('**/api/Orz/Gobal/*/Member*', route => route.fulfill({ json: members }))
  await logIn(page, 'site')
  await tap(page, '.van-tabbar-item:has-text("通讯录")')
  const rows = visibleElement(page, '.contacts').locator('.virtual .row')
  // These characters have another reading in family names: 单 is Shan, 曾 is Zeng.
  const all = ['L', '李四', 'S', '单雄', 'T', 'Tom', 'Z', '曾国', '张三', '张三', '章四', '#', '--', '3号岗']
  const shown = () => rows.locator('.letter:not(:empty), b').allTextContents()
  await expect.poll(shown).toEqual(all)

  await page.fill('.contacts input', '三')
  await expect.poll(shown).toEqual(['Z', '张三', '张三'])
  await page.fill('.contacts input', '四')
  await expect.poll(shown).toEqual(['L', '李四', 'Z', '章四'])
  // Phones begin an input with a capital letter.
  await page.fill('.contacts input', 'TOm')
  await expect.poll(shown).toEqual(['T', 'Tom'])
  await page.fill('.contacts input', '')
  await expect.poll(shown).toEqual(all)
  await rows.getByText('张三').first().tap()
  await waitForToast(page, '手机号获取失败！')
})

test('the menu search finds entries while the user types, and lists recently opened ones', async () => {
  const page = await newPhonePage()
  await openProject(page)
  await tap(page, '.van-tabbar-item:has-text("工作菜单")')
  await tap(page, '.van-search')
  const found = () => visibleElement(page, '.menu').locator('button').allTextContents()
  const search = visibleElement(page, '.bar input')
  await search.fill('旁')
  await expect.poll(found).toEqual(['旁站'])
  await search.fill('bim ')
  await expect.poll(found).toEqual(['BIM看板'])
  await search.fill('整改通知')
  await expect.poll(found).toEqual(['安全整改通知单', '质量整改通知单'])
  await tap(page, '.menu button:has-text("质量整改")')
  await page.goBack()
  await visibleElement(page, '.bar input').fill('')
  expect(await visibleElement(page, '.picks').textContent()).toContain('质量整改通知单')
  await page.getByLabel('清除历史搜索').tap()
  await agree(page)
  await expect.poll(() => page.locator('.picks').filter({ visible: true }).count()).toBe(0)
})

/** Opens the scanner, and enters the text of a code. Without a camera, the browser asks for it. */
async function scan(page: Page, text: string): Promise<void> {
  await Promise.all([page.waitForEvent('dialog').then(dialog => dialog.accept(text)), page.getByLabel('扫一扫').tap()])
}
const readUrl = (page: Page) => page.evaluate(() => decodeURIComponent(location.hash))

test('QR codes open their records; invalid URLs are ignored', async () => {
  const page = await newPhonePage()
  await openProject(page)
  const project = await projectOf(page)
  for (const [code, path] of [
    ['100001', `/OnlineMeeting/Detail?ProjectID=${project}&ID=`],
    ['https://any.test/?c=100002', `/Clarificaiton/Detail?ProjectID=${project}&ID=`],
    ['100003', `/SafetyResponsibilityCheck/SafetyResponsibilityCheck?ID=${project}&AssessType=0`],
    ['100004', `/ProjectWorker/ProjectWorker?ID=${project}`]
  ] as const) {
    await scan(page, code)
    await expect.poll(() => readUrl(page)).toContain(`/pages/WorkSpace${path}`)
    await page.goBack()
    await visibleElement(page, '[aria-label="扫一扫"]').waitFor()
  }
  for (const [code, text] of [
    ['404', '二维码无效'],
    ['javascript:ran++', '无法识别的二维码'],
    ['javascript:ran=1//ComponentID', '无法识别的二维码']
  ] as const) {
    await scan(page, code)
    await page.getByText(text).waitFor()
  }
  expect(await page.evaluate('typeof ran')).toBe('undefined')

  await page.route('**/api/ShortUrl/*', route => route.fulfill({ json: {} }))
  await scan(page, '100005')
  await waitForToast(page, '二维码无效')
})

test('a browser that may not use the camera explains it', async () => {
  const page = await newPhonePage()
  await openProject(page)
  await page.evaluate(() => {
    navigator.mediaDevices.getUserMedia = () => Promise.reject(new DOMException('', 'NotAllowedError'))
  })
  await page.getByLabel('扫一扫').tap()
  await page.getByText('需要相机权限').waitFor()
})

test('the page of a building component opens in the app if it belongs to the server, and the back key goes back inside it first', async () => {
  const page = await newPhonePage()
  await page.route('**/track/*', route => route.fulfill({ contentType: 'text/html', body: '<a href="/track/2?x">further</a>' }))
  await openProject(page)
  await scan(page, `${url}/track/1?ComponentID=c1&ModelID=m1&more=1`)
  const inside = () => page.frames()[1]?.url()
  await expect.poll(inside).toBe(`${url}/track/1?ComponentID=c1&ModelID=m1`)
  // Until the page has loaded, browsers replace its history entry instead of adding one.
  await page.locator('.web .van-loading').waitFor({ state: 'detached' })
  await page.frames()[1]?.click('a')
  await expect.poll(inside).toContain('/track/2')
  await tap(page, '[aria-label="返回"]')
  await expect.poll(inside).toContain('/track/1')
  // Two taps within a short time would close the page at once.
  await page.waitForTimeout(600)
  await tap(page, '[aria-label="返回"]')
  await expect.poll(inside).toBeUndefined()
  await visibleElement(page, '[aria-label="扫一扫"]').waitFor()

  const outside = page.waitForEvent('popup')
  await scan(page, `${strangerUrl}/?ComponentID=c1`)
  await outside
  expect(inside()).toBeUndefined()
  // This also closes the other window. On a busy machine, closing it alone can hang while it opens.
  await page.context().close()
})

/** Opens a page by a URL, as from a link that another person has sent. */
async function openAt(page: Page, path: string, query: Record<string, string>): Promise<void> {
  await page.evaluate(
    to => {
      location.hash = to
    },
    `${path}?${new URLSearchParams(query)}`
  )
}

test('only pages of the app and its server receive the token, even if names or URLs of others look similar', async () => {
  const page = await newPhonePage()
  // The app's own page requests the session by a message. The server's page gets it in its URL.
  const own = `<script>onmessage = ({ data }) => document.title = JSON.stringify(data.session)
    parent.postMessage('session', location.origin)</script>`
  await page.route(/hybrid|DOZuziz/, route => route.fulfill({ contentType: 'text/html', body: own }))
  await openProject(page)
  const secret = await tokenOf(page)
  const inside = () => page.frames()[1]?.url()
  const trick = `梁&BaseUrl=${strangerUrl}&token=1`

  const model = { title: '模型管理', Name: trick, Url: '/hybrid/html/DrawingModel/TKBIMModel.html', projectID: 'p', ids: 'a,b' }
  await openAt(page, '/pages/Webview/TKBIMModel', { ...model, BaseUrl: strangerUrl })
  await expect.poll(inside).toContain('/hybrid/model.html')
  expect(Object.fromEntries(new URL(inside() ?? '').searchParams)).toEqual({ projectID: 'p', BaseUrl: url, ids: 'a,b', from: 'pc' })
  await expect.poll(() => page.frames()[1]?.title()).toBe(JSON.stringify({ BaseUrl: url, token: secret, theme: '' }))

  const drawing = { title: '图纸管理', Name: trick, CadName: trick, CadFileName: 'f', Url: '/DOZuziz/view/DrawingModel/CadRead.html' }
  await openAt(page, '/pages/Webview/CustomKanBan', drawing)
  await expect.poll(inside).toContain('CadRead.html')
  expect(inside()).toContain(`&token%20=%20${secret}`)
  expect(new URL(inside() ?? '').searchParams.get('CadName')).toBe(trick)
  expect(await readUrl(page)).not.toContain(secret)

  asked.length = 0
  await openAt(page, '/pages/Webview/CustomKanBan', { Name: '自定义二维码', Url: strangerUrl })
  await page.getByText('无法打开该网页').waitFor()
  expect(asked).toEqual([])
  // Live pictures come from the camera cloud, which needs the camera's token.
  await openAt(page, '/pages/Webview/CustomKanBan', { Name: '视频播放', Url: `${strangerUrl}/live?autoplay=1`, accessToken: 'camera' })
  await page.frameLocator('iframe').getByText('外站').waitFor()
  await page.waitForTimeout(300)
  expect(asked.map(request => request.url)).toEqual(['/live?autoplay=1&accessToken=camera'])
  expect(JSON.stringify(asked.map(({ headers }) => headers))).not.toContain(secret)
  expect(page.url()).toContain(appUrl)
})
