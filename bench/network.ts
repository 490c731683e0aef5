import type { BrowserContext, CDPSession, Page } from 'playwright-core'
import { launchBrowser, phone } from '../tests/browser'
import { serveSite } from '../tests/site'
import { formatResult, median } from './meter'

/** A weak signal: latency in milliseconds, throughput in bytes per second (700 kbit/s). */
const SLOW = { latency: 300, downloadThroughput: 87_500, uploadThroughput: 87_500 }
/** A connection on which only round trips take time. */
const FAR = { latency: 1000, downloadThroughput: -1, uploadThroughput: -1 }
const LOCAL = { latency: 0, downloadThroughput: -1, uploadThroughput: -1 }
/** How much slower a cheap phone is than this machine */
const SLOWDOWN = 6
/** The time in which a user types name and password, or reads a page, in milliseconds */
const READING = 5000

/** The number of phones that run the same steps in parallel. Any of them can be slow by chance, so the median counts. */
const PHONES = 5

/** Measures waiting times with a weak signal, each compared with the same steps when all code is cached. */
async function benchNetwork(): Promise<void> {
  const { url, close } = await serveSite()
  const browser = await launchBrowser()
  try {
    const contexts = await Promise.all(Array.from({ length: PHONES }, () => browser.newContext(phone)))
    const spendDays = async (project: number) =>
      typicalDay(await Promise.all(contexts.map(async context => spendDay(await newPhone(context, url), project))))
    const first = await spendDays(0)
    // Another project, because the pictures of the first one are cached now
    const next = await spendDays(1)
    const same = 'times the same with all code cached'
    console.log(`First login to the first list: ${formatResult(first.list / next.list, 1.2, same)}`)
    console.log(`A project to its charts: ${formatResult(first.charts / next.charts, 1.2, same)}`)
    console.log(`A page opened for the first time: ${formatResult(first.opened / first.again, 1.15, 'times the second')}`)
    console.log(`Icons on the second day: ${formatResult(next.icons, 0, 'requests')}`)
    console.log(`A small model: ${formatResult(next.model / next.ideal, 1.5, 'times its download and opening it without a network')}`)
    const trips = await openForm(await newPhone(contexts[0] as BrowserContext, url, FAR, 1))
    console.log(`A form until its fields are filled: ${formatResult(trips, 2, 'round trips')}`)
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
  // tsx adds a call of this helper to functions. The page needs it, too.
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

/** Taps an element, and returns the time until another one is visible. */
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

/** Logs in, opens a list, then a model. Returns the waiting times. */
async function spendDay(phone: Phone, project: number) {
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

type Day = Awaited<ReturnType<typeof spendDay>>
/** Returns the median of each measure. */
const typicalDay = (days: Day[]): Day =>
  Object.fromEntries(Object.keys(days[0] ?? {}).map(name => [name, median(days.map(day => day[name as keyof Day]))])) as Day

/** Returns a function that counts the app's own images loaded over the network. */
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

/**
 * Returns the time from the tap on a model until its tools are visible, and the ideal time: the download alone plus the same steps with
 * cached files.
 */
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

/** Returns the number of round trips from the tap on 添加 until all requests are finished. */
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
