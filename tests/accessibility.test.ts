import { readFileSync } from 'node:fs'
import type { AxeResults, RunOptions } from 'axe-core'
import type { Page } from 'playwright-core'
import { expect, inject, test } from 'vitest'
import { logIn, newPhonePage, tap, visibleElement } from './login'
import { choose, field, tapButton, title } from './records'

const axe = readFileSync(new URL('../node_modules/axe-core/axe.min.js', import.meta.url), 'utf8')

/** Returns a line for each element that violates a rule, in either theme. */
async function violations(page: Page, name: string): Promise<string[]> {
  await page.locator('[aria-busy=true]').filter({ visible: true }).first().waitFor({ state: 'detached' })
  for (const frame of page.frames()) await frame.evaluate(axe)
  const found = new Set<string>()
  for (const theme of ['', 'dark']) {
    const results = await page.evaluate(async theme => {
      const { dataset } = document.documentElement
      const before = dataset.theme
      dataset.theme = theme
      const { run } = (window as unknown as { axe: { run(options: RunOptions): Promise<AxeResults> } }).axe
      const results = await run({ resultTypes: ['violations'], rules: { region: { enabled: false } } })
      dataset.theme = before
      return results
    }, theme)
    for (const { id, nodes } of results.violations)
      for (const { html, failureSummary = '' } of nodes)
        found.add(`${name}: ${id}: ${html.slice(0, 200)}\n  ${failureSummary.split('\n').slice(1).join(' ').trim()}`)
  }
  return [...found]
}

test('a page of each shape passes the accessibility checks in both themes', async () => {
  const found: string[] = []
  let page = await newPhonePage()
  const check = async (name: string) => found.push(...(await violations(page, name)))
  const backTo = async (name: string) => {
    await page.goBack()
    await title(page, name)
  }
  const open = async (entry: string, content: string) => {
    await choose(page, entry)
    await visibleElement(page, content).waitFor()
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
  await title(page, '工作菜单')
  await check('menu')

  await open('平行检验', 'main .card')
  await check('list')
  await tap(page, 'a[aria-label=添加]')
  await check('form')
  await field(page, '日期').tap()
  await page.getByRole('spinbutton').first().waitFor()
  await check('form with a picker')
  await tapButton(page, '取消')
  await backTo('平行检验')
  await tap(page, 'main .card')
  await title(page, '平行检验详情')
  await check('detail')
  await backTo('平行检验')
  await backTo('工作菜单')

  await open('施工计划', 'main .card')
  await check('plan')
  await backTo('工作菜单')
  await open('项目资料', 'main .card')
  await check('documents')
  await backTo('工作菜单')

  await open('模型目录', 'main .card')
  await page.getByText('综合楼全专业模型').tap()
  await page.frameLocator('iframe').locator('nav.tools').waitFor()
  await check('viewer')

  expect(found.join('\n')).toBe('')
})
