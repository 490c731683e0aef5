/*
 * Runs the built desktop library in a browser, inside small client pages that the tests make up.
 * The setup launches the browser and gets the build at the same time, then logs in over HTTP for a
 * token and a project ID, which the tests write into their pages. Playwright's routes serve these
 * pages and the library under the server's own address, so that imports from `/desktop/` and calls
 * of the API share one origin. Console messages of the pages go to one shared list, in which some
 * tests look for an expected warning.
 */
import { readFileSync, rmSync } from 'node:fs'
import { join } from 'node:path'
import type { Browser, Page } from 'playwright-core'
import { afterAll, beforeAll, expect, inject, test } from 'vitest'
import { launchBrowser } from './browser'
import { getDelivered } from './delivered'

const url = inject('url')
let browser: Browser
let library: string
let login: { Token: string; OrzID: string }
let project: string

beforeAll(async () => {
  ;[browser, library] = await Promise.all([launchBrowser(), getDelivered('desktop')])
  login = await (await fetch(`${url}/api/Home/Login?name=site&password=demo123`, { method: 'POST' })).json()
  const headers = { Authorization: `Bearer ${login.Token}` }
  const projects = await (await fetch(`${url}/api/Orz/${login.OrzID}/ProjectInfo/GetQZProjectByUser`, { headers })).json()
  project = projects.List.find(({ Name }: { Name: string }) => Name.includes('临溪新城文化艺术中心')).ID
})
afterAll(async () => {
  await browser?.close()
  // The folder is the temporary copy made for this run, so deleting it leaves the project's own
  // build folder alone.
  rmSync(library, { recursive: true, force: true })
})

/** The console messages of the pages. */
const reported: string[] = []
/** Serves some pages beside the built library, and opens the first one. */
async function openClient(pages: Record<string, string>): Promise<Page> {
  const page = await browser.newPage({ viewport: { width: 1200, height: 800 }, locale: 'zh-CN' })
  // The listener comes before the first navigation, or messages from loading would be missed. The
  // list is never emptied, so it also holds those of earlier tests.
  page.on('console', message => reported.push(message.text()))
  // `/desktop/` has 9 characters, so `/desktop/library.js` becomes `library.js` in the folder.
  // Taking the pathname drops a query.
  await page.route(`${url}/desktop/**`, route => route.fulfill({ path: join(library, new URL(route.request().url()).pathname.slice(9)) }))
  for (const [name, body] of Object.entries(pages)) {
    await page.route(`${url}/${name}`, route => route.fulfill({ body, contentType: 'text/html; charset=utf-8' }))
  }
  await page.goto(`${url}/${Object.keys(pages)[0]}`)
  return page
}

/** The example page of the guide. */
const [, example = ''] = /```html\n(.*?)```/s.exec(readFileSync('docs/desktop.md', 'utf8')) ?? []
async function openExampleModel(page: Page): Promise<void> {
  // The page's script sets the handler some time after the button exists, and a click before that
  // would be lost. Only the type is returned, because a function can't leave the page.
  await expect.poll(() => page.evaluate(() => typeof document.getElementById('show')?.onclick)).toBe('function')
  await page.getByRole('button', { name: '显示构件' }).click()
  await page.getByRole('button', { name: '确定' }).click()
  await page.getByRole('button', { name: '打开模型' }).click()
}

test('the example page of the guide asks for confirmation, sends a request and highlights an element', async () => {
  const page = await openClient({ 'client.html': example.replace('TOKEN', login.Token).replaceAll('PROJECT', project) })
  await openExampleModel(page)

  // `frames()[0]` is the page itself, so index 1 is its first frame. Until that exists the result
  // is undefined, and the poll goes on.
  const red = () =>
    page.frames()[1]?.evaluate(() => {
      const { Model } = window as unknown as { Model?: object }
      const canvas = document.getElementById('engineId') as HTMLCanvasElement | null
      if (!Model || !canvas) return false
      // A canvas that already has another kind of context gives no 2D one, so the picture is
      // copied to a canvas that can be read.
      const copy = new OffscreenCanvas(canvas.width, canvas.height).getContext('2d') as OffscreenCanvasRenderingContext2D
      copy.drawImage(canvas, 0, 0)
      const { data } = copy.getImageData(0, 0, canvas.width, canvas.height)
      // There are four bytes per pixel, and `n % 4 === 0` picks the red one. 255, 0, 0 counts;
      // white doesn't, as its green is 255.
      return data.some((value, n) => n % 4 === 0 && value > 200 && (data[n + 1] ?? 255) < 60 && (data[n + 2] ?? 255) < 60)
    })
  await expect.poll(red).toBe(true)
})

