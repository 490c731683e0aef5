/*
 * Drives the office app in browser pages and checks what it shows against its stored data and the
 * server's own answers. Each test opens its own page and logs in first, because `fetchApi` sends
 * the token of that login. The helpers at the top read what the page shows at that moment, mostly
 * without waiting for data to load, so the tests wrap them in `expect.poll` wherever a response
 * may still be on its way. Reading a value once is only right after something else has shown that
 * the data is there.
 */
import type { Page, Route } from 'playwright-core'
import { expect, inject, test } from 'vitest'
import { lockAndUnlock, waitForToast } from './browser'
import { agree, logIn, newPhonePage, readStored, tap, visibleElement } from './login'
import { holdBack, openListed, tokenOf } from './records'

const url = inject('url')
const company = '岩帆工程咨询有限公司'
const subsidiary = '临溪岩帆造价咨询有限公司'

/**
 * `:has-text` matches a part of the label, so a tab is still found if a badge adds a number to its
 * text.
 */
const openTab = (page: Page, name: string) => tap(page, `.van-tabbar-item:has-text("${name}")`)
/**
 * The route is in the hash, where Chinese text is percent-encoded. It is decoded so that tests can
 * look for `projectName=梧桐湾片区道路工程预算` as it reads.
 */
const address = (page: Page) => page.evaluate(() => decodeURIComponent(location.hash))
/**
 * Returns an empty list while nothing is loaded yet, because `allTextContents` doesn't wait.
 */
const titles = (page: Page) => visibleElement(page, '.pane').locator('main .card h2').allTextContents()
/** The number of unread messages, or 99 if there are more. */
const bell = async (page: Page) => Number.parseInt((await visibleElement(page, '.bar .van-badge').textContent()) ?? '', 10)

/** Sends a GET request as the user who is logged in on the page. */
async function fetchApi<T>(page: Page, path: string): Promise<T> {
  // Requests sent through `page.request` share the cookies of the page, but not the headers that
  // the app's code adds, so the token has to be set here.
  const headers = { Authorization: `Bearer ${await tokenOf(page)}` }
  return (await page.request.get(`${url}/api/${path}`, { headers })).json()
}

/**
 * Tapping an entry only turns the wheel to it, and the button then applies it. The function
 * returns when the bar shows the new name, since callers go on to read `organizationInfo` or the
 * bell of the new organisation.
 */
async function openOrganisation(page: Page, organisation: string): Promise<void> {
  await tap(page, '.bar .name')
  await visibleElement(page, '.van-picker').getByText(organisation).tap()
  await visibleElement(page, '.van-picker').getByRole('button', { name: '确定' }).tap()
  await visibleElement(page, `.bar .name:has-text("${organisation}")`).waitFor()
}

// The filter is set and the contacts are opened before the switch, so that anything kept from the
// first organisation would show up after it.
test('switching to another organisation loads its projects, calendar, contacts, menu and settings', async () => {
  const page = await newPhonePage()
  await logIn(page, 'boss', 'OA')
  await visibleElement(page, `.bar .name:has-text("${company}")`).waitFor()
  await openTab(page, '项目')
  // Waits for the list of the first organisation, so that the filter below is set on loaded
  // projects.
  await expect.poll(async () => (await titles(page)).length).toBeGreaterThan(10)
  // The other organisation has no such projects, so that this condition would hide all of them.
  await tap(page, '[aria-label^=筛选]')
  await visibleElement(page, 'main').getByText('已完成', { exact: true }).tap()
  await tap(page, '.dock :text("确定")')
  await openTab(page, '通讯录')
  await visibleElement(page, '.contacts').getByText('白晓峰').waitFor()
  // `count` doesn't wait. The name awaited above shows that the contacts are loaded, and it is
  // listed in both organisations, while this one is only in the first.
  expect(await visibleElement(page, '.contacts').getByText('冯雨晴').count()).toBe(1)
  await openTab(page, '首页')

  await openOrganisation(page, subsidiary)
  const { ID } = await readStored<{ ID: string }>(page, 'organizationInfo')
  const { OrzID } = await readStored<{ OrzID: string }>(page, 'LoginUserInfo_stor')
  // The chosen organisation differs from the `OrzID` in the login data. If they were equal, the
  // two comparisons below couldn't tell which of them the app had used.
  expect(ID).not.toBe(OrzID)
  // The expected value is fetched once, and the stored one is then read again and again until it
  // is equal.
  await expect.poll(() => readStored<unknown>(page, 'OrzSetting')).toEqual(await fetchApi(page, `Orz/Gobal/${ID}/OrzSetting`))
  await expect.poll(() => readStored<unknown>(page, 'UserMenuKeys')).toEqual(await fetchApi(page, `CurrentUser/UserMenuKeys?orzID=${ID}`))
  await openTab(page, '项目')
  // Also checks order and number, so that a single project left over from the first organisation
  // would fail here.
  await expect.poll(() => titles(page)).toEqual(['道路', '桥梁', '排水'].map(part => `梧桐湾片区${part}工程预算`))
  await openTab(page, '通讯录')
  await visibleElement(page, '.contacts').getByText('白晓峰').waitFor()
  expect(await visibleElement(page, '.contacts').getByText('冯雨晴').count()).toBe(0)

  // Simulates a login after the user has left it.
  await page.evaluate(id => {
    const user = JSON.parse(localStorage.LoginUserInfo_stor)
    // The organisation is removed from the user's list only. It remains the stored choice in
    // `organizationInfo`, which then has no matching entry.
    user.Organizations = user.Organizations.filter(({ ID }: { ID: string }) => ID !== id)
    localStorage.LoginUserInfo_stor = JSON.stringify(user)
  }, ID)
  await openTab(page, '首页')
  // Changing localStorage doesn't touch what the running app holds in memory, so it has to start
  // again. It should then fall back to the first organisation.
  await page.reload()
  await visibleElement(page, `.bar .name:has-text("${company}")`).waitFor()
})

