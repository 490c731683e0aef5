/*
 * Draws small packed models with the real engine in a browser, then checks that the colour at a
 * pixel and the element picked there agree. The models are written to a temporary folder, a test
 * server offers them, and a page loads them by address: the first address becomes `tag0`, the next
 * `tag1`. A typical test sends commands into the page and then reads one pixel together with its
 * key. Pages are kept for the whole run, but opening one again replaces its engine, so colours,
 * sections and moves don't reach the next test.
 */
import { mkdtempSync, rmSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import type { Browser, Page } from 'playwright-core'
import { afterAll, beforeAll, describe, expect, test } from 'vitest'
import { slabs, writeFiles } from '../../scripts/models'
import { packModel, type Triple } from '../../scripts/models-pack'
import { packGltf } from '../../scripts/models-plain'
import type { Commands } from '../../src/hybrid/engine/commands'
import { launchBrowser } from '../browser'
import { serveViewer } from './serve'

let browser: Browser
let served: Awaited<ReturnType<typeof serveViewer>>
const models = mkdtempSync(join(tmpdir(), 'models-'))

beforeAll(async () => {
  const [slabsMesh] = slabs.meshes
  // Only x and y are replaced. Each part keeps its height, so the slabs of the twin lie level with
  // those of the original and can be compared from the same view.
  const beside = slabsMesh?.parts.map(part => ({ ...part, at: [25000, 0, part.at[2]] as Triple })) ?? []
  writeFiles(models, {
    ...packModel(slabs),
    // The same ids in another model, 25 m to the right.
    ...packModel({ stem: 'Twin', meshes: [{ name: 'Twin_of_the_slabs', parts: beside }] }),
    ...packGltf('Above', { at: [0, 0, 9000], size: [20000, 12000, 100] }),
    ...packGltf('Below', { at: [0, 0, -3000], size: [20000, 12000, 100] })
  })
  ;[browser, served] = await Promise.all([launchBrowser(), serveViewer(models)])
})
// The optional calls matter if the setup failed before both variables were set: the folder is
// still removed then.
afterAll(async () => {
  await browser?.close()
  served?.close()
  rmSync(models, { recursive: true })
})

const pages = new Map<string, Page>()

/** Opens a new viewer with some models, on a page that tests with the same models share. */
async function open(deviceScaleFactor: number, ...stems: string[]): Promise<Page> {
  // The order of the stems decides the tags that the tests use in their keys. The pixel ratio is
  // put in front of this text to form the map key, so the same models at another ratio get a page
  // of their own.
  const query = stems.map(stem => `&model=/models/${stem}/${stem}.json`).join('')
  const known = pages.get(deviceScaleFactor + query)
  if (known) {
    expect(await known.evaluate(() => window.reopen())).toEqual([])
    return known
  }
  // `readPixel` and the selection rectangles count on exactly 400 by 300 points.
  const page = await browser.newPage({ viewport: { width: 400, height: 300 }, deviceScaleFactor })
  pages.set(deviceScaleFactor + query, page)
  await page.goto(`${served.url}?cube=0${query}`)
  expect(await page.evaluate(() => window.loaded)).toEqual([])
  return page
}

/** Returns the colour and the element at a pixel of the page. */
const readPixel = (page: Page, x: number, y: number) =>
  page.evaluate(
    ([x, y]) => {
      const { frame, renderer, commands, picker } = window.engine
      // WebGL may clear its drawing buffer once a frame has been shown, so the frame is drawn in
      // the same task that reads the pixel.
      frame.renderNow()
      const gl = renderer.getContext()
      const pixel = new Uint8Array(4)
      // WebGL counts rows from the bottom, the page from the top. For y = 87 the row is 300 - 1 -
      // 87 = 212 at ratio 1, and 600 - 1 - 174 = 425 at ratio 2.
      const row = gl.drawingBufferHeight - 1 - y * devicePixelRatio
      gl.readPixels(x * devicePixelRatio, row, 1, 1, gl.RGBA, gl.UNSIGNED_BYTE, pixel)
      // `getUint32` reads four bytes with the highest first, and the shift drops the fourth, so a
      // code is made of the first three. The key is asked for separately, at the middle of the
      // pixel in coordinates from -1 to 1 with y upwards: pixel (200, 87) becomes about (0.0025,
      // 0.417).
      return {
        colour: [...pixel.subarray(0, 3)],
        codes: picker.read({ left: x, top: y, width: 1, height: 1 }).map(picture => picture.getUint32(0) >>> 8),
        key: commands.GetIdByMouse({ x: (x + 0.5) / 200 - 1, y: 1 - (y + 0.5) / 150 })
      }
    },
    [x, y] as const
  )

/** Matches a colour. GPUs round colours differently. */
const matchColour = (...colour: number[]) => colour.map(value => expect.toSatisfy((shown: number) => Math.abs(shown - value) <= 2))

/**
 * A union with one tuple per command, its name followed by its own parameters, so that a wrong
 * argument in a test is a type error.
 */
type Call = { [Name in keyof Commands]: [Name, ...Parameters<Commands[Name]>] }[keyof Commands]

const runCommands = (page: Page, ...calls: Call[]) =>
  page.evaluate(
    (calls: [string, ...unknown[]][]) => {
      // The function is taken off the object before it is called, so a command can't rely on
      // `this`. The calls run in order within one task of the page.
      for (const [name, ...rest] of calls) Reflect.get(window.engine.commands, name)(...rest)
    },
    calls as [string, ...unknown[]][]
  )

describe.each([1, 2])('at %i pixels a point', scale => {
  test('every element is rendered in its colour, and can be picked at the same place', async () => {
    const page = await open(scale, slabs.stem)
    expect(await page.evaluate(() => window.engine.rig.box)).toMatchObject({
      min: { x: 100, y: 100, z: 100 },
      max: { x: 20100, y: 12100, z: 8400 }
    })
    // An element of the merged slabs and a copied one are told apart by the second code: for the
    // copies below it is the element number itself, as 0x011170 is 70000 and 0x011171 is 70001.
    expect(await readPixel(page, 200, 87)).toEqual({ colour: matchColour(220, 220, 209), codes: [0x010000, 0xff0002], key: 'tag0_1002' })
    expect(await readPixel(page, 227, 292)).toMatchObject({ codes: [0x010002, 0x011170], key: 'tag0_70000' })
    expect(await readPixel(page, 307, 214)).toMatchObject({ codes: [0x010002, 0x011171], key: 'tag0_70001' })
    expect(await readPixel(page, 10, 290)).toEqual({ colour: matchColour(255, 255, 255), codes: [0, 0], key: '' })
  })
})

/** Pixels of the top slab and of a copy of the column. */
const slab = [200, 87] as const
const column = [307, 214] as const
const own = matchColour(220, 220, 209)

// Each row runs on a newly opened viewer. `#` separates keys, and a number without a tag, such as
// `1002`, addresses that element in whichever model has it. When the top slab is hidden, filtered
// or moved 50 m up, the expected key is that of the slab below, `tag0_1001`, which proves that
// picking ignores it just as drawing does. Shown colours differ from the given ones because of the
// lighting: 128 appears as 141.
test.each<[string, Call[], readonly [number, number], object]>([
  ['a colour', [['SetElementColor', 'tag0_1002#tag0_5', 255, 0, 0]], slab, { colour: matchColour(255, 0, 0), key: 'tag0_1002' }],
  ['a colour on all others', [['SetElementColor', 'tag0_1001', 0, 0, 128, true]], slab, { colour: matchColour(0, 0, 141) }],
  [
    'white takes it off',
    [
      ['SetElementColor', '1002', 9, 9, 9],
      ['SetElementColor', '1002', 255, 255, 255]
    ],
    slab,
    { colour: own }
  ],
  ['keys are matched whole', [['SetElementColor', 'tag1_1002#tag0_10020#tag0_2#002', 255, 0, 0]], slab, { colour: own }],
  ['a colour on a copy', [['SetElementColor', 'tag0_70001', 255, 0, 0]], column, { colour: matchColour(235, 0, 0), key: 'tag0_70001' }],
  ['a moved copy', [['SetElementOffset', 'tag0_70001', 0, 0, 50000]], column, { key: 'tag0_1000' }],
  ['a hidden copy', [['SetElementVisible', 'tag0_70001', false]], column, { key: 'tag0_1000' }],
  ['a hidden element', [['SetElementVisible', 'tag0_1002', false]], slab, { key: 'tag0_1001' }],
  ['a hidden model', [['SetModelVisible', 'tag0', false]], slab, { codes: [0, 0], key: '' }],
  ['a moved element', [['SetElementOffset', 'tag0_1002', 0, 0, 50000]], slab, { key: 'tag0_1001' }],
  [
    'a filter outlives a reset',
    [['FilterElements', 'tag0_1002'], ['SetElementVisible', '1002', true], ['ResetAllElement']],
    slab,
    { key: 'tag0_1001' }
  ],
  [
    'and goes with the next',
    [
      ['FilterElements', 'tag0_1002', true],
      ['FilterElements', '']
    ],
    slab,
    { key: 'tag0_1002' }
  ],
  [
    "the package's colour comes back",
    [
      ['SetElementPrimitiveColor', 'tag0_1002', 0, 128, 0, 1],
      ['SetElementPrimitiveAlpha', '1002', 0.5],
      ['ResetElementPrimitiveColor', '1002']
    ],
    slab,
    { colour: own }
  ],
  [
    'an own colour outlives a reset',
    [['SetElementPrimitiveColor', 'tag0_1002', 0, 128, 0, 1], ['SetElementVisible', '1002', false], ['ResetAllElement']],
    slab,
    { colour: matchColour(0, 141, 0) }
  ]
])('%s', async (_, calls, place, expected) => {
  const page = await open(1, slabs.stem)
  await runCommands(page, ...calls)
  expect(await readPixel(page, ...place)).toMatchObject(expected)
})

test('elements behind a translucent element are visible, whatever their order in the file', async () => {
  const page = await open(1, slabs.stem)
  // From below, slab 1000 comes first and the blue 1001 lies behind it. The blue shines through,
  // but a pick still returns the translucent slab in front.
  await runCommands(page, ['SetViewPort', 'bottom'], ['SetElementColor', 'tag0_1001', 0, 0, 255], ['SetElementAlpha', 'tag0_1000', 0.4])
  expect(await readPixel(page, 230, 120)).toMatchObject({ colour: matchColour(42, 42, 122), key: 'tag0_1000' })
})

test('elements with the same ID in two models stay separate, also after one model was removed', async () => {
  const page = await open(1, slabs.stem, 'Twin')
  // The point is on the upper face of the top slabs, at 8400. The first model reaches from x = 100
  // to 20100 and the twin from 25100 to 45100, so 5000 and 35000 hit one each.
  const at = (x: number) =>
    page.evaluate(point => window.engine.commands.Get2dPosBy3dPos(point).map(Math.round) as [number, number], `${x},6000,8400`)
  const [first, second] = [await at(5000), await at(35000)]

  await runCommands(page, ['SetElementColor', 'tag1_1002', 255, 0, 0])
  expect(await readPixel(page, ...first)).toMatchObject({ colour: own, key: 'tag0_1002' })
  expect(await readPixel(page, ...second)).toMatchObject({ colour: matchColour(255, 0, 0), codes: [0x020000, 0xff0002], key: 'tag1_1002' })
  await runCommands(page, ['SetElementColor', '1002', 0, 255, 0])
  for (const place of [first, second]) expect((await readPixel(page, ...place)).colour).toEqual(matchColour(0, 255, 0))

  await runCommands(page, ['RemoveModel', 'tag0'])
  expect(await readPixel(page, ...first)).toMatchObject({ codes: [0, 0], key: '' })
  // The first byte of the code falls from 2 to 1 when `tag0` goes, but the key must remain `tag1`.
  // The place was measured before the removal, so the camera mustn't move either.
  expect(await readPixel(page, ...second)).toMatchObject({ codes: [0x010000, 0xff0002], key: 'tag1_1002' })
})

test('a glTF model hides the elements behind it, but not those in front of it', async () => {
  for (const [stem, key, cut] of [
    ['Above', '', 0.02],
    ['Below', 'tag0_1002', 0]
  ] as const) {
    const page = await open(1, slabs.stem, stem)
    await runCommands(page, ['SetViewPort', 'top'])
    // A glTF model has no element keys, so a pick that hits it returns an empty one.
    expect((await readPixel(page, 230, 120)).key).toBe(key)
    // A section removes everything above the slabs.
    await runCommands(page, ['PlateClip', 'z-max', cut])
    // The value is a share of the scene's height, taken from the top. With the upper plate the
    // scene reaches from 100 to 9100, so 0.02 removes 180 mm and cuts at 8920: below the plate at
    // 9000, above the slabs at 8400.
    expect((await readPixel(page, 230, 120)).key).toBe('tag0_1002')
  }
})

test('a selection rectangle finds the visible elements, then the hidden ones layer by layer', async () => {
  const page = await open(1, slabs.stem)
  await runCommands(page, ['SetViewPort', 'top'])
  const within = (layers: number) =>
    page.evaluate(layers => {
      const found = window.engine.picker.within({ left: 0, top: 0, width: 400, height: 300 }, layers)
      return found.map(({ key }) => key).sort()
    }, layers)
  // Sorted as text, which puts 500 after 1002.
  const all = ['tag0_1000', 'tag0_1001', 'tag0_1002', 'tag0_500', 'tag0_70000', 'tag0_70001']
  expect([await within(5), await within(2), await within(1)]).toEqual([all, ['tag0_1001', 'tag0_1002'], ['tag0_1002']])
})

test('the exact surface of elements can be picked, also of copies, and of moved and hidden elements', async () => {
  const page = await open(1, slabs.stem)
  const reach = (keys: string) =>
    page.evaluate(keys => {
      // The coordinates come as one flat list of x, y, z, so every third number is an x. A box has
      // 12 triangles with 3 corners each, hence 36.
      const x = window.engine.commands.GetMeshById(keys).filter((_, n) => n % 3 === 0)
      return { corners: x.length, from: Math.min(...x), to: Math.max(...x) }
    }, keys)

  await runCommands(page, ['SetElementOffset', 'tag0_1000', 1000, 0, 0], ['SetElementVisible', 'tag0_1000', false])
  expect(await reach('tag0_1000')).toEqual({ corners: 36, from: 1100, to: 21100 })
  // Two boxes give 72 corners. There is no `tag1` on this page, so the last key adds nothing and
  // doesn't fail.
  expect(await reach('tag0_70001#tag0_500#tag1_1001')).toEqual({ corners: 72, from: 100, to: 12600 })
  await runCommands(page, ['PlaceModel', 'tag0', 500000, 0, 0, 0])
  expect(await reach('tag0_1001')).toEqual({ corners: 36, from: 500100, to: 520100 })
})

test("elements that a section cuts off are invisible and can't be picked, unless they are shown in grey", async () => {
  const page = await open(1, slabs.stem)
  // The slabs reach from 100 to 8400, so 0.45 cuts at 8400 - 3735 = 4665, between the top slab and
  // 1001, whose upper face is at 4400.
  await runCommands(page, ['PlateClip', 'z-max', 0.45])
  expect(await readPixel(page, ...slab)).toMatchObject({ key: 'tag0_1001' })
  await runCommands(page, ['SetClipMode', 1], ['PlateClip', 'z-max', 0.45])
  expect(await readPixel(page, ...slab)).toMatchObject({ colour: matchColour(93, 93, 93), key: 'tag0_1002' })
  await runCommands(page, ['ResetClip'])
  expect(await readPixel(page, ...slab)).toMatchObject({ colour: own, key: 'tag0_1002' })
})

test('a model moves and rotates as a whole, and a section includes all of it', async () => {
  const page = await open(1, slabs.stem, 'Twin', 'Above')
  const reach = (tag?: string) =>
    page.evaluate(tag => {
      const { min, max } = window.engine.commands.GetExtent(tag)
      return [...min.toArray(), ...max.toArray()].map(Math.round)
    }, tag)
  const rest = [100, 100, 100, 20100, 12100, 8400]
  expect(await reach('tag0')).toEqual(rest)
  // The section is set before the move, so it has to grow with the scene: the rectangle further
  // down must still find `tag0` at a height of 50 m.
  await runCommands(page, ['PlateClip', 'z-min', 0], ['PlaceModel', 'tag0', 0, 0, 50000, Math.PI / 2])
  // The same call again must change nothing, because a place is absolute and isn't added to the
  // last one.
  await runCommands(page, ['PlaceModel', 'tag0', 0, 0, 50000, Math.PI / 2])
  // A quarter turn around the centre (10100, 6100) swaps the half sizes 10000 and 6000: x becomes
  // 10100 ± 6000 and y 6100 ± 10000.
  expect(await reach('tag0')).toEqual([4100, -3900, 50100, 16100, 16100, 58400])
  expect(await reach()).toEqual([0, -3900, 100, 45100, 16100, 58400])
  const boxes = (...keys: string[]) =>
    page.evaluate(keys => keys.map(key => window.engine.commands.GetBoxById(key).max.toArray().map(Math.round)), keys)
  expect(await boxes('tag0_1002', 'tag0_70001', 'tag1_1000#tag1_1001')).toEqual([
    [16100, 16100, 58400],
    [16100, 8600, 54100],
    [45100, 12100, 4400]
  ])
  await runCommands(page, ['SetViewPort', 'top'])
  const keys = await page.evaluate(() => {
    const { commands, picker } = window.engine
    commands.ZoomFit(commands.GetExtent(), 40)
    return picker.within({ left: 0, top: 0, width: 400, height: 300 }).map(({ key }) => key.split('_')[0])
  })
  // `tag2` is the glTF plate, which has no keys to be found.
  expect(new Set(keys)).toEqual(new Set(['tag0', 'tag1']))
  await runCommands(page, ['PlaceModel', 'tag0', 0, 0, 0, 0], ['PlaceModel', 'tag2', 0, 0, 1000, 0])
  expect([await reach('tag0'), (await reach('tag2'))[2]]).toEqual([rest, 10000])
})

test('an exploded view moves elements and their markers away from the middle, and back again', async () => {
  const page = await open(1, slabs.stem)
  /** The heights of the top slab, of its reported centre, and of a marker on it. */
  const heights = () =>
    page.evaluate(() => {
      const { commands, root } = window.engine
      return [commands.GetMeshById('1002')[2], commands.GetCenterById('1002')?.[2], root.getObjectByName('ACT_pin')?.position.z]
    })
  await page.evaluate(() => {
    const { commands, root, highlights } = window.engine
    // Any object will do as a marker if its name is `ACT_` and the ID; the command below is given
    // the ID alone.
    root.add(Object.assign(highlights.clone(), { name: 'ACT_pin' }))
    commands.MarkerLinkElement('pin', 'tag0_1002')
  })

  // 4 m above the middle of a scene that measures 24.7566 m across.
  const push = (4000 * 100000) / 24756.6
  const rest = [8400, 8250, 0]
  expect(await heights()).toEqual(rest)
  // The shift depends on the current value and isn't added up: 10 gives about 161573 mm and 20
  // twice that. The reported centre stays at 8250, as it leaves the shift out. A precision of -1
  // allows a difference of 5 mm.
  for (const value of [10, 20]) {
    await runCommands(page, ['Blow', value])
    expect(await heights()).toEqual([8400 + push * value, 8250, push * value].map(height => expect.closeTo(height, -1)))
  }
  await runCommands(page, ['Blow', 0])
  expect(await heights()).toEqual(rest.map(height => expect.closeTo(height, 1)))
})

test('a marker can be picked through walls', async () => {
  const page = await open(1, slabs.stem)
  await page.evaluate(() => {
    const { commands, root } = window.engine
    // Slab 1000 is the lowest, covered by two others from the top. If the object weren't found,
    // the name would go to a throwaway object and the pick would return a slab.
    Object.assign(root.getObjectByName(commands.GetTempObjectById('tag0_1000')) ?? {}, { name: 'ACT_pin' })
  })
  await runCommands(page, ['SetViewPort', 'top'])
  expect((await readPixel(page, 230, 120)).key).toBe('ACT_pin')
})