test("a client's site without the viewer of its server reports that, instead of showing an empty frame", async () => {
  // The empty page comes first only to get a `Page`, so that the routes below are in place before
  // the client's page loads.
  const page = await openClient({ 'empty.html': '', 'client.html': example.replace('{ token', "{ server: 'http://elsewhere', token") })
  // The call goes to another origin with a token. The wildcard for origins isn't enough:
  // `Authorization` has to be named.
  const headers = { 'Access-Control-Allow-Origin': '*', 'Access-Control-Allow-Headers': 'Authorization' }
  await page.route('http://elsewhere/**', route => route.fulfill({ json: [{ ID: 'model' }], headers }))
  await page.route(`${url}/DOZuziz/**`, route => route.fulfill({ status: 404 }))
  await page.goto(`${url}/client.html`)
  await openExampleModel(page)
  await page.getByText('模型页面没有打开').waitFor()
  expect(reported.join()).toContain('TKBIMModel.html')
})

test("dialogs of a page in a frame cover the whole client, and their styles don't affect each other", async () => {
  const page = await openClient({
    'client.html':
      '<style>button { border: 7px solid red }</style><button>自己的</button><iframe src="inner.html" width="200" height="100">',
    'inner.html': `<script type="module">
      import * as library from '/desktop/library.js'
      library.M_right('太早')
      await library.start({ token: '${login.Token}' })
      Object.assign(window, { library })
    </script>`
  })
  const inner = page.frames()[1]
  // The script sets `window.library` only after `start` has finished, so from here on the library
  // can be used.
  await inner?.waitForFunction('window.library')
  expect(reported.join()).toContain('has not been started')
  // Not awaited yet, because the promise settles only when the dialog is answered below. The
  // dialog is then looked up in the outer page, not in the frame.
  const answered = inner?.evaluate(`library.Al.Model('新建', [library.Form.text('名称', 'Name')])`)
  await page.locator('.van-dialog input').fill('甲')
  const border = (name: string) => page.getByRole('button', { name }).evaluate(button => getComputedStyle(button).borderTopWidth)
  expect([await border('确定'), await border('自己的')]).toEqual(['0px', '7px'])
  await page.getByRole('button', { name: '确定' }).click()
  expect(await answered).toEqual({ Name: '甲' })

  // In a low window, a long message scrolls, and its button stays in view.
  await page.setViewportSize({ width: 900, height: 360 })
  const isRead = inner?.evaluate(`library.M_bt_tishi('${'模型中有构件没有编码。'.repeat(50)}')`)
  const close = page.getByRole('button', { name: '确定' })
  const { y = 0, height = 0 } = (await close.boundingBox()) ?? {}
  expect(y + height).toBeLessThan(360)
  await close.click()
  expect(await isRead).toBe(true)

  // Removing a frame closes the dialogs of its page.
  void inner?.evaluate(`void library.Al.btn250('提示', '提交？')`)
  // The dialog has to be visible before the frame is removed; otherwise the last wait could
  // succeed without any dialog having been closed.
  await page.getByText('提交？').waitFor()
  await page.evaluate(() => document.querySelector('iframe')?.remove())
  await page.getByText('提交？').waitFor({ state: 'detached' })
})

test('a page with models opens in a window, too, and its back button closes the window', async () => {
  const page = await openClient({
    'client.html': `<script type="module">
      import { Al, Alajax, start } from '/desktop/library.js'
      await start({ token: '${login.Token}' })
      const [{ ID }] = await Alajax.get('/api/Pro/${project}/ProjectModel')
      Al.HtmlIframe90('模型', '/DOZuziz/view/DrawingModel/TKBIMModel.html?projectID=${project}&ids=' + ID)
    </script>`
  })
  const inside = page.locator('.window iframe').contentFrame()
  await inside.getByText('目录树').waitFor()
  await inside.getByRole('button', { name: '返回' }).click()
  await page.locator('.window').waitFor({ state: 'detached' })
})

test("the page of the model opens it, and shares the controller's state with the client's own elements", async () => {
  // `view` and `menu` are the elements with these IDs, which browsers offer as globals.
  // `modelProblem` is read after `openModels` is called but before it is awaited, so it shows the
  // state during loading.
  const page = await openClient({
    'client.html': `<div id="view" style="height: 600px"></div><p id="menu"></p><script type="module">
      import { Alajax, start } from '/desktop/library.js'
      import { openModels, Vue } from '/desktop/controller.js'
      await start({ token: '${login.Token}', ProjectID: '${project}' })
      const [{ ID }] = await Alajax.get('/api/Pro/${project}/ProjectModel')
      const opened = openModels({ view, models: [ID] })
      Object.assign(window, { problemAtFirst: window.modelProblem })
      const { scene, controller } = await opened
      Vue.watchEffect(() => { menu.textContent = controller.setting.rightMenuShow ? '菜单打开' : '菜单关闭' })
      Object.assign(window, { scene, controller })
    </script>`
  })
  await page.getByText('菜单打开').waitFor()
  expect(await page.evaluate('scene.models.list.value.length')).toBe(1)
  // Other pages wait for the models as long as this is empty.
  expect(await page.evaluate('problemAtFirst')).toBe('')
  // The change comes from outside the client's script, so the text follows only if its
  // `watchEffect` tracks the very state that the controller uses.
  await page.evaluate('controller.setting.rightMenuShow = false')
  await page.getByText('菜单关闭').waitFor()
})
