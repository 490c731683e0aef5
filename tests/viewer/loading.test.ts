/*
 * Loads generated models into the viewer in a real browser and checks what is reported, drawn,
 * selectable and freed. beforeAll writes the packages to a temporary folder and serves it; each
 * test then opens its own page, with the models to load in the address or with none. Most checks
 * run inside the page against window.engine, whose commands load, place, colour and remove models.
 * The browser, the server and the folder are shared, so tests must not change the files.
 */
import { mkdtempSync, rmSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import type { Browser, Page } from 'playwright-core'
import { afterAll, beforeAll, expect, test } from 'vitest'
import { broken, gatehouse, slabs, writeFiles } from '../../scripts/models'
import { elementsOf, type Part, type Plan, packList, packModel, type Triple } from '../../scripts/models-pack'
import { corners } from '../../scripts/models-picture'
import { packCloud, packGltf } from '../../scripts/models-plain'
import { tower } from '../../scripts/models-tower'
import { launchBrowser } from '../browser'
import { packDraco, packMeshopt } from './compressed'
import { serveViewer } from './serve'

let browser: Browser
let served: Awaited<ReturnType<typeof serveViewer>>
const models = mkdtempSync(join(tmpdir(), 'models-'))

/** A wall that faces the front, with a copy to its right and images on both. Another image of the package is out of reach. */
const wall: Plan = {
  stem: '50%+砖墙 #1&2?',
  meshes: [
    {
      name: '50%+砖墙 #1&2?S_textured',
      images: ['四角 #1.bmp', 'C:\\导出\\砖.bmp'],
      parts: [{ id: 1, name: '', kind: '', storey: '', at: [0, 0, 0], size: [4000, 100, 4000], colour: [90, 90, 90, 255], image: 1 }]
    }
  ],
  copies: [{ of: 1, to: [{ id: 2, storey: '', by: [5000, 0, 0] }] }]
}

/** Models with many shapes, each with two copies, and the same models without copies. With and without images. */
const many = [false, true].flatMap((images): Plan[] => {
  // The name prefixes the stems, which gives PaintedCopies, PaintedParts, PaperedCopies and
  // PaperedParts.
  const name = images ? 'Papered' : 'Painted'
  // Places the shapes in rows of 15, 1,000 apart. For n = 37 that is column 7 and row 2, at (7000,
  // 2000, 0), with the size 537 × 663 × 374. The sizes all differ, so no two shapes are alike, and
  // they stay below 1,000, so neighbours don't touch.
  const shapes = Array.from(
    { length: 150 },
    (_, n): Part => ({
      ...{ id: n + 1, name: '', kind: '', storey: '', image: n % 2 },
      at: [(n % 15) * 1000, Math.floor(n / 15) * 1000, 0],
      size: [500 + n, 700 - n, 300 + n * 2],
      // The viewer renders the back faces of translucent shapes only if they are copies or have images.
      colour: [n, 200 - n, 100, images && n % 7 === 0 ? 100 : 255]
    })
  )
  // Shape 3 gets the copies 1003 and 2003, raised by 2,000 and 4,000. The 150 original ids stay
  // below 1,000, so the ids can't collide.
  const copies = shapes.map(({ id }) => ({
    of: id,
    to: [1, 2].map(level => ({ id: id + level * 1000, storey: '', by: [0, 0, level * 2000] as Triple }))
  }))
  // Builds the same copies as independent parts, with equal ids and places. The originals stand at
  // z = 0, so the shift of a copy is also its height.
  const apart = copies.flatMap(({ of, to }) =>
    to.map(({ id, by: [, , z] }): Part => {
      // Ids start at 1 and the array at 0.
      const shape = shapes[of - 1] as Part
      return { ...shape, id, at: [shape.at[0], shape.at[1], z] }
    })
  )
  const mesh = images ? { images: ['corners.bmp'] } : {}
  return [
    { stem: `${name}Copies`, meshes: [{ name: `${name}CopiesS_shapes`, ...mesh, parts: shapes }], copies },
    {
      stem: `${name}Parts`,
      meshes: [
        { name: `${name}Parts_shapes`, ...mesh, parts: shapes },
        { name: `${name}Parts_others`, ...mesh, parts: apart }
      ]
    }
  ]
})

beforeAll(async () => {
  writeFiles(models, {
    ...packModel(slabs),
    ...packModel(tower),
    ...packModel(gatehouse),
    ...packModel(wall),
    ...Object.assign({}, ...many.map(packModel)),
    ...Object.fromEntries([wall, ...many].map(({ stem, meshes }) => [`${stem}/${meshes[0]?.images?.[0]}`, corners()])),
    ...broken(),
    ...packList('Outside', { model: [{ model: '../../Draco/zb/box' }], instance: [] }),
    ...packList('NotThere', { model: [{ model: 'nothing' }], instance: [] }),
    ...packDraco('Draco'),
    ...packMeshopt('Meshopt'),
    ...packGltf('1#箱 体%', { at: [1000, 2000, 3000], size: [4000, 5000, 6000] }),
    ...packCloud(
      '点云 #1',
      [
        [1, 2, 3],
        [4, 5, 6]
      ],
      [255, 0, 0]
    ),
    'Text/Text.json': new TextEncoder().encode('{"model":[]}')
  })
  ;[browser, served] = await Promise.all([launchBrowser(), serveViewer(models)])
})
// The optional calls matter if beforeAll failed before it had set both variables; the folder is
// removed even then.
afterAll(async () => {
  await browser?.close()
  served?.close()
  rmSync(models, { recursive: true })
})

/**
 * The stems contain characters such as #, ? and %, which would otherwise end the path or be read
 * as escapes. open() encodes the result once more, because it travels as a query parameter and is
 * decoded there once.
 */
const address = (stem: string): string => {
  const name = encodeURIComponent(stem)
  return `/models/${name}/${name}.json`
}

/**
 * The models get their tags in the order of the stems: tag0, tag1 and so on.
 */
async function open(...stems: string[]): Promise<Page> {
  const page = await browser.newPage({ viewport: { width: 400, height: 300 } })
  await page.goto(`${served.url}?cube=0${stems.map(stem => `&model=${encodeURIComponent(address(stem))}`).join('')}`)
  return page
}

/** Waits until each mesh with images has received one. */
const untilPapered = (page: Page) =>
  page.waitForFunction(() => {
    // A mesh without images has no arrived uniform, and undefined !== 0 lets it pass, as it does
    // an empty place in the list.
    const { packages } = window.engine.models
    return packages.flatMap(({ meshes }) => meshes).every(mesh => mesh?.shading.glass.uniforms.arrived?.value !== 0)
  })

test("a package that can't be used is reported and leaves nothing behind, and the next one loads", async () => {
  // Five ways to fail: no file at all, a list without models, a listed model that doesn't exist, a
  // path that leaves the package, and a damaged archive. They stand between two good packages, so
  // they get tag1 to tag5.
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
  // The failed tags are gone from the state, and the package after them kept its number instead of
  // moving up.
  expect({ tags, ready }).toEqual({ tags: ['tag0', 'tag6'], ready: true })
  expect(nodes).toEqual(['tag0_SlabsAndColumns1_slabs', 'tag0_SlabsAndColumns1S_columns', 'tag0_500', 'tag6_DemoGatehouse001_walls'])
  await page.close()
})

test('removing a model frees its memory and keeps the view, also while it is loading', async () => {
  const page = await open()
  const steps = await page.evaluate(
    async ([model, cloud]) => {
      const { commands, frame, renderer, models } = window.engine
      // Renders first, because three.js counts geometries and textures when they are drawn, not
      // when they are created.
      const held = (): number[] => {
        frame.renderNow()
        return [renderer.info.memory.geometries, renderer.info.memory.textures, models.packages.length]
      }
      const ends: string[] = []
      // Settles on either outcome, so that waiting for a load that gets cancelled ends too. The
      // callbacks are set before the command, which may not be called twice at once, as they are
      // replaced by each load.
      const load = (tag: string): Promise<void> =>
        new Promise(done => {
          commands.OnModelLoaded = tag => done(void ends.push(`${tag} loaded`))
          commands.OnModelCancelled = tag => done(void ends.push(`${tag} cancelled`))
          if (tag === 'cloud') commands.AddPointCloud(cloud, tag)
          else commands.AddModel(model, tag)
        })
      const before = held()
      await load('first')
      const full = held()
      commands.RemoveModel('first')
      const after = held()
      const half = load('second')
      // The view is set while the second model is loading, and must be the same after its removal.
      commands.SetView('20000,20000,20000,0.8,0,2')
      const view = commands.GetView()
      // The timer lets the load proceed beyond the current task before the model is removed.
      setTimeout(() => commands.RemoveModel('second'))
      await half
      const isViewKept = commands.GetView() === view
      const stopped = held()
      await load('third')
      commands.ClearScene()
      const points = load('cloud')
      // Follows in the same task as AddPointCloud, so the cloud can't have arrived yet.
      commands.RemovePointCloud()
      await points
      // held() runs here, after both the cleared scene and the cancelled cloud.
      return { before, full, after, stopped, isViewKept, cleared: held(), ends }
    },
    [address(tower.stem), address('点云 #1')] as const
  )
  const { before, full } = steps
  // Without this, the comparisons with before would also pass if nothing had ever been loaded.
  expect(full[0]).toBeGreaterThan(before[0] as number)
  expect(steps).toMatchObject({
    after: before,
    stopped: before,
    isViewKept: true,
    cleared: before,
    ends: ['first loaded', 'second cancelled', 'third loaded', 'cloud cancelled']
  })
  await page.close()
})

test('removing a glTF model ends its download, so that the next model loads at once', async () => {
  const page = await open()
  // The server doesn't respond to the first request.
  await page.route(/\/zb\//, () => {}, { times: 1 })
  // Both listeners are set up before the models are added, so neither event can be missed.
  const requested = page.waitForRequest(/\/zb\//)
  const ended = page.waitForEvent('requestfailed')
  // Not awaited yet: the promise gives the tag of the first model that finishes, while the first
  // download hangs.
  const loaded = page.evaluate(
    addresses =>
      new Promise<string>(done => {
        const { commands } = window.engine
        commands.OnModelLoaded = done
        for (const [n, address] of addresses.entries()) commands.AddModel(address, `tag${n}`)
      }),
    ['1#箱 体%', gatehouse.stem].map(address)
  )
  // Removing the model earlier would leave no download to end.
  await requested
  await page.evaluate(() => window.engine.commands.RemoveModel('tag0'))
  // The request that failed has to be the stalled one, not one of the next model.
  expect((await ended).url()).toBe((await requested).url())
  expect(await loaded).toBe('tag1')
  await page.close()
})

test('a package reports its loading progress, and keeps a position that was set meanwhile', async () => {
  const page = await open()
  const seen = await page.evaluate(
    address =>
      new Promise(done => {
        const { commands } = window.engine
        // Records each report and moves the model at that moment, thus while the package is still
        // loading.
        const shares: [number, string][] = []
        commands.OnLoadModelProcess = (share, tag) => {
          shares.push([share, tag])
          commands.PlaceModel(tag, 0, 0, 50000, Math.PI)
        }
        commands.OnModelLoaded = tag => done({ shares, lowest: commands.GetExtent(tag).min.z })
        commands.AddModel(address, 'tag0')
      }),
    address(slabs.stem)
  )
  // The 50,000 set by PlaceModel must still count at the end; loading the rest must not put the
  // model back.
  expect(seen).toEqual({
    shares: [
      [0.5, 'tag0'],
      [1, 'tag0']
    ],
    lowest: 50100
  })
  await page.close()
})

test('every element of a building has its own key', async () => {
  const page = await open(tower.stem)
  expect(await page.evaluate(() => window.loaded)).toEqual([])
  const keys = elementsOf(tower).map(({ id }) => `tag0_${id}`)
  const found = await page.evaluate(keys => {
    const { packages } = window.engine.models
    // Collects the keys from the meshes themselves, passing over empty places in the list.
    const all = packages.flatMap(({ tag, meshes }) => meshes.flatMap(mesh => Array.from(mesh?.source.ids ?? [], id => `${tag}_${id}`)))
    const selected = [...window.engine.models.select(keys.join('#')).values()].reduce((sum, { length }) => sum + length, 0)
    return { all: all.sort(), selected }
  }, keys)
  // The expected keys come from the plan. A missing or repeated element would change the length of
  // the list, and the second number shows that each key can be selected.
  expect(found).toEqual({ all: keys.sort(), selected: keys.length })
  await page.close()
})

test('images on walls and their copies are upright and unshaded, until a colour covers them', async () => {
  const page = await open(wall.stem)
  // The image is fetched again if its connection was lost.
  await page.route('**/*.bmp', route => route.abort(), { times: 1 })
  // Loads the page again now that the first image request is going to fail.
  await page.reload()
  expect(await page.evaluate(() => window.loaded)).toEqual([])
  await untilPapered(page)
  // Returns the colour on the screen at a point of the plane y = 0, in which the fronts of the
  // walls lie.
  const corner = (x: number, z: number): Promise<number[]> =>
    page.evaluate(point => {
      const { frame, renderer, commands } = window.engine
      commands.SetPrimitiveView(0, 3)
      commands.SetViewPort('front')
      // Drawing and reading have to happen in one task, because WebGL may clear the drawing buffer
      // after it has been shown.
      frame.renderNow()
      const gl = renderer.getContext()
      const [left, top] = commands.Get2dPosBy3dPos(point)
      const pixel = new Uint8Array(4)
      // WebGL counts rows from the bottom and the command from the top. In a buffer 300 high, a
      // point 100 from the top is in row 199.
      gl.readPixels(Math.round(left), gl.drawingBufferHeight - 1 - Math.round(top), 1, 1, gl.RGBA, gl.UNSIGNED_BYTE, pixel)
      return [...pixel.subarray(0, 3)]
    }, `${x},0,${z}`)

  // The second pass looks at the copy, which stands 5,000 to the right. The points at 1,000 and
  // 3,000 are the centres of the four quarters of a wall 4,000 wide and high.
  for (const from of [0, 5000]) {
    const shown = [
      await corner(from + 1000, 1000),
      await corner(from + 3000, 1000),
      await corner(from + 1000, 3000),
      await corner(from + 3000, 3000)
    ]
    // Four different colours reveal an image that is mirrored or upside down, and exact values
    // reveal shading.
    expect(shown).toEqual([
      [220, 0, 0],
      [0, 160, 0],
      [0, 0, 220],
      [230, 200, 0]
    ])
  }
  await page.evaluate(() => window.engine.commands.SetElementColor('tag0_2', 0, 0, 255))
  // x = 6,000 is on the copy, where the image's red must be gone. Blue isn't compared, and the
  // original next to it keeps its image.
  expect((await corner(6000, 1000)).slice(0, 2)).toEqual([0, 0])
  expect(await corner(1000, 1000)).toEqual([220, 0, 0])
  await page.close()
})

test.each(['Painted', 'Papered'])('%s copies of very many shapes are drawn at once, and look and answer as elements do', async name => {
  const look = async (stem: string) => {
    const page = await open(stem)
    expect(await page.evaluate(() => window.loaded)).toEqual([])
    await untilPapered(page)
    const seen = await page.evaluate(() => {
      const { frame, renderer, commands, picker, rig } = window.engine
      // Takes the view from the extent of the model, so that both variants are seen from the same
      // place.
      rig.box = commands.GetExtent()
      commands.ResetViewPort()
      // Both elements are copies on the upper level in one variant and plain parts in the other,
      // so colouring and hiding are compared too.
      commands.SetElementColor('tag0_2003', 255, 0, 0)
      commands.SetElementVisible('tag0_2090', false)
      frame.renderNow()
      const { calls } = renderer.info.render
      // Scales the picture down, so that single pixels at edges don't matter.
      const pen = Object.assign(document.createElement('canvas'), { width: 40, height: 30 }).getContext('2d') as CanvasRenderingContext2D
      // Each pixel of the small picture stands for a square of 10 × 10.
      pen.imageSmoothingQuality = 'high'
      pen.drawImage(renderer.domElement, 0, 0, 40, 30)
      // The rectangle covers the whole window, so the keys of everything that can be picked in it
      // are compared.
      const keys = picker.within({ left: 0, top: 0, width: 400, height: 300 }).map(({ key }) => key)
      return { calls, keys: keys.sort(), colours: [...pen.getImageData(0, 0, 40, 30).data] }
    })
    await page.close()
    return seen
  }
  const copies = await look(`${name}Copies`)
  const parts = await look(`${name}Parts`)
  // 450 elements have to be drawn in fewer than 15 calls, so neither shapes nor copies may take a
  // call of their own.
  expect(copies.calls).toBeLessThan(15)
  expect(copies.keys).toEqual(parts.keys)
  expect(copies.keys).toContain('tag0_2003')
  // Looks for the largest difference in any channel of any pixel; small ones may come from the
  // different ways of drawing.
  expect(Math.max(...copies.colours.map((value, n) => Math.abs(value - (parts.colours[n] ?? 0))))).toBeLessThan(15)
})

test('glTF models, also compressed ones, and point clouds are shown at the positions in their files', async () => {
  const page = await open()
  const boxOf = (command: 'AddModel' | 'AddPointCloud', stem: string): Promise<number[]> =>
    page.evaluate(
      ([command, address]) =>
        new Promise<number[]>((done, fail) => {
          const { commands, rig } = window.engine
          // Empties the scene, so that the box read after loading belongs to this model alone.
          commands.ClearScene()
          commands.OnModelLoaded = () => done([...rig.box.min.toArray(), ...rig.box.max.toArray()])
          // A failed load ends the test with the viewer's own error instead of a timeout.
          commands.OnModelFailed = (_, error) => fail(error)
          commands[command](address, 'tag0')
        }),
      [command, address(stem)] as const
    )
  // Grows over the whole loop. A decoder requested for Draco is still in the list when Meshopt is
  // checked, which is why both are expected to match below.
  const requested: string[] = []
  page.on('request', request => requested.push(request.url()))
  for (const stem of ['1#箱 体%', 'Draco', 'Meshopt']) {
    // The files use metres and the viewer millimetres: (1, 2, 3) to (5, 7, 9) becomes 1,000 to
    // 9,000. The box has the same corners, as 1,000 + 4,000 = 5,000. closeTo with 0 digits allows
    // less than half a millimetre for the loss in compression.
    expect(await boxOf('AddModel', stem)).toEqual([1000, 2000, 3000, 5000, 7000, 9000].map(at => expect.closeTo(at, 0)))
    // The decoders are only loaded for a file that needs them.
    expect(requested.some(url => /draco/i.test(url))).toBe(stem === 'Draco' || stem === 'Meshopt')
  }
  // The two points of the cloud are the opposite corners of its box, again multiplied by 1,000.
  expect(await boxOf('AddPointCloud', '点云 #1')).toEqual([1000, 2000, 3000, 4000, 5000, 6000])
  await page.close()
})
