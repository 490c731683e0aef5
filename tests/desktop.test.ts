/*
 * Operates the controller's page as a user does, through tabs, buttons and fields, and looks into
 * the page's globals where the screen doesn't tell enough. One browser and one server are shared,
 * while each test opens its own page with chosen models. Results are read from the scene, from the
 * text that the page shows, or from the pixels of a screenshot. Several tests lose the response to
 * a request once and then repeat the action, to see that nothing is stored twice and that the page
 * recovers. Since much happens after a delay, most checks poll or wait for a toast before the next
 * step.
 */
import type { Browser, Page, Route } from 'playwright-core'
import sharp from 'sharp'
import { afterAll, beforeAll, expect, inject, test } from 'vitest'
import type { Controller } from '../src/hybrid/desktop/controller'
import type { Scene } from '../src/hybrid/scene/scene'
import { launchBrowser, loseResponse, reportUnsafeWrites } from './browser'
import { serveDesktop } from './desktop/serve'
import { logInElsewhere } from './records'

/** The globals of the page. */
interface Host {
  /**
   * These exist only in the browser, so they can be used only inside `page.evaluate`, whose
   * arguments and results must be serializable.
   */
  scene: Scene
  desk: Controller
}

let browser: Browser
let served: Awaited<ReturnType<typeof serveDesktop>>
beforeAll(async () => {
  ;[browser, served] = await Promise.all([launchBrowser(), serveDesktop(inject('url'))])
})
afterAll(async () => {
  await browser?.close()
  served?.close()
})

/** Opens the controller's page with the models whose names contain these words. */
async function openDesk(models = '综合楼'): Promise<Page> {
  const page = await browser.newPage({ viewport: { width: 1280, height: 800 }, locale: 'zh-CN' })
  reportUnsafeWrites(page.context())
  await page.goto(`${served.url}?${new URLSearchParams({ models })}`)
  // The navigation of the side panel is the sign that the controller has been drawn; the helpers
  // below rely on it.
  await page.waitForSelector('aside nav')
  return page
}
const openTab = (page: Page, name: string) => page.locator('aside nav').getByText(name, { exact: true }).click()
/**
 * The exact name keeps `分屏` from matching `关闭分屏`. Where several buttons have the same name, the
 * first in the document is taken.
 */
const clickButton = (page: Page, name: string) => page.getByRole('button', { name, exact: true }).first().click()
const waitForToast = (page: Page, text: string) => page.locator('.van-toast', { hasText: text }).waitFor()
const field = (page: Page, label: string) => page.locator('.van-field', { hasText: label }).locator('input')

/** Returns the colour and the position of each element. */
const readLooks = (page: Page, ...keys: string[]) =>
  page.evaluate(
    all =>
      all.map(key => {
        // The result is text such as `1,0,0,1000,0,0`: three colour parts, then the rounded lower
        // corner of the box, which is why `readX` takes index 3. An element without a primitive
        // has no colour parts, and `readX` gives NaN, which equals no expected number.
        const [{ colour } = { colour: [] }] = (window as unknown as Host).scene.commands.GetElementPrimitiveColor(key)
        return [...colour.slice(0, 3), ...(window as unknown as Host).scene.commands.GetBoxById(key).min.toArray().map(Math.round)].join()
      }),
    keys
  )
/** Returns the x coordinate from such a result. */
const readX = (look: unknown) => Number(String(look).split(',')[3])
/**
 * The command takes all keys in one string, for example `tag0_20001#tag0_20427`.
 */
const selectElements = (page: Page, ...keys: string[]) =>
  page.evaluate(all => (window as unknown as Host).scene.commands.OnElementSelected(all), keys.join('#'))

