/*
 * Drives the 3D viewer in a real browser and checks where the camera ends up after touch, mouse,
 * keyboard and command input. Two small packed models and a glTF block are written to a temporary
 * folder, which one server and one browser share across the tests; each test opens and closes its
 * own page. Input goes through Playwright or the DevTools protocol, and the result is read back
 * from window.engine, mostly as the five numbers of GetView. Those numbers are exact enough to
 * compare with arithmetic on pixels and millimetres, so changing a viewport, a box or a drag
 * length means recalculating the expected values.
 */
import { mkdtempSync, rmSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import type { Browser, BrowserContextOptions, Page } from 'playwright-core'
import { afterAll, beforeAll, describe, expect, test } from 'vitest'
import { writeFiles } from '../../scripts/models'
import { type Part, packModel } from '../../scripts/models-pack'
import { packGltf } from '../../scripts/models-plain'
import { launchBrowser, phone } from '../browser'
import { serveViewer } from './serve'

/**
 * Both stay undefined if the browser or the server fails to start, because they are assigned
 * together once both are ready.
 */
let browser: Browser
let served: Awaited<ReturnType<typeof serveViewer>>
/**
 * Created while the module loads, so the folder exists before beforeAll fills it.
 */
const models = mkdtempSync(join(tmpdir(), 'models-'))

/** Returns a box by its position in the scene: the viewer moves models by 100 mm along every axis. */
const createBox = (id: number, [x, y, z]: Part['at'], size: Part['size']): Part => ({
  id,
  at: [x - 100, y - 100, z - 100],
  size,
  name: '',
  kind: '',
  storey: '',
  colour: [200, 200, 200, 255]
})

beforeAll(async () => {
  // A floor at height 0 with a wall across it, 15 m from the front.
  const parts = [createBox(1, [0, 0, -300], [20000, 40000, 300]), createBox(2, [0, 15000, 0], [20000, 300, 9000])]
  // A house 500 km away, and a shed 8 km from it.
  const site = [createBox(1, [5e8, 5e8 + 8e6, 0], [4096, 4096, 4096]), createBox(2, [5e8, 5e8, 0], [4096, 4096, 4096])]
  // The files must be on disk before the tests ask the server for them. Ids in the tests follow
  // from here: tag0_2 is the box with id 2 of the first model, so the wall in Hall and the house
  // in Site.
  writeFiles(models, {
    ...packModel({ stem: 'Hall', meshes: [{ name: 'Hall_of_the_tests', parts }] }),
    ...packModel({ stem: 'Site', meshes: [{ name: 'Site_of_the_tests', parts: site }] }),
    ...packGltf('Block', { at: [0, 0, 0], size: [20000, 12000, 3000] })
  })
  ;[browser, served] = await Promise.all([launchBrowser(), serveViewer(models)])
})
afterAll(async () => {
  // Optional chaining keeps a failed start from causing a second error here, so the temporary
  // folder is still removed.
  await browser?.close()
  served?.close()
  rmSync(models, { recursive: true })
})

/**
 * Opens a page without the view cube, and returns it once loading has ended. The query adds
 * parameters such as a model. Browser.newPage gives the page a context of its own, so nothing
 * carries over between tests, and closing the page closes that context too.
 */
async function open(options: BrowserContextOptions, query = ''): Promise<Page> {
  const page = await browser.newPage(options)
  await page.goto(`${served.url}?cube=0&${query}`)
  // Evaluate waits for the promise in window.loaded. Anything but an empty list fails the test
  // here, before a half-loaded scene can produce confusing numbers.
  expect(await page.evaluate(() => window.loaded)).toEqual([])
  return page
}

/** Returns the numbers of the view after the camera has handled the last event. */
const readView = (page: Page): Promise<number[]> =>
  page.evaluate(async () => {
    // Input is applied in animation frames, so the view is read a few frames later. This also
    // makes the function useful as a plain wait, where its result is ignored.
    for (let frame = 0; frame < 3; frame++) await new Promise(requestAnimationFrame)
    // When the camera orbits, the second number is the negative distance to the pivot, the fourth
    // the vertical angle and the fifth the horizontal one, in radians. In camera modes 1 and 2,
    // the first three numbers are a position in millimetres.
    return window.engine.commands.GetView().split(',').map(Number)
  })

/** Shows the home view of an empty scene of 30 × 20 × 10 metres. Returns the scene's diagonal. */
async function showHomeView(page: Page): Promise<number> {
  // The box has to be set before the reset, which derives the view from it. The diagonal is
  // √(30000² + 20000² + 10000²), about 37417 mm, and the tests expect the home view at 0.8 times
  // that, about 29933 mm from the pivot.
  return page.evaluate(() => {
    const { rig, commands } = window.engine
    rig.box.max.set(30000, 20000, 10000)
    commands.ResetViewPort()
    return rig.size
  })
}

type Place = [x: number, y: number]

/** Puts fingers down at the first places, and moves them to each of the next ones. */
async function moveFingers(page: Page, ...steps: Place[][]): Promise<void> {
  // Playwright's touchscreen can tap but not drag, so the events are sent through the DevTools
  // protocol, which ties these tests to Chromium.
  const session = await page.context().newCDPSession(page)
  // The index serves as the id of a finger, so the places in every step must list the fingers in
  // the same order.
  const send = (type: 'touchStart' | 'touchMove' | 'touchEnd', places: Place[]) =>
    session.send('Input.dispatchTouchEvent', { type, touchPoints: places.map(([x, y], id) => ({ x, y, id })) })
  // The events are awaited one after the other: the first step puts the fingers down, and later
  // ones move them.
  for (const [n, places] of steps.entries()) await send(n ? 'touchMove' : 'touchStart', places)
  // Lets the camera handle the last move while the fingers are still down.
  await readView(page)
  await send('touchEnd', [])
}

/**
 * Moves to the start without a button, so that the press lands exactly there, and then reaches the
 * end in four move events.
 */
async function drag(page: Page, button: 'left' | 'middle' | 'right', from: Place, to: Place): Promise<void> {
  await page.mouse.move(...from)
  await page.mouse.down({ button })
  await page.mouse.move(...to, { steps: 4 })
  await page.mouse.up({ button })
}

/**
 * Five digits allow a difference of less than 0.000005, which is rounding noise for both radians
 * and millimetres.
 */
const closeTo = (numbers: number[]) => numbers.map(number => expect.closeTo(number, 5))

describe.each([1, 2])('at %i pixels a point', deviceScaleFactor => {
  test('fingers rotate and zoom the view, also after a rotation of the phone', async () => {
    const page = await open({ ...phone, deviceScaleFactor })
    const size = await showHomeView(page)
    const slant = -Math.PI / 4

    // A move of two pixels across and one down is too short for a drag, and the tap after it
    // mustn't turn the view either. The comparison is therefore exact.
    await moveFingers(page, [[100, 400]], [[102, 401]])
    await page.touchscreen.tap(200, 400)
    expect(await readView(page)).toEqual([0, -0.8 * size, 0, slant, slant])

    for (const viewport of [
      { width: 390, height: 844 },
      { width: 844, height: 390 }
    ]) {
      // The home view is shown again after the resize, since the expected angles depend on the new
      // width.
      await page.setViewportSize(viewport)
      await showHomeView(page)
      // A twentieth of the width turns the view by half a radian. At 390 pixels that is 19.5
      // pixels, so the 7 × 19.5 = 136.5 pixels to the right that count give −3.5, and the 19.5
      // pixels upwards give +0.5.
      const tenth = viewport.width / 20
      // The first six pixels of a drag don't turn the view: it could still be a tap. With slow frames, the next event may be far away.
      await moveFingers(page, [[94, 200]], [[100 + tenth, 200]], [[100 + 7 * tenth, 200 - tenth]])
      expect(await readView(page)).toEqual(closeTo([0, -0.8 * size, 0, slant + 0.5, slant - 3.5]))

      await showHomeView(page)
      // Only one finger moves. With two, a frame could be rendered between their events.
      await moveFingers(
        page,
        [
          [100, 200],
          [200, 200]
        ],
        [
          [100, 200],
          [240, 200]
        ]
      )
      // The zoom follows the ratio of the finger distances, not their difference in pixels. From
      // 100 to 140 pixels, 1 − 100/140 is 0.2857, and 0.26 times that is 0.0743, so the distance
      // shrinks from 0.8 to about 0.7257 diagonals. The angles must not change.
      expect(await readView(page)).toEqual(closeTo([0, (-0.8 + 0.26 * (1 - 100 / 140)) * size, 0, slant, slant]))
    }
    await page.close()
  })

  test('the mouse rotates and zooms the view, and its left button can be reserved for selecting', async () => {
    const page = await open({ viewport: { width: 400, height: 300 }, deviceScaleFactor })
    const size = await showHomeView(page)
    const [distance, slant] = [-0.8 * size, -Math.PI / 4]

    // A mouse turns the view by one radian per half width, five times slower than a finger. Here
    // 40 of 200 pixels give 0.2.
    await drag(page, 'left', [100, 100], [140, 100])
    expect(await readView(page)).toEqual(closeTo([0, distance, 0, slant, slant - 0.2]))
    // With mouse mode 1, the left drag must do nothing. The right drag then goes 40 pixels back,
    // which undoes the earlier −0.2, and 20 pixels down, which gives −0.1. Had the left drag
    // counted, the last angle would be off by 0.2.
    await page.evaluate(() => window.engine.commands.SetMouseMode(1))
    await drag(page, 'left', [100, 100], [140, 100])
    await drag(page, 'right', [140, 100], [100, 120])
    expect(await readView(page)).toEqual(closeTo([0, distance, 0, slant - 0.1, slant]))

    // Playwright expects the distance of the wheel in device pixels.
    await page.mouse.wheel(0, 0.5 * deviceScaleFactor)
    // Half a pixel of wheel leaves the distance exactly as it was. Together with the next 99.5 it
    // makes 100, which lengthens the distance by an eighth, just as a single turn of 100 does over
    // a label.
    expect((await readView(page))[1]).toBe(distance)
    await page.mouse.wheel(0, 99.5 * deviceScaleFactor)
    expect((await readView(page))[1]).toBeCloseTo(distance * 1.125, 5)
    await page.close()
  })
})

test('a drag that starts on a label rotates the view, and a tap on it counts as a tap', async () => {
  // Runs once with touch and once with a mouse. The phone object is also compared by identity
  // below to choose the kind of input, so it must be passed on as it is, not copied.
  for (const options of [phone, { viewport: { width: 390, height: 844 } }]) {
    const page = await open(options)
    await showHomeView(page)
    const before = await readView(page)
    const [x, y] = await page.evaluate(() => {
      const pin = document.createElement('button')
      pin.textContent = 'pin'
      // Counts clicks in the text of the label. The expected text, pin with one exclamation mark,
      // proves that the tap arrived once and that the drag wasn't taken for a click.
      pin.onclick = () => {
        pin.textContent += '!'
      }
      // The label sits at the centre of the 30 × 20 × 10 m box, and its place on the screen is
      // where the input starts.
      window.engine.commands.AddHtmlMarker('15000,10000,5000', pin, 'pin')
      return window.engine.commands.Get2dPosBy3dPos('15000,10000,5000')
    })
    // Gives the viewer some frames to put the label in its place before it is touched.
    await readView(page)
    const start: Place = [x, y]
    const end: Place = [x + 45, y]
    if (options === phone) {
      await page.touchscreen.tap(x, y)
      await moveFingers(page, [start], [end])
    } else {
      await page.mouse.click(x, y)
      await drag(page, 'left', start, end)
    }
    const turned = ((await readView(page))[4] ?? 0) - (before[4] ?? 0)
    // Of the 45 pixels, the first six don't count, for the mouse either, because on a label they
    // could still be a click. The other 39 are 0.2 radians at 195 pixels per radian for the mouse,
    // and one radian for a finger.
    expect(turned).toBeCloseTo((options === phone ? -5 : -1) * (39 / 195), 5)
    expect(await page.locator('.view-cube, button').allTextContents()).toEqual(['pin!'])
    await page.close()
  }
})

test('over a label, the wheel zooms, the right button opens no menu, and the middle one scrolls no page', async () => {
  const page = await open({ viewport: { width: 390, height: 844 } })
  await showHomeView(page)
  const [x, y] = await page.evaluate(() => {
    // The listeners on the window run after those further down in the page, so defaultPrevented
    // shows what the viewer has decided. The title keeps the last event: a right click also fires
    // mousedown, but contextmenu comes after it.
    for (const type of ['contextmenu', 'mousedown'])
      window.addEventListener(type, event => {
        document.title = `${type} ${event.defaultPrevented}`
      })
    window.engine.commands.AddHtmlMarker('15000,10000,5000', 'a long name', 'pin')
    return window.engine.commands.Get2dPosBy3dPos('15000,10000,5000')
  })
  const [, distance = 0] = await readView(page)
  await page.mouse.move(x, y)
  await page.mouse.wheel(0, 100)
  expect((await readView(page))[1]).toBeCloseTo(distance * 1.125, 5)
  await page.mouse.click(x, y, { button: 'right' })
  expect(await page.title()).toBe('contextmenu true')
  await page.mouse.click(x, y, { button: 'middle' })
  // Preventing mousedown is what stops the browser from starting its automatic scrolling on a
  // middle click.
  expect(await page.title()).toBe('mousedown true')
  await page.close()
})

test('releasing the mouse button outside the viewer ends the rotation', async () => {
  const page = await open({ viewport: { width: 390, height: 844 } })
  await showHomeView(page)
  const [x, y] = await page.evaluate(() => {
    // A fixed bar over the top 100 pixels plays the part of the page around the viewer. The button
    // goes down on the label and up on the bar, at height 50.
    const bar = document.createElement('div')
    bar.style.cssText = 'position:fixed;inset:0 0 auto;height:100px'
    document.body.append(bar)
    window.engine.commands.AddHtmlMarker('15000,10000,5000', 'a long name', 'pin')
    return window.engine.commands.Get2dPosBy3dPos('15000,10000,5000')
  })
  const before = await readView(page)
  await page.mouse.move(x, y)
  await page.mouse.down()
  await page.mouse.move(x, 50)
  await page.mouse.up()
  // Back over the viewer, no button is held, so these moves mustn't turn the view. If the viewer
  // missed the release, the 50 pixels to the right would show up in the last angle.
  await page.mouse.move(x, 300)
  await page.mouse.move(x + 50, 300)
  expect(await readView(page)).toEqual(before)
  await page.close()
})

test('a pinch zooms in on the point that was tapped last, and never past it', async () => {
  const page = await open(phone, 'model=/models/Hall/Hall.json')
  const tapped = '5000,4000,0'
  // Where the tapped point appears on the screen. It has to stay there while the camera gets
  // closer.
  const shown = () => page.evaluate(point => window.engine.commands.Get2dPosBy3dPos(point), tapped)
  const place = await shown()
  // Sets the pivot directly, in place of a real tap on the floor.
  await page.evaluate(point => window.engine.commands.SetPivot(point), tapped)
  // Spreads two fingers from 100 to 200 pixels and returns the distance to the pivot as a positive
  // number.
  const pinch = async (): Promise<number> => {
    await moveFingers(
      page,
      [
        [100, 200],
        [200, 200]
      ],
      [
        [50, 200],
        [250, 200]
      ]
    )
    return -((await readView(page))[1] ?? 0)
  }
  // Starting from infinity lets the first pinch pass the comparison below without a special case.
  let distance = Number.POSITIVE_INFINITY
  for (let n = 0; n < 4; n++) {
    const next = await pinch()
    expect(next).toBeGreaterThan(0)
    // Every pinch must get at least a tenth closer, yet the distance stays above zero, so the
    // camera doesn't pass the point.
    expect(next).toBeLessThan(distance * 0.9)
    distance = next
    expect(await shown()).toEqual(place.map(at => expect.closeTo(at, 1)))
  }
  // From closer, the way back would take many pinches.
  await page.evaluate(() => window.engine.commands.SetView('0,-150,0,-0.5,0'))
  // Starting 150 mm away, the same pinch ends at 100 mm.
  expect(await pinch()).toBeCloseTo(100)
  await page.close()
})

test('a finger on the model ends a flight to an element', async () => {
  const page = await open(phone, 'model=/models/Hall/Hall.json')
  await page.evaluate(() => {
    // Starting and pausing the flight in one call leaves no frame in between, so the view read
    // next can't change by itself while the tap is on its way.
    window.engine.commands.FlyTo('tag0_2', 1, true)
    window.engine.timeline.pause('fit')
  })
  const before = await readView(page)
  await page.touchscreen.tap(200, 400)
  await page.evaluate(() => {
    // With the clock running again and moved on by 500, a flight that had survived the tap would
    // change the view.
    window.engine.timeline.resume('fit')
    window.engine.timeline.advance(500)
  })
  expect(await readView(page)).toEqual(before)
  await page.close()
})

test('a drag keeps the grabbed point under the mouse, and the wheel goes to what is under it', async () => {
  const page = await open({ viewport: { width: 800, height: 600 } }, 'model=/models/Hall/Hall.json')
  // The pivot moves to the point that was grabbed or aimed at, so its place on the screen tells
  // whether that point stayed under the mouse.
  const pivot = () => page.evaluate(() => window.engine.rig.pivot.position.toArray())
  const shownAt = ([x, y, z]: number[]) => page.evaluate(point => window.engine.commands.Get2dPosBy3dPos(point), `${x},${y},${z}`)

  // From the front, too, where the floor is a line.
  for (const side of ['front', 'home']) {
    await page.evaluate(side => {
      window.engine.commands.ResetViewPort()
      window.engine.commands.SetViewPort(side)
    }, side)
    const before = await readView(page)
    await drag(page, 'right', [400, 380], [460, 420])
    // Guards against a drag that does nothing.
    expect(await readView(page)).not.toEqual(before)
    expect(await shownAt(await pivot())).toEqual([expect.closeTo(460, 1), expect.closeTo(420, 1)])
  }
  const held = await pivot()
  // This drag starts near the corner of the view, and the point held before follows by the same 30
  // and 20 pixels: 460 + 30 = 490 and 420 + 20 = 440.
  await drag(page, 'right', [20, 20], [50, 40])
  await readView(page)
  expect(await shownAt(held)).toEqual([expect.closeTo(490, 1), expect.closeTo(440, 1)])

  await page.mouse.move(300, 400)
  await page.mouse.wheel(0, -100)
  await readView(page)
  const aimed = await pivot()
  // The wheel must pick a new pivot under the mouse instead of zooming to the one of the last
  // drag.
  expect(aimed).not.toEqual(held)
  expect(await shownAt(aimed)).toEqual([expect.closeTo(300, 1), expect.closeTo(400, 1)])
  await page.close()
})

test('in walking mode, the camera stays on the floor, stops at walls, and ignores keys that are typed into a field', async () => {
  const page = await open({ viewport: { width: 400, height: 300 } }, 'model=/models/Hall/Hall.json')
  // The figure can arrive later than the model, so a loaded model alone isn't enough to start
  // walking.
  await page.waitForFunction(() => window.engine.rig.figure)
  // Sets the camera mode before the view, because the same five numbers are read as a position in
  // that mode. Then it presses the keys one by one and returns where the camera or the figure ends
  // up.
  const stand = async (mode: 1 | 2, view: string, ...keys: string[]) => {
    await page.evaluate(
      ([mode, view]) => {
        window.engine.commands.SetCameraMode(mode)
        window.engine.commands.SetView(view)
      },
      [mode, view] as const
    )
    for (const key of keys) {
      await page.keyboard.press(key)
      // Falls and collisions are handled in later tasks.
      await page.evaluate(() => new Promise(done => setTimeout(done)))
    }
    return readView(page)
  }

  await page.evaluate(() => window.engine.commands.SetCameraMode(2))
  // Without gravity, the figure hangs in the air: 4350 is halfway between the underside of the
  // floor at −300 and the top of the wall at 9000.
  expect(await readView(page)).toEqual([10000, 5000, 4350, 0, 0])
  await page.evaluate(() => window.engine.commands.ApplyGravity(true))
  // Falling ends with the floor at height 0. Mode 1 reports a point 1800 mm above it, and mode 2
  // reports the floor height itself.
  expect(await stand(1, '10000,5000,5000,0,0', 'x')).toEqual(closeTo([10000, 5000, 1800, 0, 0]))
  expect(await stand(2, '10000,5000,4350,0,0', 'x')).toEqual(closeTo([10000, 5000, 0, 0, 0]))
  await page.evaluate(() => window.engine.commands.ApplyGravity(false))

  await page.evaluate(() => window.engine.commands.ApplyCollision(true))
  // The front of the wall is at 15000. A free step is 200 mm, from 14000 to 14200. From 14700, the
  // camera is even put back to 14600, 400 mm before the wall. In mode 2, the figure reaches 14400
  // and a further step leaves it there.
  expect(await stand(1, '10000,14000,1800,0,0', 'w')).toEqual(closeTo([10000, 14200, 1800, 0, 0]))
  expect(await stand(1, '10000,14700,1800,0,0', 'w')).toEqual(closeTo([10000, 14600, 1800, 0, 0]))
  expect(await stand(2, '10000,14200,0,0,0', 'w')).toEqual(closeTo([10000, 14400, 0, 0, 0]))
  expect(await stand(2, '10000,14400,0,0,0', 'w')).toEqual(closeTo([10000, 14400, 0, 0, 0]))

  // The key goes down in the viewer but comes up in the field. The viewer must not go on treating
  // it as held, or the figure would keep walking.
  await page.keyboard.down('w')
  await page.evaluate(() => document.body.appendChild(document.createElement('input')).focus())
  await page.keyboard.up('w')
  expect(await stand(2, '10000,5000,0,0,0', 'w', 'ArrowLeft')).toEqual([10000, 5000, 0, 0, 0])
  const frames = await page.evaluate(async () => {
    let count = 0
    // Standing still also means that nothing is drawn: a key that was still held would show up as
    // frames within these 200 ms.
    window.engine.frame.onDrawn(() => count++)
    await new Promise(done => setTimeout(done, 200))
    return count
  })
  expect(frames).toBe(0)
  await page.close()
})

test('the figure starts in the first of several models, and two fingers move it over the floor', async () => {
  const page = await browser.newPage(phone)
  // No model named Missing is written to the folder, so this page is opened without the helper
  // that insists on an empty list.
  await page.goto(`${served.url}?cube=0&model=/models/Hall/Hall.json&model=/models/Missing/Missing.json`)
  // A parent means that the figure has been added to the scene, not just loaded.
  await page.waitForFunction(() => window.engine.rig.figure?.parent)
  await page.evaluate(() => {
    window.engine.commands.SetCameraMode(2)
    window.engine.commands.ApplyGravity(true)
  })
  expect(await readView(page)).toEqual(closeTo([10000, 5000, 0, 0, 0]))

  // Both fingers keep their distance of 90 pixels, so the gesture is a move and not a pinch. Going
  // up by 100 pixels walks forwards, along y.
  const fingers = (y: number): Place[] => [
    [150, y],
    [240, y]
  ]
  await moveFingers(page, fingers(500), fingers(400))
  const [x, y, z] = await readView(page)
  expect([x, z]).toEqual(closeTo([10000, 0]))
  expect(y).toBeGreaterThan(5300)
  await page.close()
})

test('the figure stands on a glTF model', async () => {
  const page = await browser.newPage(phone)
  await page.goto(`${served.url}?cube=0&model=/models/Block/Block.json`)
  await page.waitForFunction(() => window.engine.rig.figure?.parent)
  await page.evaluate(() => {
    window.engine.commands.SetCameraMode(2)
    window.engine.commands.ApplyGravity(true)
  })
  // The block is 3000 mm high, and gravity has to set the figure on top of it, not on the ground
  // at 0.
  expect((await readView(page)).map(Math.round)).toEqual([10000, 5000, 3000, 0, 0])
  await page.close()
})

test.each([1, 2] as const)('in mode %i fingers walk along a wall, not through it, unless it is a door', async mode => {
  const page = await open(phone, 'model=/models/Hall/Hall.json')
  await page.waitForFunction(() => window.engine.rig.figure?.parent)
  const go = async (door: string) => {
    await page.evaluate(
      ([door, mode]) => {
        const { commands } = window.engine
        commands.SetCameraMode(mode)
        commands.ApplyGravity(true)
        commands.CollisionFilter(door)
        // Every run starts again one metre before the wall, at the height that fits the mode, so
        // the second run doesn't depend on the first.
        commands.SetView(`10000,14000,${mode === 1 ? 1800 : 0},0,0`)
      },
      [door, mode] as const
    )
    const fingers = (x: number, y: number): Place[] => [
      [x, y],
      [x + 90, y]
    ]
    // The fingers go up and to the right. The wall takes away the forward part, and the sideways
    // part must still move the camera or figure along it.
    await moveFingers(page, fingers(100, 700), fingers(200, 400), fingers(250, 100))
    return readView(page)
  }
  const [x, y, z] = await go('')
  // At 14700, the walk has ended 300 mm before the wall, while x has grown by more than 300 mm.
  expect([y, z]).toEqual(closeTo([14700, mode === 1 ? 1800 : 0]))
  expect(x).toBeGreaterThan(10300)
  // With the ids joined by a hash sign, the wall counts as a door. It ends at 15300, so anything
  // beyond 15500 is well past it.
  expect((await go('tag0_1#tag0_2'))[1]).toBeGreaterThan(15500)
  await page.close()
})

test('the camera stays in front of a wall behind the figure, and hides the figure when it gets too close', async () => {
  const page = await open({ viewport: { width: 400, height: 300 } }, 'model=/models/Hall/Hall.json')
  await page.waitForFunction(() => window.engine.rig.figure?.parent)
  const cameraAt = async (y: number) => {
    await page.evaluate(y => {
      window.engine.commands.SetCameraMode(2)
      window.engine.commands.SetView(`10000,${y},0,0,0`)
    }, y)
    await readView(page)
    return page.evaluate(() => [window.engine.rig.third.position.y, window.engine.rig.figure?.visible])
  }
  // The wall ends at 15.3 m.
  expect(await cameraAt(20_000)).toEqual([16_000, true])
  const [y, isFigureShown] = await cameraAt(15_800)
  expect(y).toBeGreaterThan(15_300)
  expect(isFigureShown).toBe(false)
  await page.close()
})

// Near 500 km in millimetres, 32-bit floats are 32 mm apart. Positions rounded like that would
// make edges jump visibly as the camera turns.
test('an element far from the origin of a large site is rendered at its exact place', async () => {
  const page = await open({ viewport: { width: 400, height: 300 } }, 'model=/models/Site/Site.json')
  // The distance of the house's left edge from its exact position, while the camera turns in small steps.
  const errors = await page.evaluate(() => {
    const { commands, frame, renderer, rig } = window.engine
    commands.FlyTo('tag0_2')
    const { min } = commands.GetBoxById('tag0_2')
    const gl = renderer.getContext()
    return Array.from({ length: 12 }, (_, n) => {
      // Views the house from 7 m, turned by 0.0002 radians more each time.
      commands.SetView(`0,-7000,0,0,${n / 5000}`)
      frame.renderNow()
      const row = new Uint8Array(400 * 4)
      // Reads the middle row of the picture right after rendering, in the same task, because the
      // browser may clear the drawing buffer later. The sizes fit a viewport of 400 × 300 at one
      // pixel a point.
      gl.readPixels(0, 150, 400, 1, gl.RGBA, gl.UNSIGNED_BYTE, row)
      // The background is white, so the first pixel whose red isn't 255 is the left edge of the
      // house.
      const edge = Array.from({ length: 400 }, (_, x) => row[x * 4]).findIndex(red => red !== 255)
      return edge - commands.Get2dPosBy3dPos([min.x, min.y, rig.pivot.position.z].join())[0]
    })
  })
  for (const error of errors) expect(Math.abs(error)).toBeLessThan(1.1)
  expect(await page.evaluate(() => window.engine.commands.GetIdByMouse({ x: 0, y: 0 }))).toBe('tag0_2')
  await page.close()
})

test('saved views are shown one by one and as a tour', async () => {
  const page = await open({ viewport: { width: 400, height: 300 } }, 'model=/models/Hall/Hall.json')
  const run = (act: () => void) => page.evaluate(act).then(() => readView(page))
  const slant = -Math.PI / 4

  expect(await run(() => window.engine.commands.FlyTo('tag0_2'))).toEqual(closeTo([0, -3000, 0, slant, slant]))
  // The centre of the wall: 20000 / 2, 15000 + 300 / 2 and 9000 / 2.
  expect(await page.evaluate(() => window.engine.rig.pivot.position.toArray())).toEqual([10000, 15150, 4500])
  // Hall has no element 77. An unknown id must leave the view as it is.
  expect(await run(() => window.engine.commands.FlyTo('tag0_77'))).toEqual(closeTo([0, -3000, 0, slant, slant]))

  // The tour is so slow that the time between two calls makes no difference.
  const tour = () => {
    window.engine.commands.StartViewAnimation(['0,-1000,0,0,3', '0,-2000,0,0,-3', '0,-4000,0,0,0'], 1e9)
    // The whole tour takes 1e9, so each of its two legs takes 5e8, and this is the middle of the
    // first: −1500. The angle runs from 3 to −3 through 0, not the short way across π. Another 5e8
    // leads to the middle of the second leg, at −3000 and −1.5.
    window.engine.timeline.advance(2.5e8)
  }
  const around = (numbers: number[]) => numbers.map(number => expect.closeTo(number, 1))
  expect(await run(tour)).toEqual(around([0, -1500, 0, 0, 0]))
  expect(await run(() => void window.engine.timeline.advance(5e8))).toEqual(around([0, -3000, 0, 0, -1.5]))
  await run(() => window.engine.commands.StopViewAnimation())
  // After the stop, more time must not move the camera on.
  expect(await run(() => void window.engine.timeline.advance(5e8))).toEqual(around([0, -3000, 0, 0, -1.5]))

  // A tour ends with its camera mode.
  await run(tour)
  const start = await run(() => window.engine.commands.SetCameraMode(1))
  expect(await run(() => void window.engine.timeline.advance(5e8))).toEqual(start)
  await page.close()
})

test('the background has the exact colour, also after a lost WebGL context and as a sky box', async () => {
  const page = await open({ viewport: { width: 400, height: 300 } })
  const colour = () =>
    page.evaluate(() => {
      // Rendering and reading happen in one task, for the buffer may be empty once the browser has
      // shown the frame.
      const { renderer, frame } = window.engine
      frame.renderNow()
      const gl = renderer.getContext()
      const pixel = new Uint8Array(4)
      gl.readPixels(5, 5, 1, 1, gl.RGBA, gl.UNSIGNED_BYTE, pixel)
      return [...pixel]
    })
  await page.evaluate(() => window.engine.commands.SetBackColor(45, 123, 255))
  expect(await colour()).toEqual([45, 123, 255, 255])
  await page.evaluate(async () => {
    const { renderer } = window.engine
    const chip = renderer.getContext().getExtension('WEBGL_lose_context')
    // The listener is added before the context is lost, so the event can't be missed.
    const back = new Promise(done => renderer.domElement.addEventListener('webglcontextrestored', done))
    chip?.loseContext()
    // A context can be restored only after its loss has been reported to the page, hence the
    // delay.
    setTimeout(() => chip?.restoreContext(), 50)
    await back
  })
  expect(await colour()).toEqual([45, 123, 255, 255])

  // A piece of the blue background becomes the image for the sides of the sky box. The colour is
  // then set to black, so a blue pixel can only come from the sky.
  const body = await page.screenshot({ clip: { x: 0, y: 0, width: 16, height: 16 } })
  await page.route('**/sky/*.jpg', route => route.fulfill({ body, contentType: 'image/png' }))
  await page.evaluate(() => {
    window.engine.commands.SetBackColor(0, 0, 0)
    window.engine.commands.SetSkyBox('/sky/')
  })
  await page.waitForFunction(() => window.engine.scene.background)
  expect(await colour()).toEqual([45, 123, 255, 255])
  await page.evaluate(() => window.engine.commands.ClearSkyBox())

  // A transparent background is white in saved pictures.
  const taken = await page.evaluate(async () => {
    const { commands } = window.engine
    commands.SetBackColor(255, 255, 255, 0)
    const pen = document.createElement('canvas').getContext('2d') as CanvasRenderingContext2D
    pen.drawImage(await createImageBitmap((await commands.TakePicture()).image), 0, 0)
    return [...pen.getImageData(5, 5, 1, 1).data]
  })
  // The canvas itself holds four zeros, since white multiplied by an alpha of 0 is 0, while the
  // saved picture is opaque white.
  expect([taken, await colour()]).toEqual([Array(4).fill(255), [0, 0, 0, 0]])
  await page.close()
})

test('classic scripts open the viewer by name and replace its functions', async () => {
  const page = await open({})
  // The page already has a viewer. It is closed first, so that the script opens its own.
  await page.evaluate(() => window.engine.dispose())
  // Passed as a string, the code runs as a classic script in the global scope, where functions and
  // KV variables are plain globals. The value of the last expression is the answer; its leading
  // semicolon keeps the bracket from continuing the line above.
  const answers = await page.evaluate(`
    window.calls = []
    window.ReSetBackColor = () => calls.push('before')
    EngineConfig('viewer', false)
    KV_MouseMode = 1
    EngineConfig('viewer', false)
    calls.length = 0
    SetBackColor(0, 0, 0)
    const late = document.createElement('script')
    late.textContent = "function ReSetBackColor() { calls.push('after') }"
    document.body.append(late)
    SetBackColor(0, 0, 0)
    ;[...calls, document.querySelectorAll('#engineId').length, KV_MouseMode, KV_ClickMode]
  `)
  // The function declared late is found too, so the name has to be looked up at every call.
  // Opening twice leaves one engine element, and the mouse mode set in between survives.
  expect(answers).toEqual(['before', 'after', 1, 1, 3])
  await page.close()
})

test('an idle viewer requests no frames, and a closed one releases everything', async () => {
  const page = await browser.newPage()
  const warnings: string[] = []
  page.on('console', message => warnings.push(message.text()))
  // Runs before the scripts of the page and counts requested frames in the title. Reading the
  // title requests no frame, whereas readView would add to the count.
  await page.addInitScript(() => {
    const ask = window.requestAnimationFrame.bind(window)
    window.requestAnimationFrame = step => {
      document.title = `${Number(document.title || 0) + 1}`
      return ask(step)
    }
  })
  await page.goto(`${served.url}?model=/models/Hall/Hall.json`)
  await page.evaluate(() => window.loaded)
  await page.waitForFunction(() => window.engine.rig.figure)
  // Lets the last frames after loading pass, so that the count has settled before it is compared.
  await page.waitForTimeout(200)
  const frames = await page.title()
  await page.waitForTimeout(300)
  expect(await page.title()).toBe(frames)

  const session = await page.context().newCDPSession(page)
  const count = async () => {
    // Without a collection first, nodes that are merely waiting for it would count as leaks.
    await session.send('HeapProfiler.collectGarbage')
    const { nodes, jsEventListeners } = await session.send('Memory.getDOMCounters')
    return { nodes, jsEventListeners }
  }
  const reopen = (times: number) =>
    page.evaluate(async times => {
      for (let n = 0; n < times; n++) {
        await window.reopen()
        await new Promise(requestAnimationFrame)
      }
    }, times)
  // Two rounds come first, so that whatever is created just once is already part of the count
  // before.
  await reopen(2)
  const before = await count()
  await reopen(20)
  const after = await count()
  expect(after.jsEventListeners).toBe(before.jsEventListeners)
  // Twenty rounds may leave a few nodes, but fewer than one per round. Listeners must match
  // exactly.
  expect(after.nodes).toBeLessThan(before.nodes + 20)
  // Chromium warns about too many active WebGL contexts when closed viewers keep theirs.
  expect(warnings.filter(text => text.includes('contexts'))).toEqual([])
  await page.close()
})
