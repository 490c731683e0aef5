import { mkdtempSync, rmSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import type { Browser, BrowserContextOptions, Page } from 'playwright-core'
import { afterAll, beforeAll, describe, expect, test } from 'vitest'
import { slabs, writeFiles } from '../../scripts/models'
import { type Part, type Plan, packModel } from '../../scripts/models-pack'
import { packCloud } from '../../scripts/models-plain'
import { launchBrowser, phone } from '../browser'
import { serveViewer } from './serve'

declare global {
  interface Window {
    /** The viewer's callbacks: name and argument. */
    heard: [name: string, text?: string][]
  }
}

let browser: Browser
let served: Awaited<ReturnType<typeof serveViewer>>
const models = mkdtempSync(join(tmpdir(), 'models-'))

const wall: Part = { id: 7, name: '墙', kind: '墙', storey: '1层', at: [0, 0, 0], size: [8000, 2000, 3000], colour: [200, 0, 0, 255] }
/** A wall that the exporter has split into two parts, and a column with its faces inside out, which has an instance. */
const oddities: Plan = {
  stem: 'Oddities',
  meshes: [
    { name: 'Oddities_wall', parts: [wall, { ...wall, at: [0, 2600, 0] }] },
    { name: 'OdditiesS_column', parts: [{ ...wall, id: 8, at: [1000, 7000, 0], size: [-900, 900, 3000] }] }
  ],
  copies: [{ of: 8, to: [{ id: 70000, storey: '1层', by: [6000, 0, 0] }] }]
}

beforeAll(async () => {
  // One scanned point, in metres, high above the model.
  writeFiles(models, { ...packModel(slabs), ...packModel(oddities), ...packCloud('Scan', [[5, 6, 12]], [0, 0, 0]) })
  const launched = launchBrowser('--use-fake-device-for-media-stream', '--use-fake-ui-for-media-stream')
  ;[browser, served] = await Promise.all([launched, serveViewer(models)])
})
afterAll(async () => {
  await browser?.close()
  served?.close()
  rmSync(models, { recursive: true })
})

const desk = { viewport: { width: 800, height: 600 } }

async function open(options: BrowserContextOptions = desk, { stem }: Plan = slabs): Promise<Page> {
  const page = await browser.newPage(options)
  await page.goto(`${served.url}?cube=0&model=/models/${stem}/${stem}.json`)
  expect(await page.evaluate(() => window.loaded)).toEqual([])
  await page.evaluate(() => {
    window.heard = []
    const { commands } = window.engine
    // At this distance, the whole model is visible, also on a phone.
    commands.SetPrimitiveView(0, innerWidth < innerHeight ? 3 : 1.6)
    commands.ResetViewPort()
    const names = [
      'OnElementSelected',
      'OnClickPosition',
      'OnClickBlank',
      'OnMarkerClick',
      'OnGridIntersectionClick',
      'OnMeasureResult'
    ] as const
    for (const name of names) commands[name] = (...text: string[]) => window.heard.push([name, ...text] as [string, string])
  })
  return page
}

/** Renders some frames, and returns the callbacks since the last call. */
const takeCallbacks = (page: Page) =>
  page.evaluate(async () => {
    for (let frame = 0; frame < 3; frame++) await new Promise(requestAnimationFrame)
    return window.heard.splice(0)
  })

type Place = [x: number, y: number]

/** Returns the position of a scene point on the page. */
const toPagePosition = (page: Page, point: string): Promise<Place> =>
  page.evaluate(point => window.engine.commands.Get2dPosBy3dPos(point), point)

const click = async (page: Page, point: string) => page.mouse.click(...(await toPagePosition(page, point)))

/** Returns a hash of the canvas. */
const hashCanvas = (page: Page): Promise<string> =>
  page.evaluate(async () => {
    window.engine.frame.renderNow()
    const pixels = new TextEncoder().encode(window.engine.renderer.domElement.toDataURL())
    return new Uint8Array(await crypto.subtle.digest('SHA-1', pixels)).join()
  })

const readColour = async (page: Page, point: string): Promise<number[]> =>
  page.evaluate(
    async ([x, y]) => {
      const { frame, renderer } = window.engine
      frame.renderNow()
      const gl = renderer.getContext()
      const pixel = new Uint8Array(4)
      gl.readPixels(Math.round(x), gl.drawingBufferHeight - Math.round(y), 1, 1, gl.RGBA, gl.UNSIGNED_BYTE, pixel)
      return [...pixel.subarray(0, 3)]
    },
    await toPagePosition(page, point)
  )

/** Visible points on the roof, on the front edge of the slab below it, and on a column. */
const roof = '9000,5000,8400'
const edge = '10000,100,4250'
const column = '12350,100,2000'
const nowhere = '0,12100,13000'

/** Matches the text of a scene point that is at most 60 mm away along each axis. */
const matchPoint = (point: string) =>
  expect.toSatisfy((text: string) => {
    const there = point.split(',').map(Number)
    return text.split(',').every((number, axis) => Math.abs(Number(number) - (there[axis] ?? 0)) < 60)
  })

describe.each([1, 3])('at %i pixels a point', deviceScaleFactor => {
  test('a tap selects the element under the finger, also after a rotation of the phone; drags and pinches select nothing', async () => {
    const page = await open({ ...phone, deviceScaleFactor })
    const session = await page.context().newCDPSession(page)
    const touch = async (...steps: Place[][]) => {
      for (const [n, places] of [...steps, []].entries()) {
        const touchPoints = places.map(([x, y], id) => ({ x, y, id }))
        await session.send('Input.dispatchTouchEvent', { type: places.length ? (n ? 'touchMove' : 'touchStart') : 'touchEnd', touchPoints })
      }
    }
    for (const [width, height] of [
      [390, 844],
      [844, 390]
    ] as const) {
      await page.setViewportSize({ width, height })
      await page.evaluate(() => window.engine.commands.ResetViewPort())
      for (const [point, key] of [
        [roof, 'tag0_1002'],
        [edge, 'tag0_1001'],
        [column, 'tag0_70001']
      ] as const) {
        await page.touchscreen.tap(...(await toPagePosition(page, point)))
        expect(await takeCallbacks(page)).toEqual([
          ['OnElementSelected', key],
          ['OnClickPosition', matchPoint(point)]
        ])
      }
      const [x, y] = await toPagePosition(page, roof)
      await touch([[x, y]], [[x + 40, y]], [[x, y]])
      await touch(
        [[x, y]],
        [
          [x, y],
          [x + 50, y]
        ] as Place[],
        [[x, y]]
      )
      expect(await takeCallbacks(page)).toEqual([])
    }
    await page.close()
  })
})

test('the mode decides what a click reports', async () => {
  const page = await open()
  // Zooms in on the pointer.
  await page.mouse.move(...(await toPagePosition(page, roof)))
  await page.mouse.wheel(0, -50)
  await takeCallbacks(page)
  for (const [mode, point, expected] of [
    [0, roof, []],
    [1, roof, [['OnClickPosition', matchPoint(roof)]]],
    [1, nowhere, [['OnClickBlank']]],
    [2, roof, [['OnElementSelected', 'tag0_1002']]],
    [2, nowhere, [['OnClickBlank']]],
    [3, nowhere, [['OnClickBlank']]]
  ] as const) {
    await page.evaluate(mode => window.engine.commands.SetClickMode(mode), mode)
    await click(page, point)
    expect(await takeCallbacks(page)).toEqual(expected)
  }
  await page.close()
})

test('a press that moves 20 pixels is a click, 21 are a drag, and the right button never selects', async () => {
  const page = await open()
  const press = async (by: number, button: 'left' | 'right' = 'left') => {
    await page.evaluate(() => window.engine.commands.ResetViewPort())
    const [x, y] = await toPagePosition(page, roof)
    await page.mouse.move(x, y)
    await page.mouse.down({ button })
    await page.mouse.move(x + by, y)
    await page.mouse.up({ button })
    return (await takeCallbacks(page)).length
  }
  expect([await press(20), await press(21), await press(0, 'right')]).toEqual([2, 0, 0])
  await page.close()
})

/** Points close to the corners of the roof. Measuring snaps to the corners. */
const [left, right, back] = ['130,130,8400', '20070,130,8400', '130,12070,8400'] as const

test.each<[string, kind: number, points: string[], expected: string[]]>([
  ['a distance from corner to corner', 0, [left, right], ['20.000,20.000,0.000,0.000']],
  ['a third click begins anew', 0, [left, right, nowhere, left], ['20.000,20.000,0.000,0.000']],
  ['an angle at the second point', 1, [right, left, back], ['90.000']],
  ['no angle where two points are one', 1, [left, left, back], []],
  ['the surface of an element', 2, [roof], ['499.20']],
  ['the volume of its box', 3, [nowhere, roof], ['72.00']]
])('measures %s', async (_, kind, points, expected) => {
  const page = await open()
  const before = await hashCanvas(page)
  await page.evaluate(kind => window.engine.commands.StartMeasure(kind), kind)
  for (const point of points) await click(page, point)
  expect(await takeCallbacks(page)).toEqual(expected.map(text => ['OnMeasureResult', text]))
  expect(await hashCanvas(page)).not.toBe(before)
  await page.evaluate(() => window.engine.commands.StopMeasure())
  expect(await hashCanvas(page)).toBe(before)
  await page.close()
})

test("an element's volume stays the same when its model is rotated", async () => {
  const page = await open()
  await page.evaluate(() => {
    window.engine.commands.PlaceModel('tag0', 0, 0, 0, Math.PI / 4)
    window.engine.commands.StartMeasure(3)
  })
  await click(page, '10100,6100,8400')
  expect(await takeCallbacks(page)).toEqual([['OnMeasureResult', '72.00']])
  await page.close()
})

test('beside the model, a click finds only scanned points close to the pointer', async () => {
  const page = await open()
  await page.evaluate(async () => {
    const { commands } = window.engine
    const loaded = new Promise<void>(done => {
      commands.OnModelLoaded = () => done()
    })
    commands.AddPointCloud('/models/Scan/Scan.json', 'scan')
    await loaded
    commands.SetViewPort('front')
  })
  const [x, y] = await toPagePosition(page, '5000,6000,12000')
  await page.mouse.click(x + 2, y)
  await page.mouse.click(x + 40, y)
  expect(await takeCallbacks(page)).toEqual([['OnClickPosition', '5000,6000,12000']])
  await page.close()
})

test('the pointer shows a preview of the point that a click would measure', async () => {
  const page = await open()
  await page.evaluate(() => window.engine.commands.StartMeasure(0))
  const hover = async (point: string) => {
    await page.mouse.move(...(await toPagePosition(page, point)))
    await takeCallbacks(page)
    return page.evaluate(() =>
      ['measurePoint', 'measureRect'].flatMap(name => {
        const cursor = window.engine.root.getObjectByName(name)
        return cursor?.visible ? [name, cursor.position.toArray().join()] : []
      })
    )
  }
  expect(await hover(left)).toEqual(['measurePoint', '100,100,8400'])
  expect(await hover(roof)).toEqual(['measureRect', matchPoint(roof)])
  expect(await hover(nowhere)).toEqual([])
  await page.close()
})

test("a tap selects the top of the section box, a drag moves it, and elements that are cut off can't be seen, picked or measured", async () => {
  const page = await open(phone)
  const before = await hashCanvas(page)
  await page.evaluate(() => window.engine.commands.StartClip())
  const [x, y] = await toPagePosition(page, roof)
  const session = await page.context().newCDPSession(page)
  /** Drags down by some pixels. Returns the position of the section and the pitch of the camera. */
  const drag = async (by: number) => {
    const touch = (type: 'touchStart' | 'touchMove' | 'touchEnd', ...touchPoints: { x: number; y: number }[]) =>
      session.send('Input.dispatchTouchEvent', { type, touchPoints })
    await touch('touchStart', { x, y })
    await touch('touchMove', { x, y: y + 6 })
    await touch('touchMove', { x, y: y + 6 + by })
    await takeCallbacks(page)
    await touch('touchEnd')
    return page.evaluate(() => [window.engine.state.KV_zPercent1, Number(window.engine.commands.GetView().split(',')[3])])
  }
  const pitch = -Math.PI / 4
  expect(await drag(26)).toEqual([0, expect.closeTo(pitch - (5 * 26) / 195, 5)])
  await page.evaluate(() => window.engine.commands.ResetViewPort())
  await page.touchscreen.tap(x, y)
  // The section moves by the distance of the finger, relative to half the width of the page.
  expect(await drag(26)).toEqual([expect.closeTo(26 / 195, 5), expect.closeTo(pitch, 5)])
  // A tap beside the box deselects the face, and so does another tap on it, unless it belongs to a double tap.
  const tapAt = async (time: number, y: number) => {
    await page.evaluate(time => {
      performance.now = () => time
    }, time)
    await page.touchscreen.tap(x, y)
    return page.evaluate(() => window.engine.state.KV_ClipBoxMode)
  }
  expect(await tapAt(1e6, 5)).toBe(0)
  const face = await tapAt(2e6, y)
  expect(face).toBeGreaterThan(0)
  expect(await tapAt(2e6 + 250, y)).toBe(face)
  expect(await tapAt(3e6, y)).toBe(0)

  await page.evaluate(() => window.engine.commands.SetClickMode(3))
  const below = '9000,5000,4400'
  await page.touchscreen.tap(...(await toPagePosition(page, below)))
  expect(await takeCallbacks(page)).toEqual([
    ['OnElementSelected', 'tag0_1001'],
    ['OnClickPosition', matchPoint(below)]
  ])

  await page.evaluate(() => window.engine.commands.ClipAnimation('x-min', 0, 1, 60_000))
  await page.evaluate(() => window.engine.commands.StopClip())
  await takeCallbacks(page)
  expect(await hashCanvas(page)).toBe(before)
  await page.close()
})

test('the left and the right mouse button move the face of the section box under the pointer', async () => {
  const page = await open()
  await page.evaluate(() => window.engine.commands.StartClip())
  const [x, y] = await toPagePosition(page, roof)
  for (const button of ['left', 'right'] as const) {
    await page.evaluate(() => window.engine.commands.PlateClip('z-max', 0))
    await page.mouse.move(x, y)
    await page.mouse.down({ button })
    await page.mouse.move(x, y + 40)
    await takeCallbacks(page)
    await page.mouse.up({ button })
    expect(await page.evaluate(() => window.engine.state.KV_zPercent1)).toBeCloseTo((3 * 40) / 400, 5)
  }
  // A click leaves no face selected.
  await click(page, roof)
  expect(await page.evaluate(() => window.engine.state.KV_ClipBoxMode)).toBe(0)
  await page.close()
})

test('a click into a column that a section has cut open reports its inner side', async () => {
  const page = await open()
  await page.evaluate(() => {
    const { commands } = window.engine
    commands.SetElementVisible('1001#1002', false)
    commands.PlateClip('z-max', 0.65)
    commands.SetClickMode(1)
  })
  const inside = '12350,600,2900'
  await click(page, inside)
  expect(await takeCallbacks(page)).toEqual([['OnClickPosition', matchPoint(inside)]])
  await page.close()
})

test('a click through a wall that a section has cut open reports the surface that is visible behind it', async () => {
  const page = await open(desk, oddities)
  await page.evaluate(() => {
    const { commands } = window.engine
    commands.PlateClip('z-max', 0.5)
    commands.SetClickMode(1)
    commands.SetViewPort('front')
    const [x, y, z, , yaw] = commands.GetView().split(',')
    commands.SetView([x, y, z, -0.7, yaw].join())
  })
  const behind = '4000,2700,800'
  await click(page, behind)
  expect(await takeCallbacks(page)).toEqual([['OnClickPosition', matchPoint(behind)]])
  await page.close()
})

test('a selection rectangle returns an element once, although it is split into parts', async () => {
  const page = await open(desk, oddities)
  expect(await page.evaluate(() => window.engine.commands.RectCheck(0, 0, 800, 600)?.split('#').sort())).toEqual([
    'tag0_7',
    'tag0_70000',
    'tag0_8'
  ])
  await page.close()
})

test("the selection rectangle finds elements layer by layer, restores them, and doesn't count as a click", async () => {
  const page = await open()
  const before = await hashCanvas(page)
  const drag = async (from: Place, to: Place) => {
    await page.mouse.move(...from)
    await page.mouse.down()
    await page.mouse.move(...to, { steps: 3 })
    await page.mouse.up()
    return takeCallbacks(page)
  }
  const [x, y] = await toPagePosition(page, roof)
  await page.evaluate(() => window.engine.commands.StartRectCheck())
  expect(await drag([x + 5, y + 5], [x, y])).toEqual([['OnElementSelected', 'tag0_1002#tag0_1001#tag0_1000']])
  expect(await drag([790, 590], [900, 590])).toEqual([['OnElementSelected', '']])
  expect(await page.evaluate(() => window.engine.commands.RectCheck(0, 0, 800, 600)?.split('#').sort())).toEqual([
    'tag0_1000',
    'tag0_1001',
    'tag0_1002',
    'tag0_500',
    'tag0_70000',
    'tag0_70001'
  ])
  expect(await page.locator('.tempDiv').count()).toBe(0)
  expect(await hashCanvas(page)).toBe(before)
  await page.evaluate(() => window.engine.commands.CloseRectCheck())
  expect(await drag([x, y], [x + 50, y])).toEqual([])
  expect(await hashCanvas(page)).not.toBe(before)
  await page.close()
})

test('picture and label markers are shown, and removed completely', async () => {
  const page = await open()
  await page.evaluate(() => window.engine.commands.SetViewPort('front'))
  const before = await hashCanvas(page)
  await page.evaluate(async () => {
    const { commands, state } = window.engine
    // The next model is still loading.
    state.KV_needUpdate = false
    const red = Object.assign(document.createElement('canvas'), { width: 8, height: 8 })
    const pen = red.getContext('2d') as CanvasRenderingContext2D
    pen.fillStyle = '#ff0000'
    pen.fillRect(0, 0, 8, 8)
    const address = red.toDataURL()
    commands.AddMarker('10000,-500,1000', address, 2, 2, 'before')
    commands.AddMarker('10000,6000,8000', address, 2, 2, 'behind the edge of the roof')
    commands.AddMarker('15000,6000,8000', address, 2, 2, 'through it', true)
    commands.AddHtmlMarker('10000,0,5000', '<img src=x onerror="window.loaded=0"> & 裂缝', 'label')
    await new Promise(done => setTimeout(done, 200))
  })
  const red = [255, 0, 0]
  expect(await readColour(page, '10000,-500,2000')).toEqual(red)
  expect(await readColour(page, '10000,6000,8250')).not.toEqual(red)
  expect(await readColour(page, '15000,6000,8250')).toEqual(red)
  // Markers can be clicked even if elements cover them.
  for (const point of ['10000,-500,2000', '10000,6000,8250']) await click(page, point)
  expect(await takeCallbacks(page)).toEqual([
    ['OnMarkerClick', 'before'],
    ['OnMarkerClick', 'behind the edge of the roof']
  ])

  const label = page.getByText('<img src=x onerror="window.loaded=0"> & 裂缝')
  const [x, y] = await toPagePosition(page, '10000,0,5000')
  const box = await label.boundingBox()
  expect([box && box.x + box.width / 2, box && box.y + box.height / 2]).toEqual([expect.closeTo(x, 0), expect.closeTo(y, 0)])

  await page.evaluate(() => {
    window.engine.commands.RemoveMarker('before')
    window.engine.commands.ClearMarker()
  })
  expect(await label.count()).toBe(0)
  expect(await hashCanvas(page)).toBe(before)
  await page.close()
})

test('cameras and videos run only while a marker shows them', async () => {
  const page = await open()
  const frame = () => page.evaluate(() => window.engine.renderer.info.render.frame)
  const start = () =>
    page.evaluate(async () => {
      const video = document.createElement('video')
      const playing = new Promise(done => video.addEventListener('playing', done))
      window.engine.commands.AddCameraMarker('10000,-2000,0', video, 4, 3, 'camera')
      await playing
      Object.assign(window, { track: (video.srcObject as MediaStream).getTracks()[0] })
    })
  const camera = () => page.evaluate(() => (Reflect.get(window, 'track') as MediaStreamTrack).readyState)

  await start()
  await expect.poll(frame).toBeGreaterThan((await frame()) + 2)
  expect(await camera()).toBe('live')
  await page.evaluate(() => window.engine.commands.RemoveMarker('camera'))
  await takeCallbacks(page)
  const last = await frame()
  await page.waitForTimeout(400)
  expect([await frame(), await camera()]).toEqual([last, 'ended'])

  await start()
  await page.evaluate(() => window.engine.dispose())
  expect(await camera()).toBe('ended')
  await page.close()
})

test('grids show by storey, report the crossing behind an element, and go with their model', async () => {
  const page = await open()
  const before = await hashCanvas(page)
  expect(await page.evaluate(() => [window.engine.commands.GetGridList('tag0'), window.engine.commands.GetGridList('tag9')])).toEqual([
    ['1F'],
    []
  ])
  await page.evaluate(() => window.engine.commands.ShowGrid('tag0_1F', true))
  await page.waitForFunction(() => window.engine.grids.getObjectByName('word'))
  expect(await hashCanvas(page)).not.toBe(before)

  await page.evaluate(() => window.engine.commands.SetViewPort('front'))
  await click(page, '6000,100,130')
  expect(await takeCallbacks(page)).toEqual([
    ['OnElementSelected', 'tag0_1000'],
    ['OnClickPosition', expect.anything()],
    ['OnGridIntersectionClick', 'A,1']
  ])
  await page.evaluate(() => {
    window.engine.commands.ShowGrid('tag0_1F', false)
    window.engine.commands.ResetViewPort()
  })
  expect(await hashCanvas(page)).toBe(before)
  await page.evaluate(() => window.engine.commands.RemoveModel('tag0'))
  expect(await page.evaluate(() => [window.engine.grids.children.length, window.engine.state.KV_CrossPoints.length])).toEqual([0, 0])
  await page.close()
})

test('a simulation builds up its groups of elements in order, can be paused, and restores the model at its end', async () => {
  const page = await open()
  const before = await hashCanvas(page)
  const colours = async () => [await readColour(page, roof), await readColour(page, edge), await readColour(page, column)]
  const own = await colours()
  const advance = (time: number) =>
    page.evaluate(time => {
      window.engine.timeline.advance(time)
      const { frame, state } = window.engine
      frame.renderNow()
      return state.KV_SimulateArray.map(({ name, node }) => [name, node.visible])
    }, time)
  // The simulation is so slow that the time between two calls makes no difference.
  await page.evaluate(() => {
    const { commands } = window.engine
    commands.SetElementColor('tag0_1000', 255, 0, 0)
    commands.SetElementVisible('tag0_1002', false)
    commands.SimulateObjectClipAnimation(commands.GetSimulateObjectById('tag0_1000#tag0_1001#tag0_500'), 'z-max', 1, 0, 1e9)
    commands.SimulateObjectClipAnimation(commands.GetSimulateObjectById('tag0_1002#tag0_70000#tag0_70001'), 'z-max', 1, 0, 1e9, 1e9)
    commands.SetModelVisible('tag0', false)
  })
  expect(await advance(5e8)).toEqual([
    ['simulate_0', true],
    ['simulate_1', false]
  ])
  const half = await hashCanvas(page)
  // Another step is added to the paused simulation.
  await page.evaluate(() => {
    const { commands } = window.engine
    commands.PauseSimulateAnimation()
    commands.SimulateObjectClipAnimation('simulate_2', 'z-max', 1, 0, 1e9)
  })
  await advance(5e8)
  expect(await hashCanvas(page)).toBe(half)
  await page.evaluate(() => window.engine.commands.ResumeSimulateAnimation())
  expect(await advance(1.5e9)).toEqual([
    ['simulate_0', true],
    ['simulate_1', true]
  ])
  // After the simulation, the elements have their own colours.
  expect(await colours()).toEqual(own)

  await click(page, roof)
  expect(await takeCallbacks(page)).toEqual([])
  await page.evaluate(() => {
    window.engine.commands.StopSimulate()
    window.engine.commands.ResetAllElement()
  })
  expect(await hashCanvas(page)).toBe(before)
  await click(page, roof)
  expect(await takeCallbacks(page)).toHaveLength(2)
  await page.close()
})

test('a recoloured instance whose faces are inside out looks the same after the simulation has built it', async () => {
  const page = await open(desk, oddities)
  const top = '6650,7550,3100'
  await page.evaluate(() => window.engine.commands.SetElementPrimitiveColor('tag0_70000', 0, 0, 255, 1))
  const before = await readColour(page, top)
  await page.evaluate(() => {
    const { commands, timeline } = window.engine
    commands.SimulateObjectClipAnimation(commands.GetSimulateObjectById('tag0_70000'), 'z-max', 1, 0, 1000)
    commands.SetModelVisible('tag0', false)
    timeline.advance(1000)
  })
  expect(await readColour(page, top)).toEqual(before)
  await page.close()
})

test('elements clash where their boxes touch; copies and unknown keys take no part', async () => {
  const page = await open()
  const clashes = (first: string, second: string) =>
    page.evaluate(([first, second]) => window.engine.commands.CollisionDetection(first, second), [first, second] as const)
  // The column stands between two slabs.
  expect(await clashes('tag0_500#tag0_70000#tag0_9', 'tag0_1002#tag0_1001#tag0_1000#')).toEqual([
    ['tag0_500', 'tag0_1000'],
    ['tag0_500', 'tag0_1001']
  ])
  expect(await clashes('tag0_1002', 'tag0_1002#tag0_1002')).toEqual([['tag0_1002', 'tag0_1002']])
  expect(await clashes('', 'tag0_1002')).toEqual([])
  await page.close()
})