test('adjustments of elements apply to all users, and deleting them restores the original look', async () => {
  const page = await openDesk()
  const element = 'tag0_20001'
  const [before] = await readLooks(page, element)
  await openTab(page, '模型调整')

  // Saves each adjustment twice: the first response is lost, then the title is changed and the
  // same form is saved again. If both attempts were stored, the offset would count twice, and the
  // 1000 expected below would be 2000.
  const adjust = async (name: string, colour: string, x: string) => {
    await clickButton(page, '新增')
    await selectElements(page, element)
    await field(page, '标题').fill('未命名')
    await clickButton(page, colour)
    await field(page, 'X轴').fill(x)
    await field(page, 'X轴').blur()
    // `times: 1` loses only the first response, so the second attempt gets through without the
    // route being removed.
    await page.route('**/ProjectModelComponentAdjust', loseResponse, { times: 1 })
    await clickButton(page, '保存')
    await waitForToast(page, '请检查网络设置!')
    await field(page, '标题').fill(name)
    await clickButton(page, '保存')
    await waitForToast(page, '模型调整保存成功！')
    await clickButton(page, '返回')
  }
  /** Waits until a rendered frame shows the change. */
  async function next(...before: unknown[]) {
    let now: unknown
    await expect
      .poll(async () => {
        // Keeps the last look for the return value. Passing all earlier looks makes the poll go on
        // while the scene still shows any of them.
        now = (await readLooks(page, element))[0]
        return before.includes(now)
      })
      .toBe(false)
    return now
  }
  await adjust('甲', '消防桥架', '1000')
  const first = await next(before)
  expect(readX(first) - readX(before)).toBe(1000)
  await adjust('乙', '新风', '-250')
  const both = await next(before, first)
  // Offsets of several adjustments add up: 1000 - 250 = 750, measured from the original position.
  expect(readX(both) - readX(before)).toBe(750)

  // Leaving the form ends the preview.
  await page.getByRole('button', { name: '编辑' }).first().click()
  await clickButton(page, '排烟')
  // The chosen colour is visible although nothing has been saved; returning from the form must
  // bring back the saved look.
  expect(await readLooks(page, element)).not.toEqual([both])
  await clickButton(page, '返回')
  expect(await readLooks(page, element)).toEqual([both])

  await page.getByRole('button', { name: '编辑' }).first().click()
  await field(page, '标题').fill('丙')
  await clickButton(page, '保存')
  // A different toast from the one for a new adjustment: here only the title of an existing one is
  // changed.
  await waitForToast(page, '视口名称修改成功！')

  // After reloading, everything comes from the server, so the same look shows that both
  // adjustments and the new title were stored.
  await page.reload()
  await page.waitForSelector('aside nav')
  await openTab(page, '模型调整')
  await page.getByText('丙', { exact: true }).waitFor()
  expect(await readLooks(page, element)).toEqual([both])
  // The first switch belongs to the later adjustment. Without it the element has the look it had
  // after the first one alone, with its colour and its offset of 1000.
  await page.getByRole('switch').first().click()
  expect(await readLooks(page, element)).toEqual([first])
  // The list shows by itself that an adjustment was deleted although the response was lost.
  await page.route('**/ProjectModelComponentAdjust/*', loseResponse, { times: 1 })
  // The request for the first name loses its response, the second goes through normally. Each
  // entry must be gone before the next click, because that click again takes the first button in
  // the list.
  for (const name of ['丙', '甲']) {
    await page.getByRole('button', { name: '删除' }).first().click()
    await page.getByText(name, { exact: true }).waitFor({ state: 'detached' })
  }
  expect(await readLooks(page, element)).toEqual([before])
})

test('a model that is opened later has its tree and its adjustments, and removing all models resets the tools', async () => {
  // The prefix follows the order in which models are opened. The gatehouse is second in both
  // pages, so the same key finds its element in both.
  const element = 'tag1_20001'
  const both = await openDesk('综合楼,门卫')
  const [before] = await readLooks(both, element)
  await selectElements(both, element)
  // Stores an adjustment for the selected element through the controller itself, without the form.
  // The position was read before this, so it is the unadjusted one.
  await both.evaluate(async () => {
    const { ModelChange } = (window as unknown as Host).desk
    Object.assign(ModelChange, { Name: '后开', offsetX: 1000 })
    await ModelChange.save()
  })
  const gatehouse = await both.evaluate(() => (window as unknown as Host).scene.models.list.value[1]?.ID ?? '')

  const page = await openDesk()
  // Not awaited here: the call asks in a dialog whether to open the missing model, and the button
  // that answers it is clicked next.
  const isShown = page.evaluate(ModelID => {
    const { Model } = (window as unknown as Host).desk
    return Model.HighLight({ ModelID, ModelName: '门卫房', ID: '20001' })
  }, gatehouse)
  await page.getByRole('dialog').getByText('打开模型').click()
  await isShown
  // This page never made the adjustment, so the shift of 1000 can only come from the stored
  // record, applied when the model was added.
  await expect.poll(async () => readX((await readLooks(page, element))[0]) - readX(before)).toBe(1000)
  const rows = () => page.evaluate(() => (window as unknown as Host).scene.tree.rows.value.length)
  await expect.poll(rows).toBe(3)

  // A selection and a section are set first, so that there is something to reset when the models
  // are removed.
  await selectElements(page, element)
  await clickButton(page, '剖切')
  await clickButton(page, '清空模型')
  await page.getByRole('dialog').getByText('清空', { exact: true }).click()
  await expect.poll(rows).toBe(1)
  const state = await page.evaluate(() => {
    const { Clip, Model } = (window as unknown as Host).desk
    return [Clip.isClip, Model.GetSelected().length]
  })
  expect(state).toEqual([false, 0])
})