test('a reminder is listed on the day on which it starts, which the calendar then shows, and can be deleted there', async () => {
  const page = await newPhonePage()
  await logIn(page, 'site', 'OA')
  await openTab(page, '日程')
  const month = await visibleElement(page, '.calendar h2').innerText()
  // If the heading begins with 2025, this is 2026. The rest of the heading is reused below to
  // expect the same month one year later.
  const nextYear = String(Number(month.slice(0, 4)) + 1)
  await tap(page, '[aria-label=添加日程]')
  await page.locator('.van-dialog textarea').fill('年度安全会')
  // The end moves with the start.
  await page.locator('.van-dialog .van-field', { hasText: '开始时间' }).tap()
  await visibleElement(page, `.van-picker li :text-is("${nextYear}年")`).tap()
  await tap(page, '.van-picker__confirm')
  await page.locator('.van-dialog__confirm').tap()
  // The new heading proves that the calendar has moved to the day of the reminder, without which
  // the list wouldn't show it.
  await visibleElement(page, `.calendar h2:text-is("${nextYear}${month.slice(4)}")`).waitFor()
  await tap(page, 'main article:has-text("年度安全会") button:text-is("删除")')
  await agree(page)
  await visibleElement(page, '.none:has-text("当天没有日程")').waitFor()
})

/** The buttons that lead from the project list of a business line to its stages. */
const ways: Record<string, string[]> = {
  传统造价咨询: ['更多'],
  项目进度控制: ['进入项目', '更多'],
  招标代理: ['进入项目', '更多'],
  投标项目: ['进入项目', '更多'],
  投资咨询: ['更多'],
  监理项目: [],
  全过程造价编审: ['进入项目']
}

test('each business line opens its projects, their stages and pages, with the project that was tapped', async () => {
  const page = await newPhonePage()
  await logIn(page, 'boss', 'OA')
  await openTab(page, '项目')

  /** Opens the first and the last match, and returns each time. */
  async function openSome(selector: string) {
    await visibleElement(page, selector).waitFor()
    // The address is both the page to return to and the source of the project's ID.
    const place = await address(page)
    // The fallback is a word and not an empty text, because every address contains an empty text
    // and the check below would then pass without a project.
    const project = /ProjectInfo_ID=[^&]+/.exec(place)?.[0] ?? 'none'
    // The locator is evaluated anew at each use, so that `last()` is found again after the page
    // was left and reopened. A single match is simply opened twice.
    const all = page.locator(selector).filter({ visible: true })
    for (const one of [all.first(), all.last()]) {
      await one.tap()
      await expect.poll(() => address(page)).not.toBe(place)
      expect(await address(page)).toContain(project)
      await page.goBack()
      // The next tap has to wait until the page is back, or it would land on the one being left.
      await expect.poll(() => address(page)).toBe(place)
    }
  }

  for (const [line, way] of Object.entries(ways)) {
    await tap(page, '.bar .name')
    await visibleElement(page, '.drop').getByText(line, { exact: true }).tap()
    // The list must have closed before a card is tapped, as it could still cover it.
    await expect.poll(() => page.locator('.drop').filter({ visible: true }).count()).toBe(0)
    await tap(page, 'main .card:has(h2)')
    if (way.includes('进入项目')) await visibleElement(page, '.bar').getByText('进入项目').tap()
    await openSome('.menu button')
    if (way.includes('更多')) {
      await tap(page, 'h2 a:text("更多")')
      await openSome('.steps button')
    }
    // One step back for the card, and one for each entry of `way`: three for 招标代理, but only one
    // for 监理项目. `openSome` has already undone its own steps.
    for (const _ of [line, ...way]) await page.goBack()
    await visibleElement(page, '.van-search').waitFor()
  }
})

