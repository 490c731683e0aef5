/*
 * Opens models in the viewer, which runs in a frame inside the phone page, and checks it by its
 * texts and by pictures of its canvas. Controls are reached through the frame, but taps on the
 * model use coordinates of the page. Most tests get both from openModels or waitForViewer. Network
 * failures are simulated by routes on the page: a route with `times` ends by itself, and others
 * last until they are removed or the page closes. Pictures are compared only after renderedPicture
 * has seen the drawing stand still.
 */
import type { Frame, Page } from 'playwright-core'
import { expect, inject, test } from 'vitest'
import { agree, appUrl, logIn } from './login'
import { findOverlay, logInAndOpen, logInElsewhere, loseResponse, projectOf, tapButton, tokenOf, waitForToast } from './records'

const url = inject('url')

/** Returns the frame of the viewer after its models have been loaded. */
async function waitForViewer(page: Page): Promise<Frame> {
  // contentFrame() returns null for an element that isn't a frame, hence the check below.
  const frame = await (await page.waitForSelector('iframe')).contentFrame()
  if (!frame) throw new Error('The page has no frame')
  // Either match is enough: the tools or, on the page with the schedule, the buttons of its days.
  await frame.waitForSelector('nav.tools, .track button')
  return frame
}

/** Opens the project's models whose names contain these words, side by side. Requests for the `lost` files fail. */
async function openModels(words: string[], page = 'TKBIMModel', lost?: string): Promise<[Page, Frame]> {
  // The first page is only needed for its session and project. The route for lost files is set
  // before the viewer opens, so that their first request fails too.
  const phone = await logInAndOpen('模型目录')
  if (lost) await phone.route(lost, route => route.abort())
  const project = await projectOf(phone)
  const headers = { Authorization: `Bearer ${await tokenOf(phone)}` }
  const answer = await phone.request.get(`${url}/api/Pro/${project}/ProjectModel`, { headers })
  const models: { ID: string; Name: string }[] = await answer.json()
  // The IDs keep the order of the words and are joined by commas. A word that matches no model
  // leaves an empty entry instead of stopping the test here.
  const ids = words.map(word => models.find(({ Name }) => Name.includes(word))?.ID).join()
  const Url = `/hybrid/html/DrawingModel/${page}.html`
  const query = new URLSearchParams({ title: '模型管理', Url, projectID: project, ids })
  await phone.goto(`${appUrl}/#/pages/Webview/TKBIMModel?${query}`)
  // Changing only the part of an address after “#” doesn't load the document again. The reload
  // makes the app start from the new address.
  await phone.reload()
  return [phone, await waitForViewer(phone)]
}

/** Lets the server reject requests to an endpoint until the viewer uses another session. */
async function endSession(page: Page, endpoint: string): Promise<void> {
  // The token is read once, now. Requests that still carry it get status 401, and those with a
  // newer token pass on to other routes or the server, so this route can stay in place after the
  // login.
  const ended = `Bearer ${await tokenOf(page)}`
  await page.route(endpoint, async route => {
    if ((await route.request().headerValue('Authorization')) !== ended) return route.fallback()
    return route.fulfill({ status: 401, json: { Message: '登录已过期' } })
  })
}
/** Logs in again above the viewer. */
async function logInAbove(page: Page): Promise<void> {
  // logIn only navigates from a blank page. Here it fills in the login page that is already shown,
  // so the viewer below keeps its state.
  await page.getByText('登录已过期').waitFor()
  await agree(page)
  await logIn(page, 'site')
}

/**
 * hasText also matches parts of a text, so several buttons can match. last() takes the last one in
 * the document, where a tap on several matches would fail.
 */