test('each record type has its pins, and a pin opens its record', async () => {
  const page = await openDesk()
  // For each tab, a label that must appear in the details of the record once its pin has been
  // clicked.
  const told = {
    质量安全问题: '整改期限',
    合同: '甲方',
    招标规划: '金额合计',
    图纸: '文件名',
    变更: '变更编号',
    签证单: '申报内容',
    自建二维码: '模型名称'
  }
  for (const [kind, fact] of Object.entries(told)) {
    await openTab(page, kind)
    await page.locator('.scene-pin').first().waitFor()
    const caption = await page.locator('.scene-pin').first().innerText()
    // The event is sent straight to the pin. A real click would fail if the pin moved or something
    // lay over it.
    await page.locator('.scene-pin').first().dispatchEvent('click')
    // The opened entry of the list must have the pin's caption in its title, so the pin leads to
    // its own record and not just to any.
    await expect.poll(() => page.locator('aside .on b').innerText()).toContain(caption)
    await page.locator('aside .on').getByText(fact, { exact: true }).waitFor()
  }
  await openTab(page, '工具')
  await expect.poll(() => page.locator('.scene-pin').count()).toBe(0)
})

test('a change highlights the replaced elements in the second pane, where a drawing can be opened, too', async () => {
  const page = await openDesk()
  await openTab(page, '变更')
  const records = page.locator('aside li')
  await records.nth(0).getByRole('button').first().click()
  // Clicked while there is no second pane yet: the page then asks for one.
  await clickButton(page, '变更前')
  await waitForToast(page, '请打开分屏模型')
  await clickButton(page, '分屏')
  // A frame locator is looked up anew at each use, so it still works when the pane later shows a
  // drawing instead of the model.
  const beside = page.frameLocator('.desk-beside iframe')
  await beside.getByText('构件属性').waitFor()
  /** Whether an element is highlighted: nothing else on the page has this red. */
  const isMarked = async () => {
    const picture = sharp(await page.locator('.desk-beside').screenshot())
    const { data, info } = await picture.removeAlpha().raw().toBuffer({ resolveWithObject: true })
    // Without alpha there are three channels, so every third byte is a red one. 255, 0, 0 counts
    // and 255, 128, 0 doesn't. The filter keeps one byte per matching pixel, so the length is the
    // number of pixels.
    const reds = data.filter((red, n) => n % info.channels === 0 && red > 200 && (data[n + 1] ?? 0) < 20)
    // The threshold keeps a few stray red pixels from passing as a highlighted element.
    return reds.length > 500
  }
  await expect.poll(isMarked).toBe(true)

  await openTab(page, '图纸')
  await records.nth(0).getByRole('button').first().click()
  await clickButton(page, '打开图纸')
  await beside.locator('svg .title').waitFor()
  await clickButton(page, '关闭分屏')
  expect(await page.locator('.desk-beside iframe').count()).toBe(0)
})

