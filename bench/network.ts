import type { BrowserContext, Page } from 'playwright-core'
import { launchBrowser, phone } from '../tests/browser'
import { serveSite } from '../tests/site'
import { judge } from './meter'

const LATENCY = 300
/** 700 kbit/s */
const BYTES_PER_SECOND = 87_500
/** How much slower than this machine a cheap phone is */
const SLOWDOWN = 6
/** What typing a name and a password takes */
const TYPING = 5000

interface Morning {
  /** From the tap on 登录 to the list of projects */
  list: number
  /** From the tap on a project to its charts */
  charts: number
  /** From the tap on the menu to the first and the second time that a page shows its records */
  first: number
  second: number
}

/** Measures what users wait for with one bar of signal, each beside the same with all code in the browser's cache. */
async function benchNetwork(): Promise<void> {
  const { url, close } = await serveSite()
  const browser = await launchBrowser()
  try {
    const context = await browser.newContext(phone)
    const first = await beginDay(context, url)
    const later = await beginDay(context, url)
    console.log(first, later)
    console.log(`First login to the first list: ${judge(first.list / later.list, 1.2, 'times the same with all code cached')}`)
    console.log(`A project to its charts: ${judge(first.charts / later.charts, 1.2, 'times the same with all code cached')}`)
    console.log(`A page opened for the first time: ${judge(first.first / first.second, 1.15, 'times the second')}`)
  } finally {
    await browser.close()
    close()
  }
}

async function newSlowPage(context: BrowserContext): Promise<Page> {
  const page = await context.newPage()
  const devtools = await context.newCDPSession(page)
  await devtools.send('Network.enable')
  await devtools.send('Network.emulateNetworkConditions', {
    offline: false,
    latency: LATENCY,
    downloadThroughput: BYTES_PER_SECOND,
    uploadThroughput: BYTES_PER_SECOND
  })
  await devtools.send('Emulation.setCPUThrottlingRate', { rate: SLOWDOWN })
  return page
}

/** Times a tap until something shows. */
async function time(page: Page, tapped: string, shown: string): Promise<number> {
  const start = performance.now()
  await page.locator(tapped).filter({ visible: true }).first().tap()
  await page.locator(shown).filter({ visible: true }).first().waitFor()
  return performance.now() - start
}

async function beginDay(context: BrowserContext, url: string): Promise<Morning> {
  const page = await newSlowPage(context)
  if (process.env.LOG)
    page.on('request', r => console.log(Math.round(performance.now()), r.method(), r.url().slice(url.length, url.length + 90)))
  await page.goto(url)
  await page.fill('[placeholder=请输入姓名]', 'site')
  await page.fill('[placeholder=请输入密码]', 'demo123')
  await page.waitForTimeout(TYPING)
  const list = await time(page, 'button:has-text("登 录")', 'main .card')
  await page.waitForTimeout(TYPING)
  const charts = await time(page, 'main .card', 'svg text')
  await page.waitForTimeout(TYPING)
  const station = '.menu button:has-text("旁站")'
  const first = await time(page, station, '.card h3')
  await page.goBack()
  await page.waitForTimeout(TYPING)
  const second = await time(page, station, '.card h3')
  await page.evaluate(() => localStorage.clear())
  await page.close()
  return { list, charts, first, second }
}

await benchNetwork()