const openTab = (frame: Frame, name: string) => frame.locator('nav.tools button', { hasText: name }).last().tap()
const heading = (frame: Frame) => frame.locator('.panel h2').innerText()
/** Returns the rendered picture when two frames in a row are the same. */
async function renderedPicture(frame: Frame): Promise<string> {
  // The string has two characters, so the loop waits for two animation frames. The picture is read
  // within the second one, because a WebGL canvas can be empty once the browser has presented it.
  const now = () =>
    frame.evaluate(async () => {
      for (const _ of '12') await new Promise(requestAnimationFrame)
      return (document.getElementById('engineId') as HTMLCanvasElement).toDataURL()
    })
  // For the pictures A, B, B the loop stores A, then B, and returns B at the third reading. The
  // empty start value equals no picture, so at least two readings are made. A drawing that never
  // rests ends only with the timeout of the test.
  let last = ''
  for (let shown = await now(); shown !== last; shown = await now()) {
    last = shown
    await frame.waitForTimeout(200)
  }
  return last
}

/**
 * Points on the page, in pixels. In the view with which 综合楼 opens, the first one hits an element
 * whose heading starts with 屋面板. They are only valid until the view or the layout changes.
 */
const roof = [200, 200] as const
const front = [250, 330] as const

test('an element opens from the list of models, with its properties and those that users add', async () => {
  const page = await logInAndOpen('模型目录')
  await page.getByText('综合楼全专业模型').tap()
  const frame = await waitForViewer(page)
  expect(frame.url()).not.toContain('token')

  await openTab(frame, '构件属性')
  await page.touchscreen.tap(...roof)
  await expect.poll(() => heading(frame)).toMatch(/^屋面板 300mm \d+$/)
  await frame.getByText('42.6', { exact: false }).first().waitFor()

  // The tab is opened with Enter instead of a tap, so it has to work with a keyboard as well.
  await frame.getByRole('tab', { name: '扩展属性' }).press('Enter')
  await frame.getByLabel('添加').tap()
  await frame.getByRole('button', { name: '确认' }).tap()
  await waitForToast(frame, '请输入相关信息')
  await frame.locator('.van-field', { hasText: '属性' }).locator('textarea').fill('防水等级')
  // Going back from a form with input asks first. Only the other field is filled in afterwards, so
  // the text of the first one has to survive the question.
  await page.goBack()
  await frame.getByRole('button', { name: '继续填写' }).tap()
  await frame.locator('.van-field', { hasText: '名称' }).locator('textarea').fill('一级')
  const address = '**/ProjectModelExtendProperty'
  // The session ends only after the form has been filled in. The property saved below must contain
  // both texts, so the input has to outlast the login.
  await endSession(page, address)
  await frame.getByRole('button', { name: '确认' }).tap()
  await logInAbove(page)
  const saveInVain = async () => {
    // The newest matching route runs first, so this one takes a single request before the route of
    // endSession sees it.
    await page.route(address, loseResponse, { times: 1 })
    await frame.getByRole('button', { name: '确认' }).tap()
    await waitForToast(frame, '请检查网络设置!')
  }
  await saveInVain()
  await frame.getByRole('button', { name: '确认' }).tap()
  await waitForToast(frame, '添加成功！')
  await frame.locator('.property', { hasText: '防水等级' }).getByText('一级').waitFor()
  // The property was sent again after its response had been lost. It must still be listed once.
  expect(await frame.locator('.property', { hasText: '防水等级' }).count()).toBe(1)

  // A user who gives up after a lost response sees that the property was saved.
  await frame.getByLabel('添加').tap()
  await frame.locator('.van-field', { hasText: '属性' }).locator('textarea').fill('颜色')
  await saveInVain()
  await page.goBack()
  await frame.getByRole('button', { name: '退出' }).tap()
  await frame.locator('.property', { hasText: '颜色' }).waitFor()

  // The back key closes the panel, and then the viewer.
  await page.goBack()
  await frame.locator('.panel').waitFor({ state: 'detached' })
  await page.goBack()
  await page.getByText('综合楼全专业模型').waitFor()
})