test('pages of the client and the media of pins open in windows', async () => {
  const page = await openDesk()
  // Stands for the frame of whichever popup is open, so each window must be closed before the next
  // one is opened; two frames would make the locator ambiguous.
  const over = page.frameLocator('.van-popup iframe')
  await clickButton(page, '材料跟踪')
  await over.getByText('安装完成').first().waitFor()
  await clickButton(page, '关闭')
  await openTab(page, '签证单')
  await page.locator('aside li').first().getByRole('button').first().click()
  await clickButton(page, '查看')
  await over.getByRole('cell', { name: '申报内容', exact: true }).waitFor()
  await clickButton(page, '关闭')

  await clickButton(page, '影像图钉')
  const pin = (name: string) => page.locator('.scene-pin', { hasText: name }).first().dispatchEvent('click')
  await pin('分部验收录像')
  await page.locator('.van-popup video').waitFor()
  await clickButton(page, '关闭')
  await pin('现场全景')
  await page.locator('.van-popup[aria-label="全景图"]').waitFor()
})

test('replies to two notes are added at the same time, and deleted', async () => {
  const page = await openDesk()
  await openTab(page, '批注')
  const note = page.locator('article', { hasText: '架空层净高' })
  const other = page.locator('article').filter({ hasNotText: '架空层净高' }).first()
  const held: Route[] = []
  // Holds the first reply until the second has been sent, then lets both go. If the page sent the
  // second only after the answer to the first, neither would continue, and the waits below would
  // fail.
  await page.route('**/ProjectModelCommentReply', async route => {
    held.push(route)
    if (held.length === 2) for (const request of held) await request.continue()
  })
  for (const replied of [note, other]) {
    await replied.locator('input').fill('已复核')
    await replied.getByRole('button', { name: '回复', exact: true }).click()
  }
  // Both replies have to appear, each in its own note, so handling one answer must not undo the
  // other.
  await other.getByText('已复核').waitFor()
  await note.getByText('已复核').waitFor()
  await note.getByRole('button', { name: '删除回复' }).click()
  await page.locator('.van-dialog').getByText('删除', { exact: true }).click()
  await waitForToast(page, '删除成功！')
  expect(await note.getByText('已复核').count()).toBe(0)

  // A colleague's reply isn't deleted unseen with its note.
  const boss = await logInElsewhere('boss')
  const project = `/api/Pro/${await page.evaluate(() => (window as unknown as Host).scene.project)}`
  const { ID } = await boss.call(`${project}/ProjectModelViewport`, { Name: '管线标高', RelationComponent: '[]' })
  await openTab(page, '批注')
  const added = page.locator('article', { hasText: '管线标高' })
  // Selects the note, which `删除批注` refers to. The reply is added after that, so the page doesn't
  // know it yet.
  await added.locator('b').click()
  await boss.call(`${project}/ProjectModelCommentReply`, { ProjectModelViewport_ID: ID, Content: '净高不足，勿删' })
  const remove = async () => {
    await clickButton(page, '删除批注')
    await page.locator('.van-dialog').getByText('删除', { exact: true }).click()
  }
  await remove()
  // The first attempt doesn't delete the note but shows the new reply. Only the second attempt,
  // with the reply in view, deletes it.
  await added.getByText('净高不足，勿删').waitFor()
  // The response is lost, but the note is deleted: it is no longer selected, either.
  await page.route(`**/ProjectModelViewport/${ID}?*`, loseResponse, { times: 1 })
  await remove()
  await added.waitFor({ state: 'detached' })
  // With the note gone, the same button must ask for a selection instead of trying to delete the
  // old note again.
  await clickButton(page, '删除批注')
  await waitForToast(page, '请选择要删除的批注！')
})

