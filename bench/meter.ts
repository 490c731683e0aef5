import type { Page } from 'playwright-core'

/** Returns a function that reads the CPU time that a page has spent on scripts, styles and layout, in milliseconds. */
export async function createMeter(page: Page): Promise<() => Promise<number>> {
  const devtools = await page.context().newCDPSession(page)
  await devtools.send('Performance.enable', { timeDomain: 'threadTicks' })
  const counted = ['ScriptDuration', 'RecalcStyleDuration', 'LayoutDuration']
  return async () => {
    const { metrics } = await devtools.send('Performance.getMetrics')
    return metrics.reduce((sum, { name, value }) => (counted.includes(name) ? sum + value * 1000 : sum), 0)
  }
}

export const waitForFrame = (page: Page): Promise<unknown> =>
  page.evaluate(() => new Promise(done => requestAnimationFrame(() => setTimeout(done))))

/** Returns the middle of the values. Unlike the lowest one, it is hardly changed by a single lucky round. */
export function median(values: number[]): number {
  const sorted = values.toSorted((a, b) => a - b)
  const middle = (sorted.length - 1) / 2
  return ((sorted[Math.floor(middle)] ?? 0) + (sorted[Math.ceil(middle)] ?? 0)) / 2
}

/** Returns a measured value with its limit as text. If the limit is exceeded, the process exits with an error. */
export function formatResult(value: number, limit: number, unit: string): string {
  const isMissed = value > limit
  if (isMissed) process.exitCode = 1
  return `${value.toFixed(value < 10 ? 2 : 0)} ${unit}${isMissed ? ` (too much: at most ${limit} wanted)` : ` (at most ${limit})`}`
}