test('a form shows its linked element, and a phone without WebGL, or that takes it away, shows a message', async () => {
  const page = await logInAndOpen('项目表单')
  const open = async () => {
    await tapButton(page, '查看模型')
    await tapButton(page, '打开模型')
  }
  await open()
  const frame = await waitForViewer(page)
  // Takes the digits after the last underscore: an address that ends in “elements=7_4021” gives
  // “4021”. The fallback is a word because an empty string is contained in every heading, and the
  // checks below would then pass without an element.
  const element = /elements=[^&]+_(\d+)$/.exec(page.url())?.[1] ?? 'none'
  await openTab(frame, '构件属性')
  await expect.poll(() => heading(frame)).toContain(element)
  // Asking again for the same type of context returns the one that the viewer draws with, and the
  // extension takes it away as a phone short of memory might do.
  await frame.evaluate(() => {
    const canvas = document.getElementById('engineId') as HTMLCanvasElement
    canvas.getContext('webgl2')?.getExtension('WEBGL_lose_context')?.loseContext()
  })
  await frame.getByText('模型显示中断').waitFor()
  await frame.getByRole('button', { name: '重新加载' }).tap()
  await frame.getByText('模型显示中断').waitFor({ state: 'detached' })
  await openTab(frame, '构件属性')
  await expect.poll(() => heading(frame)).toContain(element)

  await page.goBack()
  await frame.locator('.panel').waitFor({ state: 'detached' })
  await page.goBack()
  // The script runs only in documents that load later, including those in frames. The viewer is
  // therefore closed first, by going back twice, and opened again.
  await page.addInitScript(() => {
    HTMLCanvasElement.prototype.getContext = () => null
  })
  await open()
  await page.frameLocator('iframe').getByText('此设备无法显示三维模型').waitFor()
})

test('an element that a record names but the model no longer has is reported', async () => {
  const [page] = await openModels(['门卫'])
  // Only one model is open, so `ids` is a single ID. Together with an underscore and a number it
  // names an element, in the form that the address of a linked element uses.
  const model = new URLSearchParams(page.url().split('?')[1]).get('ids')
  await page.goto(`${page.url()}&elements=${model}_99999999`)
  await page.reload()
  await page.frameLocator('iframe').getByText('构件不存在或已被删除').waitFor()
})

test("elements that are hidden in the tree can't be tapped until they are shown again", async () => {
  const [page, frame] = await openModels(['综合楼', '门卫'])
  await openTab(frame, '目录树')
  const node = (name: string) => frame.locator('.virtual .row', { hasText: name })
  // A tap toggles the box, so the same call first hides the model and later shows it again.
  const tick = (name: string) => node(name).locator('.van-checkbox').tap()
  await tick('综合楼')
  await openTab(frame, '构件属性')
  // Both points lie on 综合楼, and the panel for properties is already open. If either tap still
  // selected an element, its heading would replace the hint.
  await page.touchscreen.tap(...roof)
  await page.touchscreen.tap(...front)
  expect(await frame.locator('.panel').innerText()).toContain('请点击模型选择构件')

  await openTab(frame, '目录树')
  await tick('综合楼')
  await openTab(frame, '构件属性')
  await page.touchscreen.tap(...roof)
  await expect.poll(() => heading(frame)).toContain('屋面板')
})

test('the first tap on a button works, although the keys for numbers close and the page moves', async () => {
  const [page, frame] = await openModels(['综合楼'])
  await openTab(frame, '更多功能')
  await openTab(frame, '平移')
  await page.touchscreen.tap(...roof)
  // Waits until the effects of the tap have been drawn. Otherwise a late change of the picture
  // could pass for the movement.
  const before = await renderedPicture(frame)
  await frame.locator('.axes input').first().tap()
  await page.keyboard.type('-20000')
  // One tap has to do both: close the keys, and move the element by the number just typed.
  await frame.locator('.panel').getByRole('button', { name: '平移' }).tap()
  await frame.locator('.van-number-keyboard').waitFor({ state: 'detached' })
  expect(await renderedPicture(frame)).not.toBe(before)
})

