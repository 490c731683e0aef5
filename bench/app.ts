/*
 * Measures in a phone-sized browser what the app costs to load and to use, and prints each result
 * with its limit. A small comparison page is built into a temporary folder first, then the site
 * and the browser start and are handed to two measurements in turn. The list measurement opens the
 * app and the comparison page side by side and reads the CPU time of each before and after every
 * step, so a result is a difference of two readings, reduced to a median. The rotation comes last
 * because it leaves its pages open.
 */
import { mkdtempSync, readFileSync, rmSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { fileURLToPath } from 'node:url'
import vue from '@vitejs/plugin-vue'
import type { Browser, Page } from 'playwright-core'
import { build } from 'vite'
import { launchBrowser, phone } from '../tests/browser'
import { serveSite } from '../tests/site'
import { openProject } from './login'
import { createMeter, formatResult, median, waitForFrame } from './meter'

const ROUNDS = 30
const DEEP = 30
/** The menu entry of the side stations. Works while other pages cover the menu. */
const entry = '.menu button:nth-child(6)'

/** Measures the first screen, opening a list compared with the same list in plain Vue and Vant, going back, and rotating the phone. */
async function benchApp(): Promise<void> {
  const bare = mkdtempSync(join(tmpdir(), 'bare-'))
  await build({
    root: fileURLToPath(new URL('./bare', import.meta.url)),
    configFile: false,
    publicDir: false,
    base: '/bare/',
    logLevel: 'error',
    plugins: [vue()],
    build: { outDir: bare, rolldownOptions: { external: [/^\/static\//] } }
  })
  const { url, close } = await serveSite()
  const browser = await launchBrowser()
  try {
    await measureFirstScreen(browser, url)
    await measureLists(browser, url, bare)
  } finally {
    // The browser goes first, because its pages still depend on the server and on the files in the
    // folder.
    await browser.close()
    close()
    rmSync(bare, { recursive: true })
  }
}

async function measureFirstScreen(browser: Browser, url: string): Promise<void> {
  const page = await (await browser.newContext(phone)).newPage()
  const devtools = await page.context().newCDPSession(page)
  await devtools.send('Network.enable')
  // The listener is attached before the navigation, so the document itself counts too. A total of
  // 150,000 bytes is printed as 150 kB.
  let [bytes, files] = [0, 0]
  devtools.on('Network.loadingFinished', ({ encodedDataLength }) => {
    bytes += encodedDataLength
    files++
  })
  // What the app loads ahead, for the pages behind the login, comes later.
  await page.goto(url, { waitUntil: 'load' })
  await page.getByRole('button', { name: '登 录' }).waitFor()
  console.log(`First screen over the wire: ${formatResult(bytes / 1000, 170, 'kB')} in ${formatResult(files, 12, 'requests')}`)
}

async function measureLists(browser: Browser, url: string, bare: string): Promise<void> {
  const context = await browser.newContext(phone)
  // Serves the comparison page under the site's own origin, so it can request the same list
  // address as the app. The path /bare/ leaves an empty name and gives index.html, while
  // /bare/a/b.js reads a/b.js as JavaScript.
  await context.route('**/bare/**', (route, request) => {
    const file = new URL(request.url()).pathname.slice('/bare/'.length) || 'index.html'
    const types: Record<string, string> = { html: 'text/html', js: 'text/javascript', css: 'text/css' }
    return route.fulfill({ body: readFileSync(join(bare, file)), contentType: types[file.split('.').at(-1) ?? ''] })
  })

  const ours = await context.newPage()
  await ours.goto(url)
  let code = 0
  // Attached after the first page has loaded, so only scripts and styles requested from the login
  // onwards count.
  ours.on('request', request => {
    code += Number(/\.(js|css)$/.test(request.url()))
  })
  const menu = await openProject(ours)
  // The wait starts before the tap. Otherwise the request could be over before anyone listens for
  // it.
  const request = ours.waitForRequest(/\/ProjectSideStation\?/)
  await menu.tap()
  const list = (await request).url().replace(/&skip=\d+/, '')
  await waitForRows(ours)
  console.log(`Code from the login to the first list: ${formatResult(code, 12, 'requests')}`)
  await ours.goBack()

  const twin = await context.newPage()
  await twin.goto(`${url}/bare/?list=${encodeURIComponent(list)}`)

  const spent = { ours: await createMeter(ours), bare: await createMeter(twin) }
  const times = { ours: [] as number[], bare: [] as number[], back: [] as number[] }
  for (let round = 0; round < ROUNDS; round++) {
    const before = await spent.ours()
    await click(ours, entry)
    await waitForRows(ours)
    const opened = await spent.ours()
    await ours.evaluate(() => history.back())
    await menu.waitFor()
    // Work that continues after the menu is visible still belongs to going back, so the reading
    // waits for it.
    await waitUntilIdle(ours)
    times.ours.push(opened - before)
    times.back.push((await spent.ours()) - opened)

    const start = await spent.bare()
    await click(twin, '#open')
    await waitForRows(twin)
    times.bare.push((await spent.bare()) - start)
    // This click comes after the reading, so its cost enters no result. The wait keeps it out of
    // the next round as well.
    await click(twin, '#open')
    await waitUntilIdle(twin)
  }
  const [open, plain, back] = [times.ours, times.bare, times.back].map(median) as [number, number, number]
  console.log(
    `Opening a list: ${open.toFixed(1)} ms, in bare Vue and Vant ${plain.toFixed(1)} ms: ${formatResult(open / plain, 1.15, 'times')}`
  )
  console.log(`Coming back from it: ${formatResult(back, 16, 'ms')}`)
  console.log(`Turning the phone with ${DEEP} pages open: ${formatResult(await measureRotation(ours, spent.ours), 16, 'ms')}`)
}

/** Opens many pages, then rotates the phone repeatedly. Includes the time for the current page. */
async function measureRotation(page: Page, spent: () => Promise<number>): Promise<number> {
  for (let n = 0; n < DEEP; n++) {
    await click(page, entry)
    await waitForRows(page)
  }
  const times: number[] = []
  for (let round = 0; round < ROUNDS; round++) {
    const before = await spent()
    // Even rounds turn to landscape and odd ones back to portrait, so each round after the first
    // changes the size.
    await page.setViewportSize(round % 2 ? { width: 390, height: 844 } : { width: 844, height: 390 })
    await waitUntilIdle(page)
    times.push((await spent()) - before)
  }
  return median(times)
}

/**
 * Clicks through the DOM, without the checks for visibility and cover that a Playwright tap makes.
 * A selector without a match does nothing.
 */
const click = (page: Page, selector: string) => page.evaluate(at => document.querySelector<HTMLElement>(at)?.click(), selector)
/**
 * The pause lets timers and late work run, and the last frame includes their rendering. Waiting
 * adds nothing to the results, since the meter counts CPU time and not elapsed time.
 */
async function waitUntilIdle(page: Page): Promise<void> {
  await waitForFrame(page)
  await page.waitForTimeout(150)
  await waitForFrame(page)
}
async function waitForRows(page: Page): Promise<void> {
  await page.locator('a.card:visible').first().waitFor()
  await waitUntilIdle(page)
}

await benchApp()