test('a clash of two elements is saved in a new report, and its pin opens it again', async () => {
  const page = await openDesk()
  await openTab(page, '碰撞检测')
  // An empty form is refused with a message, before anything has been filled in.
  await clickButton(page, '保存')
  await waitForToast(page, '请输入相关信息')
  await page.getByLabel('新建报告').check()
  await field(page, '报告名称').fill('机电复核')
  await field(page, '问题描述').fill('风管与梁')
  await selectElements(page, 'tag0_20001', 'tag0_20427')
  await clickButton(page, '关联构件')
  // The paste event is made by hand, with a file as its content, so the test doesn't depend on the
  // clipboard of the machine. The page gets a file of type `image/png`, though its bytes are no
  // real picture.
  await field(page, '问题描述').evaluate(input => {
    const clipboardData = new DataTransfer()
    clipboardData.items.add(new File(['picture'], 'part.png', { type: 'image/png' }))
    input.dispatchEvent(new ClipboardEvent('paste', { clipboardData, bubbles: true }))
  })
  // Waits only until the button exists, not until it is visible. It shows that the pasted picture
  // has been taken up, which must happen before saving.
  await page.getByLabel('删除截图').waitFor({ state: 'attached' })
  await page.route('**/ProjectOptimizationproposalDetail', loseResponse, { times: 1 })
  await clickButton(page, '保存')
  await waitForToast(page, '请检查网络设置!')
  // The text differs from the one in the attempt whose response was lost, so the value read at the
  // end shows which version was kept.
  await field(page, '问题描述').fill('风管与梁相碰')
  // A double click saves only one clash.
  await page.getByRole('button', { name: '保存', exact: true }).first().dblclick()
  await waitForToast(page, '添加成功')

  await openTab(page, '碰撞检测')
  // After saving, the form is empty again, so the text found in it later must come from the pin.
  expect(await field(page, '问题描述').inputValue()).toBe('')
  await page.locator('.report', { hasText: '机电复核' }).getByRole('button').click()
  // The words match both the first and the final description. Playwright refuses a locator that
  // matches several elements here, so a second clash, from the lost response or the double click,
  // would fail the test.
  await page.locator('.scene-pin', { hasText: '风管与梁' }).dispatchEvent('click')
  await expect.poll(() => field(page, '问题描述').inputValue()).toBe('风管与梁相碰')
  expect(await page.getByLabel('删除截图').count()).toBe(1)
})

test('a saved view can be deleted right after it has been made the default', async () => {
  const page = await openDesk()
  await openTab(page, '视角')
  const view = page.locator('aside figure', { hasText: '东北角' })
  await view.getByRole('button', { name: '设为默认' }).click()
  await waitForToast(page, '设置成功！')
  // Follows the toast directly, without reloading, so the page must already be able to delete the
  // view in its changed state.
  await view.getByRole('button', { name: '删除' }).click()
  await view.waitFor({ state: 'detached' })
})

test('a set of elements is saved and selected again, and an element has a QR code', async () => {
  const page = await openDesk('综合楼,门卫')
  await selectElements(page, 'tag0_20001', 'tag1_20001')
  await openTab(page, '选择集')
  await clickButton(page, '新增')
  await page.getByLabel('选择集_1').check()
  await clickButton(page, '关联')
  // The number in brackets is the count of elements: 2, one from each model.
  await page.getByText('选择集_1（2）').waitFor()

  await openTab(page, '属性')
  await clickButton(page, '生成二维码')
  // Two elements are still selected, and a QR code belongs to exactly one.
  await waitForToast(page, '只能选择一个构件')
  await selectElements(page, 'tag1_20001')
  // Waits for the properties of the newly selected element, so that the next click isn't made with
  // the former selection.
  await page.getByRole('heading', { name: '砖墙 20001' }).waitFor()
  await clickButton(page, '生成二维码')
  await page.getByAltText('二维码').waitFor()
  await page.getByRole('dialog').getByText('保存').click()
  await waitForToast(page, '二维码生成成功')
})

