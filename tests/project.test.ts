/*
 * Tests what belongs to a project as a whole: its members, its home menu and the addresses of its
 * pages. Failures and collisions are staged with routes that are set up just before the tap that
 * triggers the request. The colleague who changes the menu has no page of his own but sends
 * requests with the user's token. The menu test is one long chain, in which each save builds on
 * the state that the one before has left.
 */
import type { Route } from 'playwright-core'
import { expect, inject, test } from 'vitest'
import { logIn, newPhonePage, tap, visibleElement } from './login'
import {
  logInAndOpen,
  loseResponse,
  pickAll,
  pickEntry,
  projectOf,
  save,
  tapButton,
  tapMenuAction,
  tokenOf,
  waitForTitle,
  waitForToast
} from './records'

test('several members can be added at once; those whom the server rejects are listed and stay selected', async () => {
  const page = await logInAndOpen('部门/成员', 'admin')
  await tap(page, 'a[aria-label=添加]')
  const free = ['谢婉婷', '潘书航']
  await pickAll(page, '请选择人员', ...free)

  // Counts the requests for adding members. The second is answered with 403 and never reaches the
  // server, so the first person is added and the second rejected.
  let asked = 0
  await page.route('**/ProjectMember', route =>
    ++asked === 2 ? route.fulfill({ status: 403, json: { Message: '没有权限' } }) : route.continue()
  )
  await save(page)
  await waitForToast(page, '潘书航添加失败')
  await page.unroute('**/ProjectMember')
  // This save may send only the person still selected. Sending both again could list the first one
  // twice, which the counts below would reveal.
  await save(page)
  await waitForTitle(page, '部门/成员')
  const listed = (name: string) => page.locator(`a.card:has-text("${name}")`)
  for (const name of free)
    await expect
      .poll(async () => {
        // Scrolling to the end makes a long list load more, so the count is repeated until the
        // name has turned up.
        await visibleElement(page, '.list .end').scrollIntoViewIfNeeded()
        return listed(name).count()
      })
      .toBe(1)

  await tap(page, '.card:has-text("潘书航")')
  await tapMenuAction(page, '编辑')
  await pickEntry(page, '角色', '总经理')
  await tapButton(page, '确定')
  await save(page)
  await visibleElement(page, 'dd:text-is("总经理")').waitFor()
})

