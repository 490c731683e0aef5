/*
 * Plays through what users do with the app as a whole: logging in and out, moving between pages
 * and tabs, going back, and recovering from errors. Each test logs in on a page of its own and
 * then acts by taps, keys and the browser's history. Failures of the server are simulated with
 * `page.route`, often for a single request, so that the next attempt reaches the real test server.
 * Values that change some time after an action are polled, the others are compared at once.
 */
import type { Page } from 'playwright-core'
import { expect, inject, test } from 'vitest'
import { agree, appUrl, logIn, newPhonePage, tap, visibleElement } from './login'
import { field, fillField, logInAndOpen, save, tapButton, waitForTitle, waitForToast } from './records'

const readScrollTop = (page: Page) => visibleElement(page, '.pane').evaluate(pane => pane.scrollTop)

test('a user opens a project, its menu and a list, and goes back without losing their place', async () => {
  const page = await newPhonePage()
  await logIn(page, 'site')

  const projects = visibleElement(page, '.pane').locator('main .card')
  // `nth` counts from 0, so this is the tenth card. Scrolling to it makes the list load its next
  // part, which the following line waits for. The position is read only then.
  await projects.nth(9).scrollIntoViewIfNeeded()
  await expect.poll(() => projects.count()).toBeGreaterThan(10)
  const place = await readScrollTop(page)

  await projects.nth(9).tap()
  await tap(page, '.van-tabbar-item:has-text("工作菜单")')
  await tap(page, '.menu button:has-text("旁站")')
  await visibleElement(page, 'h1 :text-is("旁站")').waitFor()
  expect(await page.title()).toBe('旁站')

  await page.goBack()
  await visibleElement(page, 'h1 :text-is("工作菜单")').waitFor()
  // Two steps lead from the list to the projects although three taps led there: switching a tab
  // adds no step to the history.
  await page.goBack()
  await visibleElement(page, 'h1:text("项目")').waitFor()
  // Both the exact position and the cards loaded by scrolling must still be there. A list that
  // started again with its first part would fail here.
  expect(await readScrollTop(page)).toBe(place)
  expect(await projects.count()).toBeGreaterThan(10)
})

test('the session survives a restart, and a logout keeps only the values that the next login needs', async () => {
  const page = await newPhonePage()
  await logIn(page, 'boss', 'OA')
  await visibleElement(page, '.van-tabbar-item:has-text("日程")').waitFor()

  // A new page of the same context shares `localStorage` but begins with an empty
  // `sessionStorage`, as after a restart.
  const reopened = await page.context().newPage()
  await reopened.goto(appUrl)
  await tap(reopened, '.van-tabbar-item:has-text("我的")')
  await reopened.getByRole('button', { name: '退出' }).tap()
  await agree(reopened)
  await expect.poll(() => reopened.inputValue('[placeholder=请输入姓名]')).toBe('boss')
  expect(await reopened.inputValue('[placeholder=请输入密码]')).toBe('')
  // The keys are sorted because their order in a storage isn't defined. The comparison is exact: a
  // key that newly survives the logout fails the test until it is added to the list.
  const kept = await reopened.evaluate(() => [localStorage, sessionStorage].map(store => Object.keys(store).sort()))
  expect(kept).toEqual([
    ['APPVERSIONSMANAGE', 'account', 'storage_BaseUrl', 'tab'],
    ['APPVERSIONSMANAGE', 'tab']
  ])
})

