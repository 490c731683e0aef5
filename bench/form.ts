import { fileURLToPath } from 'node:url'
import type { Page } from 'playwright-core'
import { launch, phone } from '../tests/browser'
import { serveForms } from '../tests/forms/serve'

const ROUNDS = 8
const KEYS = 10
/** Milliseconds of script and layout for a keystroke, so that a phone four times as slow still keeps up with a fast typist. */
const LIMIT = 4

/** Compares a form of sixty fields, ten of them formulas, with one bare field of the component library. */
export async function benchForm(): Promise<void> {
  const server = await serveForms()
  const browser = await launch()
  try {
    const page = await (await browser.newContext(phone)).newPage()
    await page.goto(`${server.url}#/bare`)
    const spent = await meter(page)

    const times = { '/many': { open: [] as number[], key: [] as number[] }, '/bare': { open: [] as number[], key: [] as number[] } }
    for (let round = 0; round < ROUNDS; round++) {
      for (const [address, { open, key }] of Object.entries(times)) {
        const start = await spent()
        await page.evaluate(to => location.assign(to), `#${address}?round=${round}`)
        const input = page.getByLabel('字段 0').first()
        await input.focus()
        await drawn(page)
        const opened = await spent()
        for (let n = 0; n < KEYS; n++) {
          await page.keyboard.press(String(n))
          await drawn(page)
        }
        open.push(opened - start)
        key.push(((await spent()) - opened) / KEYS)
      }
    }

    const [ours, bare] = [times['/many'], times['/bare']].map(({ open, key }) => ({ open: Math.min(...open), key: Math.min(...key) }))
    if (!ours || !bare) return
    const missed = ours.key > LIMIT ? ` (too slow: at most ${LIMIT} ms wanted)` : ''
    console.log(`Form of 60 fields, keystroke: ${ours.key.toFixed(2)} ms, a bare field ${bare.key.toFixed(2)} ms${missed}`)
    console.log(`Form of 60 fields, opening: ${ours.open.toFixed(1)} ms, a bare field ${bare.open.toFixed(1)} ms`)
  } finally {
    await browser.close()
    server.close()
  }
}

/** Reads the processor time that a page has spent on scripts, styles and layout, in milliseconds. */
async function meter(page: Page): Promise<() => Promise<number>> {
  const devtools = await page.context().newCDPSession(page)
  await devtools.send('Performance.enable', { timeDomain: 'threadTicks' })
  const counted = ['ScriptDuration', 'RecalcStyleDuration', 'LayoutDuration']
  return async () => {
    const { metrics } = await devtools.send('Performance.getMetrics')
    return metrics.reduce((sum, { name, value }) => (counted.includes(name) ? sum + value * 1000 : sum), 0)
  }
}

const drawn = (page: Page) => page.evaluate(() => new Promise(done => requestAnimationFrame(() => setTimeout(done))))

if (process.argv[1] === fileURLToPath(import.meta.url)) await benchForm()