test('a saved view is restored exactly, also one that was saved after zooming', async () => {
  const [page, frame] = await openModels(['综合楼'])
  await openTab(frame, '更多功能')
  await openTab(frame, '视角列表')
  const newest = frame.locator('.panel figure h3').first()
  // Reading the text waits for an element, so the project needs at least one saved view
  // beforehand. The newest is listed first, and a changed first heading therefore means that the
  // new view has arrived.
  const earlier = await newest.textContent()
  await page.mouse.move(195, 150)
  await page.mouse.wheel(0, -600)
  // The zoom has to come to rest before the view is saved, or the picture taken later would show
  // another view than the saved one.
  await renderedPicture(frame)
  // The list shows by itself that the view was saved although the response was lost.
  await page.route('**/ProjectModelView?*', loseResponse, { times: 1 })
  await frame.getByLabel('添加').tap()
  await waitForToast(frame, '请检查网络设置!')
  await expect.poll(() => newest.textContent()).not.toBe(earlier)
  const saved = await renderedPicture(frame)
  // Refreshing leaves the saved view. Without this step, the comparison below would hold even if
  // opening the view did nothing.
  await frame.getByLabel('刷新').tap()
  await expect.poll(() => renderedPicture(frame)).not.toBe(saved)
  await openTab(frame, '视角列表')
  await frame.locator('.panel figure .picture').first().tap()
  await expect.poll(() => renderedPicture(frame)).toBe(saved)

  // Another user has opened another model. The saved view offers to open the missing one.
  const [colleague, other] = await openModels(['门卫'])
  await openTab(other, '更多功能')
  await openTab(other, '视角列表')
  const openMissing = async () => {
    await other.locator('.panel figure .picture').first().tap()
    await other.locator('.van-dialog').getByText('综合楼全专业模型').waitFor()
    await other.getByRole('button', { name: '打开', exact: true }).tap()
  }
  // Only the first request fails. The view must offer the missing model again afterwards, and the
  // second attempt adds it to the tree.
  await colleague.route('**/ProjectModel/List*', route => route.abort(), { times: 1 })
  await openMissing()
  await waitForToast(other, '请检查网络设置!')
  await openMissing()
  await openTab(other, '目录树')
  await other.locator('.virtual .row', { hasText: '综合楼' }).waitFor()
})

test('a note that a colleague has answered is only deleted once the user has seen the answer', async () => {
  const [page, frame] = await openModels(['综合楼'])
  const boss = await logInElsewhere('boss')
  const project = `/api/Pro/${await projectOf(page)}`
  // The note exists before the panel loads its list, and the answer is sent only after the note is
  // shown. The user's list is then older than the data on the server, which is what the first
  // deletion has to detect.
  const { ID } = await boss.call(`${project}/ProjectModelViewport`, { Name: '风管标高', RelationComponent: '[]' })
  await openTab(frame, '图钉')
  await openTab(frame, '批注')
  const note = frame.locator('.panel li', { hasText: '风管标高' })
  const remove = async () => {
    // The button can be hidden, and a tap would wait for it to become visible. The event is sent
    // to it directly.
    await note.getByRole('button', { name: '删除', includeHidden: true }).dispatchEvent('click')
    await frame.locator('.van-dialog').getByRole('button', { name: '删除' }).tap()
  }
  await note.waitFor()
  await boss.call(`${project}/ProjectModelCommentReply`, { ProjectModelViewport_ID: ID, Content: '净高不足，勿删' })
  await remove()
  await waitForToast(frame, '该数据刚被他人修改，请核对后重试')
  // Opening the note shows the answer. From then on the user knows the current state, and the same
  // deletion succeeds.
  await note.locator('.line').tap()
  await note.getByText('回复（共1条）').waitFor()
  await remove()
  await note.waitFor({ state: 'detached' })
})

