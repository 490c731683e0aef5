/*
 * Checks that the app works for people who rely on a screen reader, a keyboard or large touch
 * targets. `findViolations` runs axe and two checks of its own on the page as it stands, and
 * returns one line of text for each finding. The first test walks through the app, collects these
 * lines from page after page and compares them with nothing only at its end, so one run reports
 * all of them. The other tests find elements mostly by role and accessible name, so a lost label
 * makes them time out.
 */
import { readFileSync } from 'node:fs'
import type { AxeResults, RunOptions } from 'axe-core'
import type { Page } from 'playwright-core'
import { expect, inject, test } from 'vitest'
import { logIn, newPhonePage, tap, visibleElement } from './login'
import { field, logInAndOpen, openMenuEntry, tapButton, waitForTitle } from './records'

/**
 * Read as text because it is evaluated inside the tested pages, where it defines `window.axe`.
 */
const axe = readFileSync(new URL('../node_modules/axe-core/axe.min.js', import.meta.url), 'utf8')

/** Rules that don't apply. Landmarks let users skip parts of long pages; the app's pages are short and have a name. */
const options: RunOptions = { resultTypes: ['violations'], rules: { region: { enabled: false } } }

/** Returns a line for each element that violates a rule, in either theme. */
async function findViolations(page: Page, name: string): Promise<string[]> {
  // The locator is resolved again until it matches nothing. When one busy element disappears, the
  // next visible one takes its place, so this waits for the last of them. A page without any
  // passes at once.
  await page.locator('[aria-busy=true]').filter({ visible: true }).first().waitFor({ state: 'detached' })
  // axe examines the content of an iframe only if its script runs there too. The script is lost
  // when a document is replaced, so each check adds it again.
  for (const frame of page.frames()) await frame.evaluate(axe)
  // A violation that reads the same in both themes is listed once.
  const found = new Set<string>()
  for (const theme of ['', 'dark']) {
    // The callback runs in the browser and can't see the variables of the test, so the theme and
    // the options are passed as an argument.
    const { violations } = await page.evaluate(
      async ([theme, options]) => {
        const { dataset } = document.documentElement
        const before = dataset.theme
        dataset.theme = theme
        const { axe } = window as unknown as { axe: { run(options: RunOptions): Promise<AxeResults> } }
        const results = await axe.run(options)
        dataset.theme = before
        return results
      },
      [theme, options] as const
    )
    // The first line of axe's summary is only a heading such as "Fix any of the following:", so it
    // is dropped and the reasons below it are joined to one line.
    for (const { id, nodes } of violations)
      for (const { html, failureSummary = '' } of nodes)
        found.add(`${name}: ${id}: ${html.slice(0, 200)}\n  ${failureSummary.split('\n').slice(1).join(' ').trim()}`)
  }
  const fields = page.locator('input, textarea').filter({ visible: true })
  // The computed size is in pixels: "15.5px" becomes 15.5 and is reported, "16px" passes.
  const sizes = await fields.evaluateAll(all => all.map(field => Number.parseFloat(getComputedStyle(field).fontSize)))
  if (sizes.some(size => size < 16)) found.add(`${name}: iPhones zoom into a field with letters below 16 px`)
  // Users with gloves tap a finger's width beside a small box.
  const boxes = page.locator('[role=checkbox], [role=radio]').filter({ visible: true })
  const isTooSmall = await boxes.evaluateAll(all =>
    all.some(box => {
      // Measures the drawn icon if there is one, since the box itself may be as wide as its label.
      const { left, top, width, height } = (box.querySelector('[class$=icon], [class*="icon "]') ?? box).getBoundingClientRect()
      // An icon of 20 × 20 px at (16, 300) has its centre at (26, 310). The points (26, 290) and
      // (26, 330) must then both hit the box or something inside it.
      const [x, y] = [left + width / 2, top + height / 2]
      // `elementFromPoint` returns null outside the window, and whatever lies on top inside it.
      // Boxes near the upper and lower edge would fail for that reason alone, so they are left
      // out. In a window 800 px high, centres between 80 and 680 count.
      const isInView = y > 80 && y < innerHeight - 120
      return isInView && ![-20, 20].every(by => box.contains(document.elementFromPoint(x, y + by)))
    })
  )
  if (isTooSmall) found.add(`${name}: a checkbox is hard to tap`)
  return [...found]
}

