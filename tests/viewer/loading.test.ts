import { mkdtempSync, rmSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import type { Browser, Page } from 'playwright-core'
import { afterAll, beforeAll, expect, test } from 'vitest'
import { broken, gatehouse, slabs, writeFiles } from '../../scripts/models'
import { elementsOf, type Plan, packList, packModel } from '../../scripts/models-pack'
import { corners } from '../../scripts/models-picture'
import { packCloud, packGltf } from '../../scripts/models-plain'
import { tower } from '../../scripts/models-tower'
import { launch } from '../browser'
import { serveViewer } from './serve'

let browser: Browser
let served: Awaited<ReturnType<typeof serveViewer>>
const models = mkdtempSync(join(tmpdir(), 'models-'))

/** A wall that faces the front, with a copy to its right and images on both. */
const wall: Plan = {
  stem: 'Wall',
  meshes: [
    {
      name: 'WallS_textured',
      images: ['corners.bmp'],
      parts: [{ id: 1, name: '', kind: '', storey: '', at: [0, 0, 0], size: [4000, 100, 4000], colour: [90, 90, 90, 255], image: 1 }]
    }
  ],
  copies: [{ of: 1, to: [{ id: 2, storey: '', by: [5000, 0, 0] }] }]
}

beforeAll(async () => {
  writeFiles(models, {
    ...packModel(slabs),
    ...packModel(tower),
    ...packModel(gatehouse),
    ...packModel(wall),
    'Wall/corners.bmp': corners(),
    ...broken(),
    ...packList('Outside', { model: [{ model: '../../Wall/zb/WallS_textured' }], instance: [] }),
    ...packList('NotThere', { model: [{ model: 'nothing' }], instance: [] }),
    ...packGltf('Block', { at: [1000, 2000, 3000], size: [4000, 5000, 6000] }),
    ...packCloud(
      'Cloud',
      [
        [1, 2, 3],
        [4, 5, 6]
      ],
      [255, 0, 0]
    ),
    'Text/Text.json': new TextEncoder().encode('{"model":[]}')
  })
  ;[browser, served] = await Promise.all([launch(), serveViewer(models)])
})
afterAll(async () => {
  await browser?.close()
  served?.close()
  rmSync(models, { recursive: true })
})

const address = (stem: string): string => `/models/${stem}/${stem}.json`

async function open(...stems: string[]): Promise<Page> {
  const page = await browser.newPage({ viewport: { width: 400, height: 300 } })
  await page.goto(`${served.url}?cube=0${stems.map(stem => `&model=${address(stem)}`).join('')}`)
  return page
}

test("a package that can't be used is reported and leaves nothing behind, and the next one loads", async () => {
  const bad = ['Missing', 'Text', 'NotThere', 'Outside', 'DemoBroken000001']
  const page = await open(slabs.stem, ...bad, gatehouse.stem)
  expect(await page.evaluate(() => window.loaded)).toEqual([
    expect.stringMatching(/^tag1 .*Missing.json can't be fetched \(404\)/),
    expect.stringMatching(/^tag2 .*Text.json is not a readable archive/),
    expect.stringMatching(/^tag3 .*nothing.zb can't be fetched/),
    expect.stringMatching(/^tag4 .*outside the package/),
    expect.stringMatching(/^tag5 .*bands.zb is not a readable archive/)
  ])
  const { tags, nodes, ready } = await page.evaluate(() => {
    const { state, root } = window.engine
    return {
      tags: state.KV_tagArray,
      nodes: root.children.map(({ name }) => name).filter(name => name.startsWith('tag')),
      ready: state.KV_needUpdate
    }
  })
  expect({ tags, ready }).toEqual({ tags: ['tag0', 'tag6'], ready: true })
  expect(nodes).toEqual(['tag0_SlabsAndColumns1_slabs', 'tag0_SlabsAndColumns1S_columns', 'tag0_500', 'tag6_DemoGatehouse001_walls'])
  await page.close()
})

test('a model gives back its memory when it goes, also when it is still on its way', async () => {
  const page = await open()
  const steps = await page.evaluate(async address => {
    const { commands, frame, renderer, models } = window.engine
    const held = (): number[] => {
      frame.renderNow()
      return [renderer.info.memory.geometries, renderer.info.memory.textures, models.packages.length]
    }
    const ends: string[] = []
    const load = (tag: string): Promise<void> =>
      new Promise(done => {
        commands.OnModelLoaded = tag => done(void ends.push(`${tag} loaded`))
        commands.OnModelCancelled = tag => done(void ends.push(`${tag} cancelled`))
        commands.AddModel(address, tag)
      })
    const before = held()
    await load('first')
    const full = held()
    commands.RemoveModel('first')
    const after = held()
    const half = load('second')
    setTimeout(() => commands.RemoveModel('second'))
    await half
    const stopped = held()
    await load('third')
    commands.ClearScene()
    return { before, full, after, stopped, cleared: held(), ends }
  }, address(tower.stem))
  const { before, full } = steps
  expect(full[0]).toBeGreaterThan(before[0] as number)
  expect(steps).toMatchObject({
    after: before,
    stopped: before,
    cleared: before,
    ends: ['first loaded', 'second cancelled', 'third loaded']
  })
  await page.close()
})

test('every element of a building can be found by its key, once', async () => {
  const page = await open(tower.stem)
  expect(await page.evaluate(() => window.loaded)).toEqual([])
  const keys = elementsOf(tower).map(({ id }) => `tag0_${id}`)
  const found = await page.evaluate(keys => {
    const { packages } = window.engine.models
    const all = packages.flatMap(({ tag, meshes }) => meshes.flatMap(mesh => Array.from(mesh?.source.ids ?? [], id => `${tag}_${id}`)))
    const selected = [...window.engine.models.select(keys.join('#')).values()].reduce((sum, { length }) => sum + length, 0)
    return { all: all.sort(), selected }
  }, keys)
  expect(found).toEqual({ all: keys.sort(), selected: keys.length })
  await page.close()
})

test('images stand upright on walls and on their copies, unshaded, until a colour covers them', async () => {
  const page = await open(wall.stem)
  expect(await page.evaluate(() => window.loaded)).toEqual([])
  await page.waitForLoadState('networkidle')
  const corner = (x: number, z: number): Promise<number[]> =>
    page.evaluate(point => {
      const { frame, renderer, commands } = window.engine
      commands.SetPrimitiveView(0, 3)
      commands.SetViewPort('front')
      frame.renderNow()
      const gl = renderer.getContext()
      const [left, top] = commands.Get2dPosBy3dPos(point)
      const pixel = new Uint8Array(4)
      gl.readPixels(Math.round(left), gl.drawingBufferHeight - 1 - Math.round(top), 1, 1, gl.RGBA, gl.UNSIGNED_BYTE, pixel)
      return [...pixel.subarray(0, 3)]
    }, `${x},0,${z}`)

  for (const from of [0, 5000]) {
    const shown = [
      await corner(from + 1000, 1000),
      await corner(from + 3000, 1000),
      await corner(from + 1000, 3000),
      await corner(from + 3000, 3000)
    ]
    expect(shown).toEqual([
      [220, 0, 0],
      [0, 160, 0],
      [0, 0, 220],
      [230, 200, 0]
    ])
  }
  await page.evaluate(() => window.engine.commands.SetElementColor('tag0_2', 0, 0, 255))
  expect((await corner(6000, 1000)).slice(0, 2)).toEqual([0, 0])
  expect(await corner(1000, 1000)).toEqual([220, 0, 0])
  await page.close()
})

test('glTF models and scanned clouds stand where their files put them', async () => {
  const page = await open()
  const boxOf = (command: 'AddModel' | 'AddPointCloud', stem: string): Promise<number[]> =>
    page.evaluate(
      ([command, address]) =>
        new Promise<number[]>((done, fail) => {
          const { commands, rig } = window.engine
          commands.ClearScene()
          commands.OnModelLoaded = () => done([...rig.box.min.toArray(), ...rig.box.max.toArray()])
          commands.OnModelFailed = (_, error) => fail(error)
          commands[command](address, 'tag0')
        }),
      [command, address(stem)] as const
    )
  expect(await boxOf('AddModel', 'Block')).toEqual([1000, 2000, 3000, 5000, 7000, 9000].map(at => expect.closeTo(at, 1)))
  expect(await boxOf('AddPointCloud', 'Cloud')).toEqual([1000, 2000, 3000, 4000, 5000, 6000])
  await page.close()
})