test('a failed login shows one message, and the form keeps its values', async () => {
  const page = await newPhonePage()
  await logIn(page, 'site', '全咨', 'wrong')
  await waitForToast(page, '姓名或密码错误')

  await page.getByText('设置端口号').tap()
  // An empty address and a bare port are each refused with their own message. The last one has a
  // valid form, so it is the request that fails.
  for (const [address, text] of [
    ['', '请输入端口号'],
    ['4100', '服务器地址应类似'],
    ['127.0.0.1:9', '请检查网络设置!']
  ] as const) {
    await page.fill('[placeholder=请输入端口号]', address)
    await page.getByRole('button', { name: '登 录' }).tap()
    await waitForToast(page, text)
  }
  expect(await page.inputValue('[placeholder=请输入密码]')).toBe('wrong')

  // Without "http://", with a slash at its end and the colon of a Chinese keyboard, as people type it.
  await page.fill('[placeholder=请输入端口号]', `${inject('url').replace('http://', '').replace(':', '：')}/`)
  await page.fill('[placeholder=请输入密码]', 'demo123')
  // A response without a session isn't a login.
  await page.route('**/api/Home/Login*', route => route.fulfill({ json: [] }), { times: 1 })
  await page.getByRole('button', { name: '登 录' }).tap()
  await waitForToast(page, '请检查网络设置!')
  // The simulated response was used up by the first attempt, so the same input now reaches the
  // server. This also shows that the address is accepted as it was typed.
  await page.getByRole('button', { name: '登 录' }).tap()
  await visibleElement(page, '.van-tabbar').waitFor()
})

test('if the session expires while a form is open, its input is still there after the next login', async () => {
  const page = await logInAndOpen('旁站')
  await tap(page, '[aria-label=添加]')
  await fillField(page, '工程编号', 'PZ-断线')
  // The stored value is JSON, hence the quotes within the quotes. The server doesn't know this
  // token, and the reload makes the app use it.
  await page.evaluate(() => localStorage.setItem('storage_Token', '"ended"'))
  await page.reload()
  // Several requests of the page fail, but the dialog opens only once.
  await page.getByText('登录已失效，请重新登录').waitFor()
  await agree(page)
  await logIn(page, 'site')
  await fillField(page, '工程编号', 'PZ-断线')

  // Now the session ends while the form is being saved. Only this one request is answered with
  // 401.
  await page.route('**/ProjectSideStation/', route => route.fulfill({ status: 401, json: { Message: '登录已过期' } }), { times: 1 })
  await save(page)
  await page.getByText('登录已过期').waitFor()
  await agree(page)
  // A login that fails in between mustn't cost the user the input either.
  await logIn(page, 'site', '全咨', 'wrong')
  await waitForToast(page, '姓名或密码错误')
  await logIn(page, 'site')
  expect(await field(page, '工程编号').locator('input').inputValue()).toBe('PZ-断线')

  // Logging in to the other mode clears the project, which OA mode would take for an organisation.
  await page.evaluate(() => localStorage.setItem('storage_Token', '"ended"'))
  await page.reload()
  await agree(page)
  await logIn(page, 'site', 'OA')
  await visibleElement(page, '.bar .name:has-text("岩帆工程咨询")').waitFor()
})

test('the login can be completed with the keyboard', async () => {
  const page = await newPhonePage()
  await page.goto(appUrl)
  await page.tap('[placeholder=请输入姓名]')
  await page.keyboard.type('site')
  // Enter has to move the focus to the password, because the next text is typed without a tap. The
  // second Enter submits the form.
  await page.keyboard.press('Enter')
  await page.keyboard.type('demo123')
  await page.keyboard.press('Enter')
  await visibleElement(page, '.van-tabbar').waitFor()
})

test('the keyboard can switch tabs, and its focus stays in dialogs and returns after a page is closed', async () => {
  const page = await newPhonePage()
  await logIn(page, 'site')
  // A `button` is a loaded card, not a skeleton.
  await visibleElement(page, 'main button.card').focus()
  await page.keyboard.press('Enter')
  await visibleElement(page, '.van-tabbar-item:has-text("首页")').focus()
  // The arrow key alone opens the next tab, without Enter.
  await page.keyboard.press('ArrowRight')
  await waitForTitle(page, '审批')
  await page.goBack()
  await waitForTitle(page, '项目')
  // The card that was opened with the keyboard has the focus again, so the user can go on from
  // there.
  await expect.poll(() => page.evaluate(() => document.activeElement?.matches('main .card'))).toBe(true)

  await tap(page, '.van-tabbar-item:has-text("我的")')
  await tapButton(page, '退出')
  await page.getByText('是否退出登录？').waitFor()
  // Checks after every press, since a focus that leaves the dialog and comes back would otherwise
  // go unnoticed.
  for (let i = 0; i < 5; i++) {
    await page.keyboard.press('Tab')
    expect(await page.evaluate(() => !!document.activeElement?.closest('.van-dialog'))).toBe(true)
  }
})

