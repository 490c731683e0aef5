import { launchBrowser, phone } from '../tests/browser'
import { serveForms } from '../tests/forms/serve'
import { createMeter, formatResult, waitForFrame } from './meter'

const ROUNDS = 8
const KEYS = 10
/** The limit for a keystroke in milliseconds of script and layout. A phone that is four times slower still keeps up with a fast typist. */
const LIMIT = 1.5

/** Measures a keystroke in a form with sixty fields, ten of them formulas, and in a single field of the component library. */
async function benchForm(): Promise<void> {
  const server = await serveForms()
  const browser = await launchBrowser()
  try {
    const page = await (await browser.newContext(phone)).newPage()
    await page.goto(`${server.url}#/bare`)
    const spent = await createMeter(page)

    const times = { '/many': { open: [] as number[], key: [] as number[] }, '/bare': { open: [] as number[], key: [] as number[] } }
    for (let round = 0; round < ROUNDS; round++) {
      for (const [address, { open, key }] of Object.entries(times)) {
        const start = await spent()
        await page.evaluate(to => location.assign(to), `#${address}?round=${round}`)
        const input = page.getByLabel('字段 0').first()
        await input.focus()
        await waitForFrame(page)
        const opened = await spent()
        for (let n = 0; n < KEYS; n++) {
          await page.keyboard.press(String(n))
          await waitForFrame(page)
        }
        open.push(opened - start)
        key.push(((await spent()) - opened) / KEYS)
      }
    }

    const [ours, bare] = [times['/many'], times['/bare']].map(({ open, key }) => ({ open: Math.min(...open), key: Math.min(...key) }))
    if (!ours || !bare) return
    console.log(`Form of 60 fields, keystroke: ${formatResult(ours.key, LIMIT, 'ms')}, a bare field ${bare.key.toFixed(2)} ms`)
    console.log(`Form of 60 fields, opening: ${ours.open.toFixed(1)} ms, a bare field ${bare.open.toFixed(1)} ms`)
  } finally {
    await browser.close()
    server.close()
  }
}

await benchForm()
