/** A short tour of the app in WebKit, which plays the oldest iPhone that the app supports, compared with the same tour in Chromium. */
import { setTimeout as wait } from 'node:timers/promises'
import { afterAll, expect, test } from 'vitest'
import { deleteNewBuiltIns } from '../browser'
import { serveSite } from '../site'
import { type Engine, startChromium, startWebKit } from './engines'
import { functions, isModelDrawn, use } from './page'

/** Runs before the app. */
const script = `${functions}
${deleteNewBuiltIns}
prepare()
if (!navigator.userAgent.includes('Chrome')) {
  deleteNewBuiltIns()
  addOldStyles()
}`
const site = await serveSite({
  name: 'prepare',
  transformIndexHtml: () => [{ tag: 'script', children: script, injectTo: 'head-prepend' }]
})
const engines = await Promise.all([startWebKit(), startChromium()])
afterAll(async () => {
  for (const { close } of [...engines, site]) await close()
})

/** Returns the texts that stood on the page at each tap, and the errors of the app. */
async function tour(engine: Engine, number: number) {
  // Both tours run at the same time, and each must find its own record.
  const record = `止水钢板${number}`
  const texts: Record<string, string[]> = {}
  const errors: string[] = []
  /** Calls a function in the page until it returns something. */
  async function until<A extends unknown[], T>(work: (...args: A) => T, ...args: A): Promise<NonNullable<T>> {
    const call = `${work.name}(...${JSON.stringify(args)})`
    for (const end = Date.now() + 30_000; Date.now() < end; await wait(100)) {
      const result = await engine.evaluate(call)
      if (result) return result as NonNullable<T>
    }
    throw new Error(`${call} failed. Errors: ${await engine.evaluate('errors')}. Page: ${await engine.evaluate('describePage()')}`)
  }
  async function tap(selector: string, text = ''): Promise<void> {
    texts[`${selector} ${text.replace(/\d/, '0')}`] = await until(use, selector, text)
  }
  async function logIn(name: string, mode: string): Promise<void> {
    await engine.open(`${site.url}?${name}`)
    await tap('.picks *', mode)
    await until(use, '[placeholder=请输入姓名]', '', name)
    await until(use, '[placeholder=请输入密码]', '', 'demo123')
    await tap('button', '登 录')
  }
  async function logOut(): Promise<void> {
    errors.push(...((await engine.evaluate('errors')) as string[]))
    await engine.evaluate('localStorage.clear()')
  }

  await logIn('site', '全咨')
  await tap('.card', '临溪新城文化艺术中心')
  await tap('.van-tabbar-item', '工作菜单')
  await tap('.menu button', '平行检验')
  await tap('a[aria-label=添加]')
  await until(use, '.van-field input', '', record)
  await tap('.van-field button[aria-label=添加]')
  await tap('button', '从相册选择')
  // The first photo opens the page of its watermark.
  await tap('.dock button', '确定')
  await tap('.dock button', '添加')
  await tap('a.card', record)
  await tap('.dock button', '发起审批')
  await tap('.van-dialog__confirm')
  await tap('[aria-label=返回]')
  await tap('.menu button', '模型目录')
  await tap('main button', '综合楼全专业模型')
  await until(isModelDrawn)
  await logOut()

  await logIn('boss', 'OA')
  await tap('.menu button', '项目审批管理')
  await tap('a.card', record)
  await tap('.dock button:last-child', '同意')
  await tap('.van-dialog__confirm')
  await tap('.steps li', '通过')
  await logOut()
  return { texts, errors }
}

test('menus, forms and dialogs look the same on iPhones, and no script fails there', async () => {
  const [iphone, other] = await Promise.all(engines.map(tour))
  expect(iphone?.errors).toEqual([])
  expect(iphone?.texts).toEqual(other?.texts)
  const narrow = Object.values(iphone?.texts ?? {}).flatMap(texts => texts.filter(text => /^.{1,6}: 2/.test(text)))
  expect(narrow, 'six characters fit on one line of a menu').toEqual([])
})
