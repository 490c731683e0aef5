/*
 * Compares the viewer with plain three.js in two pages of one browser, and prints each cost as a
 * ratio. `benchViewer` sets up the models, the server and the browser, and `measure` runs the
 * steps that the injected scripts put on `window.ours` and `window.bare`. The order of steps
 * matters: memory is read around the loads, and the bare page must have merged its meshes before
 * frames and picks are compared with it. A missed limit sets the exit code but doesn't stop the
 * later measures.
 */
import { mkdtempSync, rmSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { fileURLToPath } from 'node:url'
import type { Browser, Page } from 'playwright-core'
import { build } from 'vite'
import { blocks, writeFiles } from '../scripts/models'
import { packModel } from '../scripts/models-pack'
import { launchBrowser } from '../tests/browser'
import { serveViewer } from '../tests/viewer/serve'
import { median } from './meter'
import type { Bare } from './viewer-bare'
import { packCrowd } from './viewer-crowd'
import type { Ours } from './viewer-ours'

declare global {
  interface Window {
    bare: Bare
    ours: Ours
  }
}

const ELEMENTS = 100_000
const MANY = 1_000_000
const CHANGED = 20_000
const ROUNDS = 10

/** Compares the viewer with plain three.js, and measures changes to a million elements. Reports which limits are exceeded. */
async function benchViewer(): Promise<void> {
  const folder = mkdtempSync(join(tmpdir(), 'models-'))
  writeFiles(folder, { ...packModel(plan), ...packCrowd('Crowd', MANY) })
  const server = await serveViewer(folder)
  const browser = await launchBrowser()
  try {
    await measure(browser, server.url)
  } finally {
    await browser.close()
    server.close()
    rmSync(folder, { recursive: true })
  }
}

const plan = blocks(ELEMENTS)
const list = `/models/${plan.stem}/${plan.stem}.json`
const meshes = plan.meshes.map(({ name }) => `/models/${plan.stem}/zb/${name}.zb`)
/**
 * Every 50th element, from 0 to 999,950. This touches all 50 meshes of the crowd, with 400
 * elements in each.
 */
const changed = Array.from({ length: CHANGED }, (_, n) => `tag0_${n * (MANY / CHANGED)}`).join('#')
/** The size of the model's arrays in bytes: three floats per vertex; an index, a colour and a shade per corner; six numbers per element. */
const arrays = ELEMENTS * (24 * 12 + 36 * 9 + 24)

async function measure(browser: Browser, url: string): Promise<void> {
  const context = await browser.newContext({ viewport: { width: 390, height: 844 } })
  const [ours, bare] = [await context.newPage(), await context.newPage()]
  await ours.goto(`${url}?cube=0`)
  // Any page of this server will do, so that addresses like `/models/…` resolve.
  await bare.goto(`${url}models/`)
  await runScript(ours, 'viewer-ours.ts', 'ours')
  await runScript(bare, 'viewer-bare.ts', 'bare')
  const compare = await createComparison(browser)

  const before = await measureMemory(ours)
  const load = await compare(
    () => ours.evaluate(address => window.ours.load(address), list),
    () => bare.evaluate(addresses => window.bare.load(addresses), meshes)
  )
  report('load', ...load, 1.2, 'unzipping and uploading the same arrays')
  // Each load removes the previous model, so after ten rounds the difference should be the size of
  // one.
  report('memory', ((await measureMemory(ours)) - before) / 2 ** 20, arrays / 2 ** 20, 1.3, 'the arrays of the package', 'MB')

  // Both pages must draw the same picture, so the bare one takes over the viewer's camera.
  const view = await ours.evaluate(() => window.ours.view())
  await bare.evaluate(([addresses, camera]) => window.bare.merge(addresses, camera), [meshes, view] as const)
  const drawBare = () => bare.evaluate(() => window.bare.draw())
  report('frame', ...(await compare(() => ours.evaluate(() => window.ours.draw()), drawBare)), 1.2, 'one merged mesh')
  report('pick', ...(await compare(() => ours.evaluate(() => window.ours.pick()), drawBare)), 0.5, 'a frame of one merged mesh')

  await ours.evaluate(() => window.ours.load('/models/Crowd/Crowd.json'))
  const times: number[][] = []
  for (let round = 0; round < 4 * ROUNDS; round++) times.push(await ours.evaluate(keys => window.ours.change(keys), changed))
  // The names must be in the order of the times that `change` returns. The minimum of the 40
  // rounds leaves out warm-up and interruptions.
  for (const [n, name] of ['colour 20,000', 'hide 20,000', 'filter 20,000', 'reset'].entries()) {
    report(name, Math.min(...times.map(round => round[n] as number)), 16, 1, 'one display frame')
  }
}

/** Prints one measure with the value that it is compared with, and its limit. */
function report(name: string, value: number, base: number, limit: number, what: string, unit = 'ms'): void {
  const ratio = value / base
  // A ratio equal to the limit passes: with a limit of 1.2, 120 ms against 100 ms is ok, and 121
  // ms is missed.
  if (ratio > limit) process.exitCode = 1
  const verdict = ratio <= limit ? 'ok' : `MISSED: limit ${limit}`
  console.log(
    `${name.padEnd(14)} ${value.toFixed(0).padStart(5)} ${unit}  ${ratio.toFixed(2)} × ${what} (${base.toFixed(0)} ${unit})  ${verdict}`
  )
}

/** Runs two workloads alternately. Returns the median CPU time of each, measured for the whole browser. */
async function createComparison(browser: Browser) {
  const devtools = await browser.newBrowserCDPSession()
  const spent = async (): Promise<number> => {
    const { processInfo } = await devtools.send('SystemInfo.getProcessInfo')
    // The times are totals in seconds since each process started. The sum includes the GPU
    // process, where much of the rendering work is done.
    return processInfo.reduce((sum, { cpuTime }) => sum + cpuTime * 1000, 0)
  }
  const time = async (work: () => Promise<unknown>): Promise<number> => {
    const before = await spent()
    await work()
    return (await spent()) - before
  }
  return async (one: () => Promise<unknown>, other: () => Promise<unknown>): Promise<[number, number]> => {
    const times: [number[], number[]] = [[], []]
    // Taking turns spreads slow changes of the machine's speed over both workloads.
    for (let round = 0; round < ROUNDS; round++) {
      times[0].push(await time(one))
      times[1].push(await time(other))
    }
    return [median(times[0]), median(times[1])]
  }
}

/** Returns the memory of a page's arrays in bytes. */
async function measureMemory(page: Page): Promise<number> {
  const devtools = await page.context().newCDPSession(page)
  // Without this, arrays of models that were already removed could still count.
  await devtools.send('HeapProfiler.collectGarbage')
  const usage = await devtools.send('Runtime.getHeapUsage')
  // Typed arrays keep their contents outside the JavaScript heap, so the used heap size would miss
  // them.
  return usage.backingStorageSize
}

/** Bundles a script and runs it in a page. Resolves when the script has set its global variable. */
async function runScript(page: Page, name: string, global: string): Promise<void> {
  const entry = fileURLToPath(new URL(name, import.meta.url))
  const built = await build({ configFile: false, logLevel: 'warn', build: { write: false, lib: { entry, formats: ['es'] } } })
  // `build` may return one result or a list, and `flat` accepts both. The first output is the
  // script.
  const { code } = ([built].flat()[0] as unknown as { output: [{ code: string }] }).output[0]
  await page.addScriptTag({ type: 'module', content: code })
  // A module script runs asynchronously, so the tag alone doesn't mean that the steps are there.
  await page.waitForFunction(name => name in window, global)
}

await benchViewer()