test('a page in a window receives its arguments, and its result is returned', async () => {
  const page = await openDesk()
  await openTab(page, '窗口')
  const inside = page.frameLocator('.window iframe')
  const answer = () => page.locator('#windows output').innerText()
  const closeBy = (name: string) => page.getByRole('dialog').getByRole('button', { name, exact: true }).click()

  await clickButton(page, '流程审核')
  await inside.getByText('InstanceID 1').waitFor()
  await closeBy('关闭')
  // The page in the window gives its result when the window is closed, and the opener writes it to
  // the output.
  await expect.poll(answer).toBe('已阅')

  // The same choice is made twice. Cancelling must not hand it over, while confirming must, so the
  // order matters: after a confirmed choice, the output would already contain the word.
  for (const [button, isTaken] of [
    ['取消', false],
    ['确定', true]
  ] as const) {
    await clickButton(page, '关联资料')
    await inside.getByLabel('图纸').check()
    await closeBy(button)
    await page.locator('.window').waitFor({ state: 'detached' })
    await expect.poll(async () => (await answer()).includes('图纸')).toBe(isTaken)
  }

  // A window that was dragged out of the screen can still be moved and closed.
  await clickButton(page, '关联资料')
  await page.locator('.window header').hover({ position: { x: 40, y: 20 } })
  await page.mouse.down()
  // Moves in several steps, so that the page receives a series of events as in a real drag, and
  // ends above the upper edge of the screen.
  await page.mouse.move(600, -300, { steps: 3 })
  await page.mouse.up()
  // Playwright can click only what lies within the viewport, so this fails if the header has left
  // the screen with the button.
  await page.getByRole('button', { name: '关闭', exact: true }).click()

  await clickButton(page, '打印编辑')
  await inside.getByText('合同：{"Name":"监理合同"}').waitFor()
  await page.locator('.window').press('Escape')
  await page.locator('.window').waitFor({ state: 'detached' })

  await clickButton(page, '图片')
  const picture = page.getByRole('dialog').locator('img')
  // The width in the layout, which a CSS transform wouldn't change, so zooming has to change the
  // size itself.
  const width = () => picture.evaluate(({ clientWidth }) => clientWidth)
  await expect.poll(width).toBe(800)
  await picture.hover()
  await page.mouse.wheel(0, -100)
  // One turn of the wheel adds 30 pixels. The next picture starts at 800 again, so the zoom isn't
  // carried over.
  await expect.poll(width).toBe(830)
  await clickButton(page, '下一张')
  await expect.poll(width).toBe(800)
  expect(await page.getByRole('button', { name: '下一张' }).isDisabled()).toBe(true)
  // The keys still work after a click on the last arrow.
  await page.keyboard.press('Escape')
  await picture.waitFor({ state: 'detached' })
})

test('the upload window accepts only the given file types, and uploads after confirmation', async () => {
  const page = await openDesk()
  await openTab(page, '窗口')
  await clickButton(page, '上传')
  // No MIME type is given, so the file type can only be told from the name.
  const content = { mimeType: '', buffer: Buffer.from('1') }
  // A name with two dots, a forbidden type, and an allowed type in capitals. The first must be
  // split at its last dot, into `一层.平面` and `.dwg`.
  const names = ['一层.平面.dwg', '脚本.exe', '照片.PNG']
  await page.locator('.window input[type=file]').setInputFiles(names.map(name => ({ name, ...content })))
  await page.getByText('只能上传图片、图纸').waitFor()
  expect(await page.locator('.window .file').allInnerTexts()).toEqual(['一层.平面.dwg\n等待上传', '照片.PNG\n等待上传'])
  // Files are still waiting, so closing asks first. Going on with the form must keep them, as they
  // are uploaded next.
  await clickButton(page, '关闭')
  await clickButton(page, '继续填写')
  await clickButton(page, '开始上传')
  // The filter makes this wait until the output names the photo; otherwise the JSON could be read
  // too early.
  const sent = JSON.parse(await page.locator('#windows output', { hasText: '照片' }).innerText())
  expect(sent).toMatchObject([{ name: '一层.平面', remoteData: { FileName: '一层.平面', Suffix: '.dwg' } }, { name: '照片' }])
  await clickButton(page, '关闭')

  // A failed upload doesn't withhold the stored files from the page.
  await clickButton(page, '上传')
  // Only the first upload request fails, so one of the two files is stored, and closing the window
  // must still report that one.
  await page.route('**/api/File?*', route => route.fulfill({ status: 400 }), { times: 1 })
  await page.locator('.window input[type=file]').setInputFiles(['甲.png', '乙.png'].map(name => ({ name, ...content })))
  await clickButton(page, '开始上传')
  await page.getByText('已上传1个，共2个').waitFor()
  await clickButton(page, '关闭')
  // The output may still be empty, which is no valid JSON, so it is read as an empty list until
  // the result arrives.
  await expect.poll(async () => JSON.parse((await page.locator('#windows output').innerText()) || '[]')).toHaveLength(1)
})