test('pins open their records, and clashes their details', async () => {
  const [page, frame] = await openModels(['综合楼'])
  // The user closes the panel before the response arrives. Taps still select all elements.
  const reports = /\/ProjectOptimizationproposal(\?|$)/
  // The request is held until another tab has been opened, so its response always arrives after
  // the panel has closed. The pattern accepts the endpoint with or without a query, but no longer
  // paths.
  await page.route(reports, route => openTab(frame, '构件属性').then(() => route.continue()), { times: 1 })
  await openTab(frame, '图钉')
  const response = page.waitForResponse(reports)
  await openTab(frame, '碰撞检测')
  await response
  await renderedPicture(frame)
  await page.touchscreen.tap(...roof)
  await expect.poll(() => heading(frame)).toContain('屋面板')

  await openTab(frame, '图钉')
  await openTab(frame, '质量安全问题')
  const pin = frame.locator('.scene-pin').first()
  const caption = await pin.innerText()
  // The event goes straight to the pin, without the checks of a tap, such as whether something
  // else covers it. The row marked in the panel must then have the same caption.
  await pin.dispatchEvent('click')
  await expect.poll(() => frame.locator('.panel .on b').innerText()).toBe(caption)
  const near = await renderedPicture(frame)
  await frame.locator('.panel li:not(.on) .line').first().tap()
  await expect.poll(() => renderedPicture(frame)).not.toBe(near)

  // The list of the previous filter disappears, even if the request fails.
  await frame.getByLabel('展开').tap()
  await page.route('**/ProjectQS?*', route => route.abort(), { times: 1 })
  await frame.getByRole('button', { name: '质量', exact: true }).tap()
  await frame.getByRole('button', { name: '重新加载' }).tap()
  // Waits for the new list, because the count of 0 below would also hold for an empty one.
  await frame.locator('.panel li').first().waitFor()
  expect(await frame.locator('.panel li', { hasText: '安全' }).count()).toBe(0)

  await openTab(frame, '图钉')
  await openTab(frame, '碰撞检测')
  await frame.getByText('优化建议').waitFor()
  await openTab(frame, '图钉')
  // The pins of the issues shown earlier must be gone once the user has moved on to the clashes
  // and back to this menu.
  expect(await frame.locator('.scene-pin').count()).toBe(0)
  await openTab(frame, '构件属性')
  await page.touchscreen.tap(...front)
  await expect.poll(() => heading(frame)).not.toContain('请点击')
})

test('a filter by class includes the classes below it, and is still selected after a model was opened', async () => {
  const page = await logInAndOpen('模型目录')
  // Locators search again at each use, so this one and `classes` still work after the viewer has
  // been opened and closed.
  const model = page.locator('.card', { hasText: '门卫房模型' })
  await tapButton(page, '筛选')
  const classes = findOverlay(page)
  await classes.getByText('施工图', { exact: true }).tap()
  await tapButton(page, '确定')
  await page.getByText('专业：施工图').waitFor()
  await model.tap()
  await waitForViewer(page)
  await page.goBack()
  await model.waitFor()
  await tapButton(page, '筛选')
  await classes.getByRole('radio', { name: '施工图', checked: true }).waitFor()
})

test('broken, forbidden and unconverted models are reported, and the others open', async () => {
  // The second model is the only one that opens. The two that fail share one message, in the order
  // in which they were requested, and the tap below finds the same roof as when the model is
  // opened alone.
  const [page, frame] = await openModels(['地下室', '综合楼', '幕墙', '人防'])
  await frame.getByText('“幕墙深化模型”尚未完成轻量化转换').waitFor()
  await frame.getByText('“地下室结构模型”“人防专业模型”加载失败').waitFor()
  await openTab(frame, '构件属性')
  await page.touchscreen.tap(...roof)
  await expect.poll(() => heading(frame)).toContain('屋面板')
})

