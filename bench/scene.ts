/** What a thumb waits for in a model of 20,000 elements, before the next frame: that a tap marks one, and a tick in the tree hides a storey. */
import { mkdtempSync, rmSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { blocks, writeFiles } from '../scripts/models'
import { packModel } from '../scripts/models-pack'
import { launch } from '../tests/browser'
import type { ScenePage } from '../tests/viewer/scene'
import { serveViewer } from '../tests/viewer/serve'
import { judge } from './meter'

const ROUNDS = 20
const plan = blocks(20_000)
/**
 * Pads a storey name to 32 characters, so F1 gets 30 dashes. Storeys and their parts both use it,
 * which makes the parent key of a part equal the key of its storey.
 */
const group = (name: string): string => name.padEnd(32, '-')
const parts = plan.meshes.flatMap(mesh => mesh.parts)
/**
 * One row for each distinct storey, followed by one for each part below its storey.
 */
const rows = [
  ...[...new Set(parts.map(({ storey }) => storey))].map(name => ({ glid: group(name), pGlid: '0', name, level: 0 })),
  ...parts.map(({ id, name, storey }) => ({ glid: String(id), pGlid: group(storey), name, level: 1 }))
]

const folder = mkdtempSync(join(tmpdir(), 'models-'))
writeFiles(folder, packModel(plan))
const server = await serveViewer(folder)
const browser = await launch()
try {
  const page = await browser.newPage({ viewport: { width: 390, height: 844 } })
  await page.goto(`${server.url}scene.html`)
  // What runs this file names its functions by a helper, which the page lacks.
  await page.evaluate('globalThis.__name = work => work')
  // Keeps the scene in the page and returns only a handle, as its functions could not be copied
  // out.
  const scene = await page.evaluateHandle(stem => (window as unknown as ScenePage).openScene([stem]), plan.stem)
  // Both measurements run within one call, so the traffic between this process and the page is not
  // timed.
  const [tap = 0, tick = 0] = await scene.evaluate(
    ({ commands, models, tree }, [rows, rounds]) => {
      // Times synchronous work only, and the lowest round counts.
      const best = (work: () => void): number => {
        const times = Array.from({ length: rounds }, () => {
          const start = performance.now()
          work()
          return performance.now() - start
        })
        return Math.min(...times)
      }
      tree.fill(new Map(models.list.value.map(({ ID }) => [ID, rows])))
      // Looked up again for each tick, so it reads the rows as they are at that moment.
      const storey = () => tree.rows.value.find(({ node }) => node.depth === 2)
      // The second row is the model. It has to be opened before its storeys can be found among the
      // rows.
      const [model] = tree.rows.value.slice(1)
      if (model) tree.open(model)
      const choose = () => commands.OnElementSelected(commands.GetIdByMouse({ x: 0, y: 0 }))
      /** Off and on again. */
      const tickStorey = () => {
        for (let n = 0; n < 2; n++) {
          const row = storey()
          if (row) tree.tick(row)
        }
      }
      // A round ticks twice, so it ends in the state it began with. Half of it is one tick: 12 ms
      // become 6.
      return [best(choose), best(tickStorey) / 2]
    },
    [rows, ROUNDS] as const
  )
  console.log(`A tap marks one of 20,000 elements: ${judge(tap, 16, 'ms')}`)
  console.log(`A tick in their tree hides a storey: ${judge(tick, 16, 'ms')}`)
} finally {
  await browser.close()
  server.close()
  rmSync(folder, { recursive: true })
}