test('a form can be filled in with a mouse, and a long table has a fixed head and first column', async () => {
  const page = await openDesk()
  await openTab(page, '窗口')
  const form = page.locator('.van-dialog')
  const row = (label: string) => form.locator('.van-field', { hasText: label })

  await clickButton(page, '文字')
  await row('名称').locator('input').fill('甲')
  await row('数量').locator('input').fill('5')
  await row('邮箱').locator('input').fill('office@example.com')
  await row('日期').locator('input').fill('2027-01-05')
  await row('时间').locator('input').fill('2027-01-05T08:30:00')
  await row('期数').locator('input').fill('3')
  for (const [label, name] of Object.entries({ 省: '福建省', 市: '厦门市', 区县: '思明区' }))
    await form.getByLabel(label, { exact: true }).selectOption(name)
  // Another province has other cities.
  await form.getByLabel('省', { exact: true }).selectOption('浙江省')
  // Changing the province drops the former city and district. No district is chosen again, so the
  // result has just two parts: `浙江省,杭州市`.
  await form.getByLabel('市', { exact: true }).selectOption('杭州市')
  await form.getByText('确定').click()
  // Texts stay texts, even the number 5, while the field `期数` gives the number 3. In the time, the
  // `T` becomes a space.
  const texts = { Name: '甲', Count: '5', Email: 'office@example.com', Day: '2027-01-05', Time: '2027-01-05 08:30:00', Turn: 3 }
  await expect
    .poll(async () => JSON.parse((await page.locator('#windows output').innerText()) || '{}'))
    .toEqual({ ...texts, Area: '浙江省,杭州市' })

  await clickButton(page, '选择')
  for (const name of ['建筑', '暖通']) await form.getByLabel(name, { exact: true }).check()
  // `click` and not `check`, because `check` fails when the box doesn't end up checked, and here a
  // third choice is to be refused.
  await form.getByLabel('电气', { exact: true }).click()
  await waitForToast(page, '最多选择2项')
  await row('标签').locator('input').fill('急')
  await page.keyboard.press('Enter')
  await row('部门').locator('select').selectOption('创建人')
  // Takes one of the two chosen trades away again, so only `暖通` is left in the result.
  await form.getByRole('button', { name: '移除建筑' }).click()
  await row('类别').locator('select').selectOption('安装')
  await row('单位').locator('input').fill('根')
  await row('构件').getByRole('button').click()
  await row('附件')
    .locator('input')
    .setInputFiles({ name: '说明.txt', mimeType: 'text/plain', buffer: Buffer.from('一') })
  // The file has to be listed before the form is confirmed, or the result could lack it.
  await row('附件').getByText('说明.txt').waitFor()
  await form.getByText('确定').click()
  await expect
    .poll(async () => JSON.parse((await page.locator('#windows output').innerText()) || '{}'))
    .toMatchObject({
      Kind: '安装',
      Unit: '根',
      Trades: ['暖通'],
      Tags: ['急'],
      Element: '砖墙 20001',
      Depart: '00000000-0000-0000-0000-000000000000',
      Files: [{ Suffix: '.txt' }]
    })

  // Two cells of the head and the first cell of the last row. Their places are measured before and
  // after scrolling by 300 to the right and 60 down.
  const cells = ['th:first-child', 'th:nth-child(2)', 'tr:last-child > td:first-child']
  const places = () => Promise.all(cells.map(async cell => await page.locator('#windows table').locator(cell).boundingBox()))
  const [head, unit, name] = await places()
  await page.locator('#windows table').evaluate(table => table.parentElement?.scrollTo(300, 60))
  const [movedHead, movedUnit, movedName] = await places()
  // The head must keep its place in both directions. The first column is compared only by x,
  // because it moves up with its rows.
  expect([movedHead, movedUnit, movedName?.x]).toEqual([head, unit, name?.x])
})

test('a drawing beside the model shows markers, and reports taps', async () => {
  const page = await openDesk()
  await openTab(page, '并排页面')
  const drawing = page.frameLocator('iframe')
  const answer = () => page.locator('aside output').innerText()
  await clickButton(page, '打开图纸')
  // The drawing is visible before its tools are ready.
  await expect.poll(() => drawing.locator('svg').evaluate(() => 'drawCircle' in window)).toBe(true)
  // The drawing may have circles of its own, so they are counted first. The two buttons together
  // must add exactly two.
  const before = await drawing.locator('circle').count()
  await clickButton(page, '画圆')
  await clickButton(page, '显示关系')
  await expect.poll(() => drawing.locator('circle').count()).toBe(before + 2)

  await clickButton(page, '靠近')
  await drawing.locator('svg').click()
  await clickButton(page, '取点')
  // Only the beginning of the coordinate is compared, so 21 and 21.4 both pass.
  await expect.poll(answer).toContain('"position":{"x":21')
})
