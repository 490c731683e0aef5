import type { BrowserContext, CDPSession, Page } from 'playwright-core'
import { launchBrowser, phone } from '../tests/browser'
import { serveSite } from '../tests/site'
import { judge } from './meter'

/** One bar of signal: milliseconds, and 700 kbit/s in bytes. */
const SLOW = { latency: 300, downloadThroughput: 87_500, uploadThroughput: 87_500 }
/** Only round trips count. */
const FAR = { latency: 1000, downloadThroughput: -1, uploadThroughput: -1 }
const LOCAL = { latency: 0, downloadThroughput: -1, uploadThroughput: -1 }
/** How much slower than this machine a cheap phone is */
const SLOWDOWN = 6
/** What typing a name and a password, or looking over a page, takes */
const READING = 5000

/** Measures what users wait for with one bar of signal, each beside the same with all code in the browser's cache. */
async function benchNetwork(): Promise<void> {
  const { url, close } = await serveSite()
  const browser = await launchBrowser()
  try {
    const context = await browser.newContext(phone)
    const first = await spendDay(await newPhone(context, url))
    // Another project, whose pictures are as new as the first one's were
    const next = await spendDay(await newPhone(context, url), 1)
    const same = 'times the same with all code cached'
    console.log(`First login to the first list: ${judge(first.list / next.list, 1.2, same)}`)
    console.log(`A project to its charts: ${judge(first.charts / next.charts, 1.2, same)}`)
    console.log(`A page opened for the first time: ${judge(first.opened / first.again, 1.15, 'times the second')}`)
    console.log(`Icons on the second day: ${judge(next.icons, 0, 'requests')}`)
    console.log(`A small model: ${judge(next.model / next.ideal, 1.5, 'times its download and opening it without a network')}`)
    console.log(`A form until its fields are filled: ${judge(await openForm(await newPhone(context, url, FAR, 1)), 2, 'round trips')}`)
  } finally {
    await browser.close()
    close()
  }
}

interface Phone {
  page: Page
  devtools: CDPSession
}
async function newPhone(context: BrowserContext, url: string, line = SLOW, rate = SLOWDOWN): Promise<Phone> {
  const page = await context.newPage()
  // tsx gives functions their names by a helper that the page has to know.
  await page.addInitScript('globalThis.__name = named => named')
  const devtools = await context.newCDPSession(page)
  await devtools.send('Network.enable')
  await devtools.send('Network.emulateNetworkConditions', { offline: false, ...line })
  await devtools.send('Emulation.setCPUThrottlingRate', { rate })
  await page.goto(url)
  await page.evaluate(() => localStorage.clear())
  await page.reload()
  return { page, devtools }
}

/** Taps, and tells how long it takes until something shows. */
async function time(page: Page, tapped: string, shown: string, nth = 0): Promise<number> {
  const start = performance.now()
  await page.locator(tapped).filter({ visible: true }).nth(nth).tap()
  await page.locator(shown).filter({ visible: true }).first().waitFor()
  const took = performance.now() - start
  await page.waitForTimeout(READING)
  return took
}

async function logIn(page: Page): Promise<number> {
  await page.fill('[placeholder=请输入姓名]', 'site')
  await page.fill('[placeholder=请输入密码]', 'demo123')
  await page.waitForTimeout(READING)
  return time(page, 'button:has-text("登 录")', 'main .card')
}

/** From the login to a list, and on to a model. */
async function spendDay(phone: Phone, project = 0) {
  const { page, devtools } = phone
  const icons = countIcons(devtools)
  const list = await logIn(page)
  const charts = await time(page, 'main .card', 'svg text', project)
  const station = '.menu button:has-text("旁站")'
  const opened = await time(page, station, 'a.card')
  await page.goBack()
  const again = await time(page, station, 'a.card')
  await page.goBack()
  await time(page, '.van-tabbar-item:has-text("工作菜单")', '.menu button')
  const count = icons()
  return { list, charts, opened, again, icons: count, ...(await openModel(phone)) }
}

/** Counts the images of the app itself that come over the network. */
function countIcons(devtools: CDPSession): () => number {
  const images = new Set<string>()
  let count = 0
  devtools.on('Network.requestWillBeSent', ({ requestId, type, request }) => {
    if (type === 'Image' && !request.url.includes('/api/')) images.add(requestId)
  })
  devtools.on('Network.loadingFinished', ({ requestId, encodedDataLength }) => {
    if (encodedDataLength && images.has(requestId)) count++
  })
  return () => count
}

/** From the tap on a model to its tools; and the least that this can take: its download, and the same with all files at hand. */
async function openModel({ page, devtools }: Phone): Promise<{ model: number; ideal: number }> {
  await time(page, '.menu button:has-text("模型目录")', 'button.card')
  const files: string[] = []
  page.on('request', request => /\/ExporterTools\//.test(request.url()) && files.push(request.url()))
  const open = async () => {
    const start = performance.now()
    await page.locator('button.card', { hasText: '综合楼全专业模型' }).tap()
    const frame = await (await page.waitForSelector('iframe')).contentFrame()
    await frame?.waitForSelector('nav.tools')
    return performance.now() - start
  }
  const model = await open()
  const download = await page.evaluate(
    async ([list = '', ...parts]) => {
      const load = async (file: string) => (await fetch(file, { cache: 'no-store' })).arrayBuffer()
      const start = performance.now()
      await load(list)
      await Promise.all(parts.map(load))
      return performance.now() - start
    },
    [...new Set(files)]
  )
  await page.goBack()
  await devtools.send('Network.emulateNetworkConditions', { offline: false, ...LOCAL })
  return { model, ideal: download + (await open()) }
}

/** The number of round trips from the tap on 添加 until nothing more comes. */
async function openForm({ page }: Phone): Promise<number> {
  await logIn(page)
  await time(page, 'main .card', 'svg text')
  await time(page, '.menu button:has-text("旁站")', 'a.card')
  let last = 0
  page.on('response', () => {
    last = performance.now()
  })
  const start = performance.now()
  await time(page, 'header [aria-label=添加], header [aria-label=增加], .add', 'form, .van-field')
  return Math.round((last - start) / FAR.latency)
}

await benchNetwork()
