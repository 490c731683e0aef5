import type { Browser, Page } from 'playwright-core'
import { launchBrowser, phone } from '../tests/browser'
import { serveSite } from '../tests/site'
import { openProject } from './login'
import { createMeter, formatResult, median, waitForFrame } from './meter'

const ROUNDS = 30
const FEW = 100
const MANY = 5000

/** Measures the next page of a paginated list, near its start and after thousands of rows. */
async function benchRecords(): Promise<void> {
  const { url, close } = await serveSite()
  const browser = await launchBrowser()
  try {
    const page = await (await browser.newContext(phone)).newPage()
    const loaded = await makeListEndless(page)
    await page.goto(url)
    await (await openProject(page)).tap()
    await page.locator('.list a.card').first().waitFor()

    const early = await measureNextPage(page, loaded, FEW)
    const late = await measureNextPage(page, loaded, MANY)
    const costs = `after ${FEW} rows ${early.toFixed(1)} ms, after ${MANY} ${late.toFixed(1)} ms`
    console.log(`A further page of records: ${costs}: ${formatResult(late / early, 1.5, 'times')}`)

    const people = await newPage(browser, url)
    await addMembers(people)
    const contacts = await measureOpening(people, '.van-tabbar-item:has-text("通讯录")', '.virtual')
    await people.locator('.van-tabbar-item', { hasText: '工作菜单' }).tap()
    const members = await measureOpening(people, '.menu button:has-text("部门/成员")', 'main .card')
    console.log(`The page of ${MANY} members: ${formatResult(members / contacts, 2, 'times the contacts')}`)
  } finally {
    await browser.close()
    close()
  }
}

async function newPage(browser: Browser, url: string): Promise<Page> {
  const page = await (await browser.newContext(phone)).newPage()
  await page.goto(url)
  await openProject(page)
  return page
}

/** Changes the response, so that the project seems to have many members. */
const addMembers = (page: Page) =>
  page.route(/\/Gobal\/[^/]+\/Member/, async route => {
    const members: { ID: string; SysUser: object }[] = await (await route.fetch()).json()
    const json = Array.from({ length: MANY }, (_, n) => {
      const member = members[n % members.length]
      return { ...member, ID: `member ${n}`, SysUser: { ...member?.SysUser, ID: `user ${n}` } }
    })
    await route.fulfill({ json })
  })

/** Returns the CPU time from a tap until a list is rendered. */
async function measureOpening(page: Page, tapped: string, shown: string): Promise<number> {
  const spent = await createMeter(page)
  const before = await spent()
  await page.locator(tapped).filter({ visible: true }).first().tap()
  await page.locator(shown).filter({ visible: true }).first().waitFor()
  await page.waitForTimeout(500)
  return (await spent()) - before
}

/** Makes the list endless by repeating the rows of its first page. Returns a function that counts the rows sent. */
async function makeListEndless(page: Page): Promise<() => number> {
  let rows: object[] = []
  let given = 0
  await page.route(/\/ProjectSideStation\?/, async route => {
    if (!given) rows = await (await route.fetch()).json()
    await route.fulfill({ json: rows.map(row => ({ ...row, ID: `row ${given++}` })) })
  })
  return () => given
}

/** Scrolls until the list has this many rows, then measures the next pages. */
async function measureNextPage(page: Page, loaded: () => number, rows: number): Promise<number> {
  const next = async () => {
    const before = loaded()
    // Rows can be higher than estimated when they are first rendered, which moves the end of the list.
    while (loaded() === before) {
      await page.evaluate(() => document.querySelector('.page:not(.under)')?.scrollBy(0, 1e6))
      await waitForFrame(page)
    }
    await waitForFrame(page)
  }
  while (loaded() < rows) await next()

  const spent = await createMeter(page)
  const times: number[] = []
  for (let round = 0; round < ROUNDS; round++) {
    await page.waitForTimeout(150)
    const before = await spent()
    await next()
    await page.waitForTimeout(150)
    await waitForFrame(page)
    times.push((await spent()) - before)
  }
  return median(times)
}

await benchRecords()