test('on a bad connection, a short loss is made up for, and a longer one is reported with a button that tries again', async () => {
  const page = await logInAndOpen('模型目录')
  const inner = page.frameLocator('iframe')
  // Each entry blocks one stage of opening a model: the document of the frame, a script of the
  // viewer, and the files of the model. Their order matches that of `problems`, so each round
  // repairs the stage whose message has just appeared and then meets the next one.
  const lost = ['**/hybrid/model.html?*', '**/assets/Tools-*.js', '**/ExporterTools/output/**']
  for (const files of lost) await page.route(files, route => route.abort())
  await page.getByText('门卫房模型').tap()
  const problems = [page.getByText('页面加载失败'), inner.getByText('页面加载失败'), inner.getByText('模型加载失败')]
  for (const [n, problem] of problems.entries()) {
    await problem.waitFor()
    await page.unroute(lost[n] as string)
    // This is the short loss: one file fails once more after the repair. The viewer has to fetch
    // it again by itself, since no failure may be shown at the end.
    if (n === 2) await page.route('**/output/**/*.zb', route => route.abort(), { times: 1 })
    // The first message belongs to the page around the frame, the other two to the frame.
    await (n ? inner : page).getByRole('button', { name: '重新加载' }).tap()
  }
  const frame = await waitForViewer(page)
  expect(await inner.getByText('加载失败').count()).toBe(0)

  // Panels load their data as soon as the phone is online again.
  await page.context().setOffline(true)
  await openTab(frame, '目录树')
  await inner.getByText('加载失败').waitFor()
  await page.context().setOffline(false)
  await inner.getByText('场景').waitFor()
})

test('the schedule shows the elements that are finished by the end of the selected day', async () => {
  const [page, frame] = await openModels(['综合楼'], 'ConfigCenterModel')
  const days = frame.locator('.track button')
  const whole = await renderedPicture(frame)
  const answers = '**/ProjectProcessPlan/Component?*'
  await page.route(answers, route => route.abort())
  await days.first().tap()
  await waitForToast(frame)
  await frame.getByText('全部构件').waitFor()
  // Has to come before endSession, which sets a route with the same pattern: removing routes by
  // pattern afterwards would remove that one too.
  await page.unroute(answers)
  await endSession(page, answers)
  await days.first().tap()
  await logInAbove(page)

  await days.last().tap()
  // The number must not start with 0: “已完成 12 个构件” matches, “已完成 0 个构件” doesn't.
  await frame.getByText(/已完成 [1-9]\d* 个构件/).waitFor()
  const late = await renderedPicture(frame)
  await days.first().tap()
  await frame.getByText('已完成 0 个构件').waitFor()
  // A set drops equal pictures, so a size of 3 means that the whole model, the last day and the
  // first day all look different.
  expect(new Set([whole, late, await renderedPicture(frame)]).size).toBe(3)
  await frame.getByLabel('刷新').tap()
  await expect.poll(() => renderedPicture(frame)).toBe(whole)
})

test('a model that the schedule loads later is shown as of the selected day', async () => {
  const gatehouse = '**/output/DemoGatehouse001/**'
  const [page, frame] = await openModels(['综合楼', '门卫'], 'ConfigCenterModel', gatehouse)
  const pickFirst = async () => {
    await frame.locator('.track button').first().tap()
    await frame.getByText('已完成 0 个构件').waitFor()
  }
  await pickFirst()
  await page.unroute(gatehouse)
  await frame.getByRole('button', { name: '重新加载' }).tap()
  // The picture can already stand still while the model is loading, so the end of the loading is
  // awaited separately.
  await frame.getByText('拼命加载中').waitFor({ state: 'detached' })
  const reloaded = await renderedPicture(frame)
  // Now both models are present before the day is selected. The same picture as before shows that
  // the order of loading and selecting makes no difference.
  await frame.getByLabel('刷新').tap()
  await pickFirst()
  expect(await renderedPicture(frame)).toBe(reloaded)
})