test('with a full browser storage, the login still works and shows a warning', async () => {
  const page = await newPhonePage()
  await page.goto(appUrl)
  await page.evaluate(() => {
    // Fills the storage to its last character. Each size is written until `setItem` throws, which
    // is the only way out of the inner loop, then half of it is tried: 4194304, 2097152 and so on
    // down to 1, after which 0 ends the outer loop. The size in the key keeps entries from
    // replacing each other.
    for (let size = 2 ** 22; size; size = Math.floor(size / 2)) {
      try {
        for (let i = 0; ; i++) localStorage.setItem(`${size}/${i}`, 'x'.repeat(size))
      } catch {}
    }
  })
  await logIn(page, 'site')
  await waitForToast(page, '存储空间已满')
  // The app must remain usable after the warning, not just let the user in.
  await tap(page, 'main .card')
  await visibleElement(page, '.menu').waitFor()
})

test('the user can leave a page while its code is loading', async () => {
  const page = await newPhonePage()
  // The handler neither answers nor aborts, so the code of these pages stays pending for good. An
  // aborted request would test the error page instead.
  await page.route('**/projectPages*.js', () => {})
  await logIn(page, 'site')
  await tap(page, 'main .card')
  await tap(page, '.menu button:has-text("旁站")')
  await waitForTitle(page, '旁站')
  await tap(page, '[aria-label=返回]')
  await visibleElement(page, '.menu').waitFor()
})

test("a page that can't be loaded shows the error and a retry button", async () => {
  const page = await newPhonePage()
  await page.route('**/GetQZProjectByUser*', route => route.fulfill({ status: 500, json: { Message: '数据库维护中' } }))
  await logIn(page, 'site')
  await page.getByText('加载失败').waitFor()
  await waitForToast(page, '数据库维护中')
  await page.unroute('**/GetQZProjectByUser*')

  let failures = 0
  // Only requests for later parts of the list fail, those whose `skip` begins with a digit from 1
  // to 9. The first part loads normally, so the error appears below cards that are already there.
  await page.route(/GetQZProjectByUser.*skip=[1-9]/, route => {
    failures++
    return route.fulfill({ status: 500, json: {} })
  })
  await page.getByRole('button', { name: '重新加载' }).tap()
  const retry = page.getByText('加载失败，点击重新加载')
  await retry.waitFor()
  // Gives a list that retries by itself the time to do so. Up to two failed requests are accepted,
  // a loop would cause more.
  await page.waitForTimeout(500)
  expect(failures, 'the list waits for the user').toBeLessThan(3)
  await page.unroute(/GetQZProjectByUser.*skip=[1-9]/)
  await retry.tap()
  const projects = visibleElement(page, '.pane').locator('main .card')
  await expect.poll(() => projects.count()).toBeGreaterThan(10)
  await projects.first().tap()

  await tap(page, '.van-tabbar-item:has-text("工作菜单")')
  // Only the first request fails, so the retry button must be enough to show the page.
  await page.route('**/TeamEducation/Statistics*', route => route.fulfill({ status: 500, json: {} }), { times: 1 })
  await tap(page, '.menu button:has-text("班前教育汇总")')
  await tap(page, 'button:has-text("重新加载")')
  await page.getByText('下个月').waitFor()
})

