/*
 * Times how long two large pickers take to show their rows after opening and after a search. The
 * test data is set up before the page loads, then each picker goes through rounds of opening,
 * searching and closing. The order matters: the search types into the picker that the opening left
 * on screen, and closing removes it, so that the next opening starts without rows. All timing
 * happens inside the page, and the lowest values are printed.
 */
import type { Page } from 'playwright-core'
import { launchBrowser, phone } from '../tests/browser'
import { serveForms } from '../tests/forms/serve'
import { answer } from '../tests/pickers/server'
import { formatResult } from './meter'

const size = { members: 5_000, departs: 10_000 }
const rounds = 7
/** Limits in milliseconds: until the rows are visible, and for the longest task. */
const limits = { answer: 100, task: 50 }

/**
 * The field is matched against part of a label. The word must lead to rows that differ from those
 * shown at first, or the measurement waits forever.
 */
const kinds = [
  { name: `${size.members} members`, field: '监理人员', word: '文博1' },
  { name: `a tree of ${size.departs} departments`, field: '部门', word: '安全组1' }
]

/**
 * Runs an action and waits until the picker has updated its rows. Returns the elapsed time without the server's share, and the longest
 * task, in milliseconds.
 */
const measure = (page: Page, act: { press?: string; type?: string }) =>
  page.evaluate(async ({ press, type }) => {
    // The promise hands its resolve function to requestAnimationFrame as the callback.
    const frame = () => new Promise(requestAnimationFrame)
    const rows = () => document.querySelector('.full-screen .virtual')?.textContent
    const tasks: number[] = []
    const observer = new PerformanceObserver(list => tasks.push(...list.getEntries().map(entry => entry.duration)))
    observer.observe({ type: 'longtask' })
    // Forgets earlier requests, so that only those of this action are subtracted below.
    performance.clearResourceTimings()

    const before = rows()
    const start = performance.now()
    if (press) {
      const fields = [...document.querySelectorAll<HTMLElement>('.van-field')]
      fields.find(field => field.querySelector('.van-field__label')?.textContent?.includes(press))?.click()
    }
    const input = document.querySelector<HTMLInputElement>('.full-screen input')
    if (type && input) {
      // Setting the value from a script fires no event, so the input event is sent by hand.
      input.value = type
      input.dispatchEvent(new Event('input', { bubbles: true }))
    }
    // When opening, there is no text before, so the first rows end the loop. When searching, the
    // old rows stay until the text changes.
    while (!rows() || rows() === before) await frame()
    await frame()
    const calls = performance.getEntriesByType('resource').filter(({ name }) => new URL(name).pathname.startsWith('/api/'))
    // Takes the longest request and not the sum, because parallel requests overlap: 30 and 50 ms
    // count as 50, so 120 ms elapsed leave 70.
    const waited = calls.reduce((sum, { duration }) => Math.max(sum, duration), 0)
    const took = performance.now() - start - waited
    // Long tasks are reported with a delay. The pause collects them after the elapsed time has
    // been taken.
    await new Promise(done => setTimeout(done, 400))
    observer.disconnect()
    // The 0 covers a run without long tasks, where the maximum of nothing would be -Infinity.
    return { took, task: Math.max(0, ...tasks) }
  }, act)

/**
 * The two minima are independent and can come from different rounds.
 */
const findLowest = (times: { took: number; task: number }[]) => ({
  took: Math.min(...times.map(({ took }) => took)),
  task: Math.min(...times.map(({ task }) => task))
})

/** Prints how long large pickers take to open and to search, the best of several runs. */
async function benchPickers(): Promise<void> {
  const { url, close } = await serveForms()
  const browser = await launchBrowser()
  try {
    const page = await browser.newPage({ ...phone, deviceScaleFactor: 1 })
    // tsx adds a call of this helper to functions. The page needs it, too.
    await page.addInitScript('globalThis.__name = named => named')
    await answer(page, size)
    await page.goto(`${url}#/pickers`)
    for (const { name, field, word } of kinds) {
      await page.getByText(`请选择${field}`).waitFor()
      const opened = []
      const searched = []
      for (let round = 0; round < rounds; round++) {
        opened.push(await measure(page, { press: field }))
        searched.push(await measure(page, { type: word }))
        await page.getByRole('button', { name: '返回' }).last().click()
        // Waits until the picker is gone, since leftover rows would count as the text before the
        // next opening.
        await page.locator('.full-screen').waitFor({ state: 'detached' })
      }
      for (const [what, times] of Object.entries({ opens: opened, 'answers a search': searched })) {
        const { took, task } = findLowest(times)
        const held = task ? `a task holds the page up for ${formatResult(task, limits.task, 'ms')}` : `no task above ${limits.task} ms`
        console.log(`Picker of ${name} ${what} in ${formatResult(took, limits.answer, 'ms')}, ${held}`)
      }
    }
  } finally {
    await browser.close()
    close()
  }
}

await benchPickers()