test('a message opens its approval, stage or record in the right project, and updates the number of unread messages', async () => {
  const page = await newPhonePage()
  await logIn(page, 'boss', 'OA')
  // Waits for the number to arrive. Until then `bell` may give NaN, which is not greater than 3
  // either.
  await expect.poll(() => bell(page)).toBeGreaterThan(3)
  const before = await bell(page)
  // The bell counts the messages of the chosen organisation.
  await openOrganisation(page, subsidiary)
  await expect.poll(() => bell(page)).toBeLessThan(before)
  const ofSubsidiary = await bell(page)
  await tap(page, '[aria-label=通知]')
  const message = (text: string) => visibleElement(page, 'main').locator('.card', { hasText: text }).first()
  await expect.poll(() => page.locator('main .card b').count()).toBeGreaterThan(0)
  // `every` is true for an empty list, so the poll above first waits for a message.
  expect((await page.locator('main .card b').filter({ visible: true }).allTextContents()).every(name => name.startsWith('梧桐湾'))).toBe(
    true
  )
  await message('梧桐湾片区道路工程预算').tap()
  await expect.poll(() => address(page)).toContain('projectName=梧桐湾片区道路工程预算')
  await page.goBack()
  await page.goBack()

  await openOrganisation(page, company)
  await expect.poll(() => bell(page)).toBeGreaterThan(ofSubsidiary)
  const { ID } = await readStored<{ ID: string }>(page, 'organizationInfo')
  // Asks the server anew at each call, because the number falls as messages are read.
  const atServer = () => fetchApi<number>(page, `SystemNotice/GetCountByUserID?where=1=1&IsOrz=true&isRead=false&take=500&WorkNav_ID=${ID}`)
  // This number arrives when the user has already read a message.
  const [released, release] = holdBack()
  // The request goes to the server at once, and only the delivery of the response waits for
  // `release`. The page thus receives a number that was counted for an earlier state.
  const late = async (route: Route) => {
    const response = await route.fetch()
    await released
    await route.fulfill({ response })
  }
  // Only one count is held back. Later ones reach the page as usual.
  await page.route('**/GetCountByUserID*', late, { times: 1 })
  // Listening starts before the action, or a quick request could be missed. The same holds for
  // `arrived` and `release` below.
  const counting = page.waitForRequest('**/GetCountByUserID*')
  await lockAndUnlock(page)
  await counting
  await tap(page, '[aria-label=通知]')
  await message('请审批').tap()
  await visibleElement(page, 'h1 :text-is("流程审核")').waitFor()
  await visibleElement(page, 'main').getByText('模板名称').waitFor()
  const arrived = page.waitForResponse('**/GetCountByUserID*')
  release()
  await arrived
  await page.goBack()
  // A match such as ['12'] becomes 12, and a label without a number gives null and so 0.
  const waiting = async () => Number(/\d+/.exec(await visibleElement(page, '.van-tab').innerText()))
  // Both numbers are read again in each round, so the order in which page and server change
  // doesn't matter.
  await expect.poll(async () => (await waiting()) - (await atServer())).toBe(0)
  await openListed(page, '提交了旁站记录')
  await expect.poll(() => address(page)).toContain('/pages/WorkSpace/ProjectSideStation/Detail')
  await visibleElement(page, 'main').getByText('监理人员').waitFor()
  await page.goBack()
  await page.goBack()
  // The bell stops at 99, so 120 unread messages at the server also count as 99 here.
  await expect.poll(async () => (await bell(page)) - Math.min(await atServer(), 99)).toBe(0)
})

// The first user sends the reminder, and the second one, who is logged in on a page of their own,
// has to receive it.
test('the person responsible for a late stage is reminded, and a step is reset if saving it fails', async () => {
  const [page, other] = [await newPhonePage(), await newPhonePage()]
  await logIn(page, 'admin', 'OA')
  await logIn(other, 'boss', 'OA')
  await openTab(page, '项目')
  await page.fill('.van-search input', '北苑人才公寓精装修')
  await tap(page, '.van-search__action')
  await visibleElement(page, 'main .card h2:text("北苑")').tap()
  await tap(page, '.menu button:has-text("项目进度")')
  await visibleElement(page, '.steps li').waitFor()
  await page.locator('.steps li', { hasText: '李慧敏' }).getByText('催办').tap()
  await agree(page)
  await waitForToast(page, '催办成功！')
  await page.goBack()

  await tap(page, '.menu button:has-text("任务进度")')
  await tap(page, '.bar .link')
  const step = visibleElement(page, 'main').locator('button.well').last()
  const asBefore = await step.textContent()
  // Only this request fails. The app has to show the `Message` of the response and undo the step.
  await page.route('**/ParamUpdate', route => route.fulfill({ status: 500, json: { Message: '该任务已锁定' } }))
  await step.tap()
  await waitForToast(page, '该任务已锁定')
  await expect.poll(() => step.textContent()).toBe(asBefore)
  await page.unroute('**/ParamUpdate')
  await step.tap()
  await waitForToast(page, '保存成功')
  // The same tap works once the server accepts it, so the unchanged text above was due to the
  // failure.
  await expect.poll(() => step.textContent()).not.toBe(asBefore)

  await tap(other, '[aria-label=通知]')
  await tap(other, 'main .card:has-text("催办"):has-text("北苑人才公寓精装修")')
  await expect.poll(() => address(other)).toContain('/pagesOA/WorkSpace/FormalReport/FormalReport?')
})