test('the home menu shows the entries that are stored on the server, and keeps those that a colleague has added meanwhile', async () => {
  const page = await logInAndOpen('项目概况')
  await waitForTitle(page, '项目修改')
  await page.goBack()
  await tap(page, '.van-tabbar-item:has-text("首页")')
  await tap(page, '.menu button:has-text("编辑菜单")')
  // The browser gives this touch on the tile to its badge.
  const { x, y, width, height } = (await visibleElement(page, '[data-name=巡视]').boundingBox()) ?? { x: 0, y: 0, width: 0, height: 0 }
  // The centre is 60% across and 40% down. On a tile of 80 by 80 pixels that is 48, 32, and the
  // finger covers 34 to 62 across.
  const finger = { x: x + width * 0.6, y: y + height * 0.4, radiusX: 14, radiusY: 14 }
  // Playwright's tap can neither give a finger a size nor drag it, so the touches are sent through
  // Chromium's DevTools protocol.
  const devTools = await page.context().newCDPSession(page)
  await devTools.send('Input.dispatchTouchEvent', { type: 'touchStart', touchPoints: [finger] })
  await devTools.send('Input.dispatchTouchEvent', { type: 'touchEnd', touchPoints: [] })
  await tapButton(page, '删除巡视')
  await tap(page, '.menu button:has-text("验收")')

  // A tile can be dropped anywhere on the screen.
  const tiles = page.locator('[data-name]')
  const [first, second] = [await tiles.nth(0).boundingBox(), await tiles.nth(1).boundingBox()]
  if (!first || !second) throw new Error('The menu has fewer than two tiles')
  const touch = (type: 'touchStart' | 'touchMove', x: number, y: number) =>
    devTools.send('Input.dispatchTouchEvent', { type, touchPoints: [{ x, y }] })
  await touch('touchStart', second.x + 20, second.y + 40)
  // The finger stays down until the tile is picked up. Moving it earlier wouldn't drag the tile.
  await page.locator('.hand').waitFor()
  await touch('touchMove', first.x + 20, first.y + 40)
  // Ten pixels from the top of the screen is above the tiles, yet the drop must still make this
  // tile the first.
  await touch('touchMove', first.x + 20, 10)
  await devTools.send('Input.dispatchTouchEvent', { type: 'touchEnd', touchPoints: [] })
  await page.locator('.hand').waitFor({ state: 'detached' })
  expect(await tiles.first().getAttribute('data-name')).toBe('安全质量问题')

  await page.route('**/SetValue*', route => route.fulfill({ status: 500, json: { Message: '服务器忙' } }))
  await tapButton(page, '完成')
  await waitForToast(page, '服务器忙')
  await waitForTitle(page, '编辑我的应用')
  await page.goBack()
  // The failed save left unsaved changes, so going back asks first. This answer stays in the
  // editor.
  await tapButton(page, '继续填写')
  await page.unroute('**/SetValue*')

  // The stored copy is older than the edits, so it still contains 巡视. The colleague's menu is this
  // copy with one more entry in front.
  const menu: object[] = await page.evaluate(() => JSON.parse(localStorage.getItem('homeMenuList') ?? '[]'))
  const value = JSON.stringify([{ ...menu[0], ID: 'added', Name: '同事添加' }, ...menu])
  const headers = { Authorization: `Bearer ${await tokenOf(page)}` }
  const address = `${inject('url')}/api/RedisManage/SetValue?key=${await projectOf(page)}mobilemenus`
  const saveAsColleague = async () => expect((await page.request.post(address, { headers, data: { value } })).status()).toBe(200)
  // The page doesn't learn what became of its save, and the colleague's menu is stored before the
  // page can try again.
  const loseAndSave = async (route: Route) => {
    await loseResponse(route)
    await saveAsColleague()
  }
  await page.route('**/SetValue*', loseAndSave, { times: 1 })
  await tapButton(page, '完成')
  await waitForToast(page, '请检查网络设置!')
  // The colleague saves again, at the same moment.
  const saveFirst = async (route: Route) => {
    await saveAsColleague()
    await route.continue()
  }
  // The route applies once, so if the page has to send its menu again, that request gets through
  // undisturbed.
  await page.route('**/SetValue*', saveFirst, { times: 1 })
  await tapButton(page, '完成')
  for (const name of ['验收', '同事添加']) await visibleElement(page, `.menu button:has-text("${name}")`).waitFor()
  // The colleague's menu still had 巡视, but the user's deletion must survive the merge.
  await expect.poll(() => page.locator('.menu').filter({ visible: true }).getByText('巡视').count()).toBe(0)

  // The server's menu contains 巡视 again, so its return shows that opening the project reads the
  // server's menu.
  await saveAsColleague()
  await page.goBack()
  await tap(page, '.card:has-text("临溪新城文化艺术中心")')
  await visibleElement(page, '.menu button:has-text("巡视")').waitFor()
})

test('the work menu and its pages can be opened by their address, also in a project that is not the chosen one', async () => {
  const page = await newPhonePage()
  await logIn(page, 'site')
  const other = visibleElement(page, 'main .card:not(:has-text("临溪新城文化艺术中心"))')
  await other.tap()
  const project = await projectOf(page)
  await page.goBack()
  await tap(page, 'main .card:has-text("临溪新城文化艺术中心")')
  // From here on, another project is the chosen one, while the constant keeps the ID of the first.
  await expect.poll(() => projectOf(page)).not.toBe(project)

  // A page in the same context shares the login and the local storage, so only the address can
  // point to the other project.
  const tab = await page.context().newPage()
  await tab.goto(`${inject('url')}/#/pages/project/tab/tab?ID=${project}&tab=workMenu`)
  await visibleElement(tab, '.menu button:has-text("旁站")').waitFor()
  const editor = await page.context().newPage()
  await editor.goto(`${inject('url')}/#/pages/WorkSpace/MenuIndex/MenuIndex?proId=${project}`)
  await visibleElement(editor, '[data-name]').waitFor()
  await visibleElement(editor, '.menu button:has-text("旁站")').waitFor()
})