test('the back key closes overlays first, and two quick presses go back two pages', async () => {
  const page = await newPhonePage()
  await logIn(page, 'site')
  await tap(page, 'main .card')
  await tap(page, '.menu button:has-text("旁站")')
  await tap(page, 'main .card')
  await tap(page, '[aria-label=更多]')
  await visibleElement(page, '.van-action-sheet').waitFor()
  await page.goBack()
  await expect.poll(() => page.locator('.van-action-sheet:visible').count()).toBe(0)
  // The back key has closed the sheet and nothing else: the detail page is still on top.
  expect(await visibleElement(page, 'h1 > :first-child').textContent()).toBe('旁站详情')
  const detail = page.url()

  // The steps are taken inside the page because `page.goBack` waits for each navigation, which
  // would make them slow. The second one comes 30 ms later, while the first may still be in
  // progress. From the detail page they must lead past the list to the menu.
  await page.evaluate(() => {
    for (const after of [0, 30]) setTimeout(() => history.back(), after)
  })
  await visibleElement(page, '.menu').waitFor()
  await expect.poll(() => page.evaluate(() => location.hash)).toMatch(/^#\/pages\/project\/tab\/tab/)
  // Opening the list once more shows that the app's pages and the history still agree.
  await tap(page, '.menu button:has-text("旁站")')
  await visibleElement(page, 'h1 :text-is("旁站")').waitFor()

  // The same goes for a page whose URL was entered by hand.
  await page.goto(detail)
  await tap(page, '[aria-label=更多]')
  await visibleElement(page, '.van-action-sheet').waitFor()
  await page.goBack()
  await expect.poll(() => page.locator('.van-action-sheet:visible').count()).toBe(0)
  await page.goBack()
  await visibleElement(page, 'h1 :text-is("旁站")').waitFor()
})

test('on the first page, the back key closes overlays first, and asks before it leaves the app', async () => {
  const page = await newPhonePage()
  await logIn(page, 'site')
  await tap(page, '.van-tabbar-item:has-text("通讯录")')
  await tap(page, '.bar .name')
  await visibleElement(page, '.van-picker').waitFor()
  await page.goBack()
  await expect.poll(() => page.locator('.van-picker:visible').count()).toBe(0)

  const question = page.getByText('是否退出全过程咨询？')
  await page.goBack()
  await question.waitFor()
  // The question is an overlay itself, so the back key closes it and the user stays. Only the next
  // press asks again, and this time the user agrees.
  await page.goBack()
  await question.waitFor({ state: 'hidden' })
  await page.goBack()
  await agree(page)
  // The blank page with which the browser tab began comes before the app in its history.
  await page.waitForURL('about:blank')
})

test('after a reload, the user can still go back', async () => {
  const page = await newPhonePage()
  await logIn(page, 'site')
  await tap(page, 'main .card')
  await tap(page, '.van-tabbar-item:has-text("工作菜单")')
  await tap(page, '.menu button:has-text("旁站")')
  await tap(page, 'main .card')
  await page.reload()
  // The pages below the detail page were lost with the reload and have to be built again, in their
  // former order. The button in the app and the browser's own back key must both find them.
  for (const below of ['h1 :text-is("旁站")', 'h1 :text-is("工作菜单")']) {
    await tap(page, '[aria-label=返回]')
    await visibleElement(page, below).waitFor()
  }
  await page.goBack()
  await visibleElement(page, 'h1:text("项目")').waitFor()
})

test('after a login, no data of the previous user is left', async () => {
  const page = await newPhonePage()
  await logIn(page, 'site')
  await tap(page, 'main .card')
  await visibleElement(page, '.menu button').waitFor()
  const project = () => page.evaluate(() => localStorage.getItem('projectInfo'))
  // Proves that the key is in use. Otherwise the check for null at the end would pass even if the
  // app stored the project elsewhere.
  expect(await project()).toBeTruthy()
  // Simulates a session that was lost without a logout.
  await page.evaluate(() => localStorage.removeItem('storage_Token'))
  await page.reload()
  await logIn(page, 'boss')
  // Waits for the new user's projects, so that the login is complete when the storage is read.
  await visibleElement(page, 'main .card').waitFor()
  expect(await project()).toBeNull()
})
