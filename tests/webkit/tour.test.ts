/** A supervisor's day with the installed app on the oldest iPhone that it supports. A part of it is compared with Chromium. */
import { setTimeout as wait } from 'node:timers/promises'
import { afterAll, expect, inject, test } from 'vitest'
import { deleteNewBuiltIns } from '../browser'
import { type Engine, startChromium } from './engines'
import { startIPhone } from './iphone'
import { functions, isModelDrawn, lastPlayed, releaseRecorder, use } from './page'

/** Runs before the app. */
const script = `${functions}
${deleteNewBuiltIns}
prepare()
if (!navigator.userAgent.includes('Chrome')) {
  deleteNewBuiltIns()
  addOldStyles()
}`
const [iphone, chromium] = await Promise.all([
  startIPhone(inject('installed') ?? '', inject('url'), script),
  startChromium(inject('url'), script)
])
afterAll(() => Promise.all([iphone.close(), chromium.close()]))

/** Returns what a user does with the app, and the texts that stood on the page at each tap. */
function createUser(engine: Engine) {
  const texts: Record<string, string[]> = {}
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
  const type = (selector: string, text: string) => until(use, selector, '', text)
  return {
    texts,
    until,
    tap,
    type,
    /** The app has just been opened. */
    async logIn(name: string, mode: string): Promise<void> {
      await tap('.picks *', mode)
      await type('[placeholder=请输入姓名]', name)
      await type('[placeholder=请输入密码]', 'demo123')
      await tap('button', '登 录')
    },
    async openProject(): Promise<void> {
      await tap('.card', '临溪新城文化艺术中心')
      await tap('.van-tabbar-item', '工作菜单')
    }
  }
}

/** Returns the texts that stood on the page at each tap, and the errors of the app. */
async function tour(engine: Engine, number: number) {
  // Both tours run at the same time, and each must find its own record.
  const record = `止水钢板${number}`
  const { texts, until, tap, type, logIn, openProject } = createUser(engine)
  await engine.open()
  await logIn('site', '全咨')
  await openProject()
  await tap('.menu button', '平行检验')
  await tap('a[aria-label=添加]')
  await type('.van-field input', record)
  await tap('.van-field button[aria-label^=添加]')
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
  const errors = await engine.evaluate('errors')

  await engine.open()
  await logIn('boss', 'OA')
  await tap('.menu button', '项目审批管理')
  await tap('a.card', record)
  await tap('.dock button:last-child', '同意')
  await tap('.van-dialog__confirm')
  await tap('.steps li', '通过')
  return { texts, errors: [errors, await engine.evaluate('errors')].flat() }
}

test('menus, forms and dialogs look the same on iPhones, and no script fails there', async () => {
  const [app, other] = await Promise.all([iphone, chromium].map(tour))
  expect(app?.errors).toEqual([])
  expect(app?.texts).toEqual(other?.texts)
  const narrow = Object.values(app?.texts ?? {}).flatMap(texts => texts.filter(text => /^.{1,6}: 2/.test(text)))
  expect(narrow, 'six characters fit on one line of a menu').toEqual([])
})

test('on an iPhone, swipes go back, voice notes can be played, and files without a preview open in other applications', async () => {
  const { until, tap, type, logIn, openProject } = createUser(iphone)
  await iphone.open()
  const { phone } = iphone
  // An iPhone's apps can't be left by a swipe.
  await phone.swipeBack()
  await logIn('site', '全咨')
  await tap('.van-tabbar-item', '项目')
  await phone.swipeBack()
  expect(await iphone.evaluate('document.querySelector(".van-dialog")?.textContent')).toBeFalsy()
  await openProject()

  await tap('.menu button', '现场动态')
  await tap('a', '写点什么')
  await type('textarea', '底板浇筑完成')
  await tap('.file', '录音')
  await tap('[aria-label=长按录音]')
  await until(releaseRecorder)
  await tap('[aria-label=确定]')
  await tap('button', '发表')
  await tap('.file button', '录音2')
  const sound = await fetch(await until(lastPlayed))
  expect(sound.headers.get('Content-Type')).toBe('audio/mp4')
  await phone.swipeBack()

  await tap('.menu button', '项目资料')
  await iphone.evaluate('photoName = "总平面图.dwg"')
  await tap('[aria-label=添加]')
  await tap('button', '上传文件')
  for (const name of ['总平面图', '工程联系单']) {
    await tap('.doc button', name)
    await expect.poll(() => phone.opened.at(-1)).toContain(name)
  }
  await phone.swipeBack()

  await tap('.van-tabbar-item', '首页')
  phone.denied.push('camera')
  await tap('[aria-label=扫一扫]')
  await tap('.van-dialog__cancel')
  phone.denied.pop()
  phone.user.scanCode = async () => '100003'
  await tap('[aria-label=扫一扫]')
  await tap('a.card', '项目经理安全责任考核')
  expect(await iphone.evaluate('errors')).toEqual([])
})
