/*
 * Checks the scene layer above the engine: selection, marks, records, the tree, pins, clashes,
 * model placement and the camera. One browser page serves all tests, and a new scene with the
 * models `tag0` and `tag1` is opened on it before each of them. The tests hold a handle to that
 * scene and run their steps inside the page, returning plain values that can be compared here.
 * Many results are read as highlight colours from the engine's element tables, without looking at
 * pixels.
 */
import { mkdtempSync, rmSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import type { Browser, JSHandle, Page } from 'playwright-core'
import type { Mesh } from 'three'
import { afterAll, beforeAll, beforeEach, expect, test } from 'vitest'
import { slabs, writeFiles } from '../../scripts/models'
import { packModel, type Triple } from '../../scripts/models-pack'
import type { Scene } from '../../src/hybrid/scene/scene'
import { launchBrowser } from '../browser'
import type { ScenePage } from './scene'
import { serveViewer } from './serve'

let browser: Browser
let served: Awaited<ReturnType<typeof serveViewer>>
let page: Page
/**
 * Refers to the scene object inside the page. It is replaced for each test, and once within the
 * test that turns the phone.
 */
let viewed: JSHandle<Scene>
/**
 * A new folder for each run, so runs at the same time don't overwrite each other's models.
 */
const models = mkdtempSync(join(tmpdir(), 'models-'))
const main = slabs.stem

beforeAll(async () => {
  const beside = slabs.meshes[0]?.parts.map(part => ({ ...part, at: [25000, 0, part.at[2]] as Triple })) ?? []
  // The same ids in another model, 25 m to the right.
  writeFiles(models, { ...packModel(slabs), ...packModel({ stem: 'Twin', meshes: [{ name: 'Twin_of_the_slabs', parts: beside }] }) })
  ;[browser, served] = await Promise.all([launchBrowser(), serveViewer(models)])
  page = await browser.newPage({ viewport: { width: 400, height: 300 } })
  await page.goto(`${served.url}scene.html`)
})
// The server is closed before its folder is removed. After a failed setup, either variable may
// still be unset.
afterAll(async () => {
  await browser?.close()
  served?.close()
  rmSync(models, { recursive: true })
})
beforeEach(async () => {
  viewed = await page.evaluateHandle(names => (window as unknown as ScenePage).openScene(names), [main, 'Twin'])
})

/** Returns the highlight colour of each element as "r,g,b,a", or "hidden", or "own" without a highlight. */
const readColours = (...keys: string[]): Promise<string[]> =>
  viewed.evaluate(
    (scene, all) =>
      all.map(key => {
        // The first mesh that contains the key decides, and of its matches only the first one is
        // read, so keys should name a single element.
        for (const [{ table }, [ordinal = 0]] of scene.engine.models.select(key)) {
          // Checked before the colour, because a hidden element keeps its paint in the table.
          if (table.hidden[ordinal] || table.filtered[ordinal]) return 'hidden'
          // A paint packs four bytes with red lowest, so 0xff0000ff gives `255,0,0,255`. The
          // unsigned shift keeps alpha from turning negative. All bits set means that there is no
          // highlight.
          const paint = table.paint[ordinal] ?? 0
          return paint === 0xffffffff ? 'own' : [paint & 255, (paint >> 8) & 255, (paint >> 16) & 255, paint >>> 24].join()
        }
        return 'missing'
      }),
    keys
  )
const red = '255,0,0,255'

test('elements with the same number in two models are selected separately, and each change emits a new list', async () => {
  const lists = await viewed.evaluate(scene => {
    const { selection } = scene
    // The lists themselves are kept and read only after the last tap. If the selection changed one
    // list in place, all entries would be the same object and the count would be 1 instead of 4.
    const seen = [selection.ids.value]
    const tap = (key: string) => {
      scene.commands.OnElementSelected(key)
      seen.push(selection.ids.value)
    }
    tap('tag0_1000')
    // While adding, a tap toggles: the second tap on `tag0_1000` takes it out again and leaves the
    // twin's element selected.
    selection.isAdding = true
    tap('tag1_1000')
    tap('tag0_1000')
    return { count: new Set(seen).size, ids: seen.map(ids => ids.map(({ ModelID, ID }) => `${ModelID} ${ID}`)) }
  })
  expect(lists).toEqual({ count: 4, ids: [[], [`${main} 1000`], [`${main} 1000`, 'Twin 1000'], ['Twin 1000']] })
  expect(await readColours('tag0_1000', 'tag1_1000')).toEqual(['own', red])
  await viewed.evaluate(scene => {
    scene.selection.isAdding = false
    scene.commands.OnClickBlank()
  })
  expect(await readColours('tag1_1000')).toEqual(['own'])
})

// The expected looks are those of the tapped element and of one that wasn't tapped. With `others`
// the mark changes sides: the tapped element keeps its own look and the other one gets the mark.
// An alpha of 102 is 0.4 of 255.
test.each([
  ['color2', false, ['255,255,0,255', 'own']],
  ['alpha', false, ['255,255,255,102', 'own']],
  ['visible', false, ['hidden', 'own']],
  ['color1', true, ['own', red]],
  ['visible', true, ['own', 'hidden']]
] as const)('the mark %s, on all others: %s', async (mark, others, expected) => {
  await viewed.evaluate(
    (scene, [mark, others]) => {
      const { selection, commands } = scene
      selection.setMark(mark)
      selection.bOpposite.value = others
      commands.OnElementSelected('tag0_1000')
    },
    [mark, others] as const
  )
  expect(await readColours('tag0_1000', 'tag0_70000')).toEqual(expected)
})

test('after each further tap, the marks show which elements are selected', async () => {
  const keys = ['tag0_1000', 'tag0_1001', 'tag0_1002']
  await viewed.evaluate(({ selection, highlight, commands }, ID) => {
    commands.OnElementSelected('tag0_1000')
    // The elements of a record aren't selected.
    highlight.OnShowPosition({ ModelID: ID, ID: '1001' })
    selection.isAdding = true
    commands.OnElementSelected('tag0_1002')
  }, main)
  expect(await readColours(...keys)).toEqual([red, 'own', red])
  // Two keys in one tap are toggled one by one: 1001 joins the selection and 1002 leaves it.
  await viewed.evaluate(({ commands }) => commands.OnElementSelected('tag0_1001#tag0_1002'))
  expect(await readColours(...keys)).toEqual([red, red, 'own'])
  await viewed.evaluate(({ selection, commands }) => {
    // The tap takes 1001 out, so only 1000 is left in the selection, and the reversed mark goes to
    // the two others.
    selection.bOpposite.value = true
    commands.OnElementSelected('tag0_1001')
  })
  expect(await readColours(...keys)).toEqual(['own', red, red])
})

test('elements hidden in the tree stay hidden, except while a record shows them', async () => {
  await viewed.evaluate(scene => {
    // Group IDs are padded to 30 characters, whereas the rows of elements carry the plain number
    // that becomes part of a key such as `tag0_70000`.
    const group = (name: string) => name.padEnd(30, '-')
    const rows = [
      { glid: group('1'), pGlid: '0', name: '1层', level: 0 },
      { glid: '1000', pGlid: group('1'), name: '楼板', level: 1 },
      { glid: '70000', pGlid: group('1'), name: '柱', level: 1 }
    ]
    const { tree, models } = scene
    tree.fill(new Map(models.list.value.slice(0, 1).map(({ ID }) => [ID, rows])))
    // Opened from the outside in, and looked up again each time, because the list of rows changes
    // as rows are opened.
    for (const name of ['场景', scene.models.slots[0]?.Name, '1层']) {
      const row = tree.rows.value.find(({ node }) => node.name === name)
      if (row && !row.isOpen) tree.open(row)
    }
    const leaf = tree.rows.value.find(({ node }) => node.key === 'tag0_70000')
    // The elements start out ticked, so this takes the tick off the column and hides it.
    if (leaf) tree.tick(leaf)
  })
  const both = ['tag0_1000', 'tag0_70000'] as const
  expect(await readColours(...both)).toEqual(['own', 'hidden'])
  // A record that is linked to the ticked elements needs a view and a point for its pin.
  const ticked = await viewed.evaluate(({ tree, selection, commands }) => {
    selection.OnClickPosition('1,2,3')
    return tree.GetFilteredComponent().map(({ ID, currentPos, ViewPos }) => [ID, currentPos, ViewPos === commands.GetView()])
  })
  // The column is missing here because it isn't ticked.
  expect(ticked).toEqual([['1000', '1,2,3', true]])
  await viewed.evaluate(scene => scene.commands.OnElementSelected('tag0_1000'))
  // Selecting something else must not bring back what the tree has hidden.
  expect(await readColours(...both)).toEqual([red, 'hidden'])
  await viewed.evaluate((scene, ID) => scene.highlight.OnShowPosition({ ModelID: ID, ID: '70000' }), main)
  // The record has no saved view, so the other elements become translucent.
  expect(await readColours(...both)).toEqual(['255,255,255,127', red])
  // Leaving the record restores the state of the tree, so the column is hidden again. Only the
  // refresh below shows everything.
  await viewed.evaluate(scene => scene.commands.OnClickBlank())
  expect(await readColours(...both)).toEqual(['own', 'hidden'])
  await viewed.evaluate(scene => scene.Refresh())
  expect(await readColours(...both)).toEqual(['own', 'own'])
})

test('if only the elements of a record are shown, the others stay hidden until the view is reset', async () => {
  const both = ['tag0_1000', 'tag0_1001'] as const
  const marks = await viewed.evaluate(({ highlight, engine, ...scene }, ModelID) => {
    // The record comes first, so that there is a mark on 1001 to be removed when only 1000 is
    // shown. A copy left behind would draw an element that should be hidden.
    highlight.OnShowPosition({ ModelID, ID: '1001' })
    scene.SetElementVisibleAll({ ModelID, ID: '1000' })
    scene.commands.OnElementSelected('tag0_1000')
    return engine.highlights.children.length
  }, main)
  expect(marks).toBe(0)
  expect(await readColours(...both)).toEqual([red, 'hidden'])
  await viewed.evaluate(scene => scene.Refresh())
  expect(await readColours(...both)).toEqual(['own', 'own'])
})

test('a search continues in the next model, and restarts for another number', async () => {
  const found = (id: string) => viewed.evaluate((scene, number) => scene.highlight.flytoElementByID(number), id)
  // One step for each search: the first model, the twin, then the first model again.
  for (const expected of [
    [red, 'own'],
    ['own', red],
    [red, 'own']
  ]) {
    await found('1000')
    // Only red tells where the search has stopped, so any other look counts as `own`.
    expect(await readColours('tag0_1000', 'tag1_1000').then(all => all.map(look => (look === red ? red : 'own')))).toEqual(expected)
  }
  // The last search ended in the first model, so one that simply continued would go on to the
  // twin. Finding `tag0_70000` proves the restart.
  await found('70000')
  expect(await readColours('tag0_70000')).toEqual([red])
})

test('the copy that shows an element through others follows it, and disappears with its mark', async () => {
  /** The bounding boxes of all copies, and of the element. */
  const boxes = () =>
    viewed.evaluate(({ commands, engine }) => {
      // Three.js otherwise updates the world matrices while rendering, and no frame may have been
      // drawn since the last move.
      engine.root.updateMatrixWorld()
      const copies = engine.highlights.children.map(copy => {
        const { geometry, matrixWorld } = copy as Mesh
        geometry.computeBoundingBox()
        return geometry.boundingBox?.clone().applyMatrix4(matrixWorld)
      })
      return [...copies, commands.GetBoxById('tag0_1002')].map(box => box?.min.toArray().map(Math.round))
    })
  await viewed.evaluate(({ highlight }, ID) => {
    // Each record replaces the one before, so a single copy must remain, that of 1002.
    for (const number of ['1000', '1001', '1002']) highlight.OnShowPosition({ ModelID: ID, ID: number })
  }, main)
  // The moves build on each other, and the first one does nothing, to compare the copy at rest.
  // Four different positions at the end prove that each of the others really moved the element.
  const moves: ((scene: Scene) => void)[] = [
    () => {},
    ({ commands }) => commands.Blow(10),
    ({ commands }) => commands.PlaceModel('tag0', 5000, 0, 0, 1),
    ({ commands }) => commands.SetElementOffset('tag0_1002', 0, 700, 0)
  ]
  const seen = new Set<string>()
  for (const move of moves) {
    await viewed.evaluate(move)
    // The element's box comes last in the list. Without a copy it would land in `copy` and leave
    // `element` undefined, so the comparison would fail.
    const [copy, element, ...others] = await boxes()
    expect([copy, others]).toEqual([element, []])
    seen.add(String(copy))
  }
  expect(seen.size).toBe(moves.length)
  await viewed.evaluate(scene => scene.commands.OnClickBlank())
  expect(await boxes()).toHaveLength(1)
})

test('the home view ends a flight, and shows a model at its new place', async () => {
  // The rest pattern copies own properties only, so the methods called on `scene` below must be
  // properties of the object itself and not of a prototype.
  const pivot = await viewed.evaluate(async ({ commands, engine, ...scene }) => {
    scene.selection.currentElement = 'tag0_1000'
    scene.ModelTranslationXYZ(50000, 0, 0)
    scene.highlight.flytoElementByID('70000')
    commands.ResetViewPort()
    const view = commands.GetView()
    // A flight that was still running would change the view during this time.
    await new Promise(done => setTimeout(done, 300))
    return { isStill: commands.GetView() === view, x: Math.round(engine.rig.pivot.position.x) }
  })
  // The first model's centre was at 10100 and has moved by 50000. The middle of both models would
  // be at 47600.
  expect(pivot).toEqual({ isStill: true, x: 60100 })
})

test('the home view fits the screen, also after the phone was turned', async () => {
  const distance = () => viewed.evaluate(({ commands }) => Math.round(Number(commands.GetView().split(',')[1])))
  const turn = async (width: number, height: number) => {
    await page.setViewportSize({ width, height })
    // Waits two frames, one for each character of the string, so that the viewer can react to the
    // new size.
    await page.evaluate(async () => {
      for (const _ of '12') await new Promise(requestAnimationFrame)
    })
  }
  const wide = await distance()
  await turn(300, 600)
  const upright = await distance()
  // A scene opened at the upright size gives the distance to compare with. The handle is replaced
  // as well, so `distance` now reads the new scene.
  viewed = await page.evaluateHandle(names => (window as unknown as ScenePage).openScene(names), [main, 'Twin'])
  expect(upright).toBe(await distance())
  // Another view stays as it is, until the user taps the home button.
  await viewed.evaluate(({ commands }) => commands.SetView('0,-9000,0,0,0'))
  // Also gives the shared page back its normal size, which later tests need when they expect a
  // point at (200, 150).
  await turn(400, 300)
  expect(await distance()).toBe(-9000)
  await page.evaluate(() => document.querySelector<HTMLElement>('.view-cube .home')?.click())
  expect(await distance()).toBe(wide)
})

test("a model's rotation and translation are relative to its exported position", async () => {
  const corner = () =>
    viewed.evaluate(scene => {
      const { min } = scene.commands.GetExtent('tag1')
      return [min.x, min.y, min.z].map(Math.round)
    })
  await viewed.evaluate(scene => {
    scene.commands.OnElementSelected('tag1_1000')
    scene.ModelRotation('90')
    // Turning to 90 degrees twice must give 90, not 180. The centre is at (35100, 6100), so the
    // corner is at 35100 - 6000 = 29100 and 6100 - 10000 = -3900.
    scene.ModelRotation('90')
  })
  // The model is 20 m by 12 m and turns around its centre. The viewer moves all meshes by 100 mm.
  expect(await corner()).toEqual([29100, -3900, 100])
  await viewed.evaluate(scene => {
    scene.ModelTranslationXYZ('1000', 'abc', '-5')
    scene.ModelRotation('')
  })
  // Text that isn't a number counts as 0, also for the rotation, which is thereby undone: x is
  // 25100 + 1000, y stays at 100 and z is 100 - 5.
  expect(await corner()).toEqual([26100, 100, 95])
})

test('clashing pairs are highlighted, and can be selected by taps until the view is refreshed', async () => {
  const tap = (key: string) =>
    viewed.evaluate((scene, id) => {
      scene.commands.OnElementSelected(id)
      return scene.selection.ids.value.map(({ ID }) => ID)
    }, key)
  const pins = await viewed.evaluate((scene, ID) => {
    const side = (modelId: string, elementId: string) => ({ modelId, elementId })
    scene.clashes.addTudingByTwoElement(
      [
        { ID: 'a', markerName: '甲', model1: side(ID, '1000'), model2: side(ID, '70000') },
        // Without a model ID, the first model with such an element is used.
        { ID: 'b', markerName: '乙', model1: side('', '1001'), model2: side('', '999') },
        { ID: 'c', markerName: '丙', model1: side('', '998'), model2: side('', '999') }
      ],
      () => {}
    )
    scene.engine.frame.renderNow()
    return [...document.querySelectorAll('.scene-pin')].map(({ textContent }) => textContent)
  }, main)
  // The third pair has no pin because neither of its elements exists. The second has one, although
  // only 1001 was found.
  expect(pins).toEqual(['甲', '乙'])
  const faint = '255,255,255,51'
  // The two sides of a pair have different colours. Elements of the first model outside the pairs
  // fade to an alpha of 51, while the twin keeps its own look.
  expect(await readColours('tag0_1000', 'tag0_70000', 'tag0_1001', 'tag0_1002', 'tag1_1000')).toEqual([
    '178,34,34,255',
    '0,255,0,255',
    '178,34,34,255',
    faint,
    'own'
  ])
  // Until the refresh, a tap on an element outside the pairs selects nothing.
  expect(await tap('tag0_1002')).toEqual([])
  expect(await tap('tag0_70000')).toEqual(['70000'])
  expect(await readColours('tag0_70000')).toEqual([red])
  await viewed.evaluate(scene => scene.Refresh())
  expect(await tap('tag0_1002')).toEqual(['1002'])
})

test('grid axes can be shown again after they were removed, and an animation adds elements to an empty scene', async () => {
  const drawn = await viewed.evaluate((scene, ID) => {
    const { grids, engine } = scene
    const count = () => engine.grids.children.length
    const { gridName } = grids.addGrid('tag0')
    const first = count()
    grids.removeAllGridLine()
    const none = count()
    grids.addGrid('tag0')
    const again = count() === first
    // The grid lines were added hidden, so only the one named here is visible.
    grids.ShowGridLine('tag0', gridName[0] ?? '', true)
    const shown = engine.grids.children.filter(({ visible }) => visible).map(({ name }) => name)
    // Starting with an empty list must neither fail nor leave anything behind: the next call ends
    // up with exactly one element.
    scene.GrowthSimulation('[]', 4, 100)
    scene.GrowthSimulation(JSON.stringify([{ ModelID: ID, ID: '1000' }]), 4, 100)
    return { gridName, none, again, shown, growing: engine.state.KV_SimulateArray.length }
  }, main)
  expect(drawn).toEqual({ gridName: ['1F'], none: 0, again: true, shown: ['tag0_1F'], growing: 1 })
})

test('a model that is opened later joins the exploded view, the section and the wireframes', async () => {
  const looks = await page.evaluate(async name => {
    const { engine, commands, pins, ...scene } = await (window as unknown as ScenePage).openScene([name])
    // All three settings are made while only the first model is open, so the second can get them
    // only by taking over the state of the scene.
    commands.Blow(10)
    commands.PlateClip('x-min', 0.5)
    pins.SetWireFrame(true)
    await scene.open([{ ID: 'Twin', Name: '', DBName: 'Twin' }])
    const [twin] = engine.models.meshes('tag1')
    const top = () => commands.GetBoxById('tag1_1002').min.z
    const exploded = top()
    commands.Blow(0)
    // The raised height was measured before the explosion was taken back, so the difference is the
    // shift of the new model alone.
    return { raised: exploded - top() > 1000, cut: !!twin?.shading.section, wireframe: twin?.shading.solid?.wireframe }
  }, main)
  expect(looks).toEqual({ raised: true, cut: true, wireframe: true })
})

test('after a model was removed, the others are shown, and its elements are no longer selected', async () => {
  const left = await viewed.evaluate((scene, ID) => {
    scene.commands.OnElementSelected('tag0_1000#tag1_1000')
    scene.remove(ID)
    return [scene.selection.ids.value.map(({ ModelID }) => ModelID), Math.round(scene.engine.rig.pivot.position.x)]
  }, main)
  // The view has moved on to the twin, whose centre is at (25100 + 45100) / 2 = 35100.
  expect(left).toEqual([['Twin'], 35100])
})

test('elements that are selected in third person get a view that shows them, and a search ends third person', async () => {
  const point = '9000,5000,4400'
  const shown = await viewed.evaluate((scene, point) => {
    const { camera, commands, selection, highlight } = scene
    camera.setMode(2)
    commands.OnElementSelected('tag0_1001')
    commands.OnClickPosition(point)
    camera.LookTo(selection.getSelectedId())
    const place = commands.Get2dPosBy3dPos(point)
    // Set again, so that the final mode 0 can come only from the search.
    camera.setMode(2)
    highlight.flytoElementByID('500')
    return [...place, camera.mode.value]
  }, point)
  // The clicked point must appear in the middle of the 400 by 300 page.
  expect(shown).toEqual([expect.closeTo(200, 3), expect.closeTo(150, 3), 0])
})

test('pins behind the walking figure end third person, and are shown', async () => {
  const shown = await viewed.evaluate(({ camera, commands, pins }) => {
    const position = '9000,5000,4400'
    camera.setMode(2)
    // The figure stands at y = -5000 and is turned by half a circle, so the pin at y = 5000 is
    // behind it.
    commands.SetView(`9000,-5000,0,${Math.PI},0`)
    pins.add({ position, caption: '', colour: [255, 0, 0] })
    const before = commands.Get2dPosBy3dPos(position)
    pins.bringIntoView()
    return [...before, ...commands.Get2dPosBy3dPos(position), camera.mode.value]
  })
  // A point behind the camera is reported as (-1000, 0). Afterwards the pin may be up to 50 pixels
  // from the middle, which is what a precision of -2 allows.
  expect(shown).toEqual([-1000, 0, expect.closeTo(200, -2), expect.closeTo(150, -2), 0])
})

test('while the system has taken WebGL away, taking a picture fails instead of returning an empty one', async () => {
  const taken = viewed.evaluate(async ({ camera, engine }) => {
    // Three.js takes the context away as the system would. An error thrown in the page rejects the
    // promise here, while a returned picture would let it resolve and fail the test.
    engine.renderer.forceContextLoss()
    await camera.takePicture()
  })
  await expect(taken).rejects.toThrow('no picture')
})