test('a page of each shape passes the accessibility checks in both themes', async () => {
  const found: string[] = []
  // `check`, `backTo` and `open` read this variable when they are called, so they follow when the
  // second user's page replaces the first.
  let page = await newPhonePage()
  const check = async (name: string) => found.push(...(await findViolations(page, name)))
  const backTo = async (name: string) => {
    await page.goBack()
    await waitForTitle(page, name)
  }
  const open = async (entry: string) => {
    await openMenuEntry(page, entry)
    await waitForTitle(page, entry)
  }

  await page.goto(inject('url'))
  await check('login')
  await logIn(page, 'site', 'OA')
  await visibleElement(page, 'main .card').waitFor()
  await check('office home')

  page = await newPhonePage()
  await logIn(page, 'boss')
  await visibleElement(page, 'main .card').waitFor()
  await check('projects')
  await tap(page, '.card:has-text("临溪新城文化艺术中心")')
  await visibleElement(page, 'main .menu').waitFor()
  await check('project home')
  await tap(page, '.van-tabbar-item:has-text("审批")')
  await tap(page, 'main a.card')
  await visibleElement(page, '.steps').waitFor()
  await check('approval')
  await page.goBack()
  await tap(page, '.van-tabbar-item:has-text("工作菜单")')
  await waitForTitle(page, '工作菜单')
  await check('menu')

  await open('平行检验')
  await check('list')
  await tap(page, 'a[aria-label=添加]')
  await check('form')
  await field(page, '日期').tap()
  // Without this, axe could run before the picker has opened.
  await page.getByRole('spinbutton').first().waitFor()
  await check('form with a picker')
  // The back key closes an open overlay before it leaves a page, so the picker must be gone for
  // `backTo` to reach the list.
  await tapButton(page, '取消')
  await backTo('平行检验')
  await tap(page, 'main .card')
  await waitForTitle(page, '平行检验详情')
  await check('detail')
  await backTo('平行检验')
  await backTo('工作菜单')

  await open('施工计划')
  await check('plan')
  await backTo('工作菜单')
  await open('项目资料')
  await check('documents')
  await backTo('工作菜单')

  await openMenuEntry(page, '模型目录')
  await page.getByText('综合楼全专业模型').tap()
  // The viewer fills its iframe by itself, and the wait for busy elements looks only at the outer
  // document.
  await page.frameLocator('iframe').locator('nav.tools').waitFor()
  await check('viewer')

  expect(found.join('\n')).toBe('')
})

test('a record is created, approved and found again by the names and roles that a screen reader reads', async () => {
  // Fills in the login by role and name as well, so its labels are part of the test.
  const enter = async (user: string) => {
    const page = await newPhonePage()
    await page.goto(inject('url'))
    await page.getByRole('button', { name: '全咨' }).tap()
    await page.getByRole('textbox', { name: '请输入姓名' }).fill(user)
    await page.getByRole('textbox', { name: '请输入密码' }).fill('demo123')
    await page.getByRole('button', { name: '登 录' }).tap()
    await page.getByRole('button', { name: '临溪新城文化艺术中心' }).first().tap()
    return page
  }
  const site = await enter('site')
  await site.getByRole('tab', { name: '工作菜单' }).tap()
  // Names match by substring unless `exact` is set.
  await site.getByRole('button', { name: '旁站', exact: true }).tap()
  await site.getByRole('link', { name: '添加' }).tap()
  await site.getByRole('textbox', { name: '工程名称' }).fill('人防门框安装')
  await site.getByRole('button', { name: '选择开始时间' }).tap()
  const dialog = site.getByRole('dialog', { name: '开始时间' })
  const year = dialog.getByRole('spinbutton', { name: '年' })
  // `parseInt` stops at the first character that isn't a digit, so a unit after the year does no
  // harm. From 2024, the arrow key must lead to "2025-" in the form.
  const chosen = Number.parseInt((await year.getAttribute('aria-valuetext')) ?? '', 10)
  await year.press('ArrowUp')
  await dialog.getByRole('button', { name: '确认' }).tap()
  await site
    .getByRole('group', { name: '开始时间' })
    .getByText(`${chosen + 1}-`)
    .waitFor()
  await site.getByRole('button', { name: '添加', exact: true }).last().tap()

  await site.getByRole('link', { name: '人防门框安装' }).tap()
  await site.getByRole('button', { name: '发起审批' }).tap()
  await site.getByRole('dialog', { name: '发起审批' }).getByRole('button', { name: '确定' }).tap()
  // The state is part of the link's name, so it can be heard and not only seen.
  await site.getByRole('link', { name: '审核中 人防门框安装' }).waitFor()

  const boss = await enter('boss')
  await boss.getByRole('tab', { name: '审批' }).tap()
  await boss.getByRole('link', { name: '人防门框安装' }).tap()
  await boss.getByRole('button', { name: '同意' }).tap()
  // The button on the page has the same name, hence the search within the dialog.
  await boss.getByRole('dialog').getByRole('button', { name: '同意' }).tap()
  // The button has disappeared with the task. Without the focus, a screen reader would lose its place.
  await boss.getByRole('button', { name: '同意' }).waitFor({ state: 'detached' })
  await boss.locator('.page:focus').waitFor()

  await boss.getByRole('button', { name: '返回' }).tap()
  await boss.getByRole('button', { name: '我已处理' }).tap()
  await boss.getByRole('searchbox').fill('人防门框')
  await boss.getByRole('button', { name: '搜索' }).tap()
  // The number of results must be announced in a status region. The search uses only the beginning
  // of the name and must find this one record.
  await boss.getByRole('status').getByText('找到1条').waitFor()
  await boss.getByRole('link', { name: '人防门框安装' }).waitFor()
})

test('with a keyboard, a picker covers its form, Esc closes only the picker, and the focus returns', async () => {
  const page = await logInAndOpen('安全质量问题')
  await tap(page, 'a[aria-label=添加]')
  await page.getByRole('button', { name: '安全', exact: true }).last().press('Enter')
  const opener = page.getByRole('button', { name: '选择关联危险源' })
  // `press` focuses the button first. That is the place to which the focus has to return at the
  // end.
  await opener.press('Enter')
  const picker = page.getByRole('dialog')
  await picker.getByRole('searchbox').fill('塔式起重机')
  // The results have arrived, so the picker is fully open when the docks outside it are counted.
  await picker.getByRole('status').getByText('找到').waitFor()
  // Also when the picker opens for the first time
  expect(await page.locator('.page:not(.under) .dock:not([role=dialog] *, [inert], [inert] *)').count()).toBe(0)
  await page.keyboard.press('Escape')
  await picker.waitFor({ state: 'hidden' })
  await page.locator('[aria-label=选择关联危险源]:focus').waitFor()
})
