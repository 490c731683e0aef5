/*
 * Checks the camera rig on a hall of 30 by 20 by 10 metres: home and side views, pivot moves,
 * saved views and the ray to the floor. Every test builds its own rig, since the functions change
 * it in place. The last test covers the parser that turns saved views back into numbers.
 */
import { Object3D, Ray, Vector3 } from 'three'
import { describe, expect, test } from 'vitest'
import { numbersText, readNumbers } from './points'
import { type CameraMode, createRig, getView, lookFrom, meetFloor, movePivot, resetCameras, setView } from './rig'

const size = Math.hypot(30000, 20000, 10000)
const closeTo = (...numbers: number[]) => numbers.map(number => expect.closeTo(number, 6))

function createHall() {
  const rig = createRig()
  // The box must be set before the reset, which derives the pivot, the distance and the near plane
  // from it.
  rig.box.max.set(30000, 20000, 10000)
  resetCameras(rig)
  return rig
}

test('the home view shows the whole scene from the front left and above', () => {
  const rig = createHall()
  expect(rig.pivot.position.toArray()).toEqual([15000, 10000, 5000])
  expect(numbersText(getView(rig))).toBe(`0,${-0.8 * size},0,-0.7853981633974483,-0.7853981633974483`)
  const from = rig.orbit.position
    .clone()
    .sub(rig.pivot.position)
    .divideScalar(0.8 * size)
  // Both angles are -45°: the height is sin 45° = 0.707, and the remaining 0.707 is split into
  // 0.707 * 0.707 = 0.5 for x and y.
  expect(from.toArray()).toEqual(closeTo(-0.5, -0.5, Math.SQRT1_2))
  expect(rig.orbit.near).toBe(size / 1000)
  expect(rig.first.position.toArray()).toEqual([15000, 2000, 5000])

  const before = getView(rig)
  // This leaves a box without size, which must not replace the last usable view or set the near
  // plane to 0.
  rig.box.max.set(0, 0, 0)
  resetCameras(rig)
  expect([getView(rig), rig.orbit.near]).toEqual([before, size / 1000])
})

/** For each side view, the directions that point right and up on the screen. */
test.each([
  ['front', [1, 0, 0], [0, 0, 1]],
  ['back', [-1, 0, 0], [0, 0, 1]],
  ['left', [0, -1, 0], [0, 0, 1]],
  ['right', [0, 1, 0], [0, 0, 1]],
  ['top', [1, 0, 0], [0, 1, 0]],
  ['bottom', [1, 0, 0], [0, -1, 0]]
])('the view from the %s has the right orientation', (side, right, top) => {
  const rig = createHall()
  movePivot(rig, new Vector3(1000, 2000, 3000))
  // The pivot is away from the centre of the hall, so this tells apart what each camera aims at:
  // the pivot in mode 0, the centre in mode 1.
  for (const [mode, camera, centre] of [
    [0, rig.orbit, [1000, 2000, 3000]],
    [1, rig.first, [15000, 10000, 5000]]
  ] as const) {
    rig.mode = mode
    lookFrom(rig, side)
    const shown = ([x, y, z]: number[]) =>
      new Vector3(x, y, z)
        .multiplyScalar(100)
        .add(new Vector3(...centre))
        .project(camera)
    const middle = shown([0, 0, 0])
    expect(middle.x).toBeCloseTo(0)
    // `toBeCloseTo` accepts less than 0.005 by default, so a point that passes here can't count as
    // centred.
    expect(shown(right).x).toBeGreaterThan(0.005)
    expect(shown(top).y - middle.y).toBeGreaterThan(0.005)
  }
})

describe('the orbit camera', () => {
  test('stays in place when its pivot moves, and turns around to a pivot behind it', () => {
    const rig = createHall()
    const { position, quaternion } = rig.orbit.clone()
    movePivot(rig, new Vector3(20000, 5000, 0))
    expect(rig.orbit.position.distanceTo(position)).toBeCloseTo(0, 6)
    expect(rig.orbit.quaternion.angleTo(quaternion)).toBeCloseTo(0, 6)

    const behind = position.clone().multiplyScalar(2)
    movePivot(rig, behind)
    expect(rig.orbit.position.distanceTo(position)).toBeCloseTo(0, 6)
    // Points behind a perspective camera project to a depth above 1.
    expect(behind.clone().project(rig.orbit).z).toBeLessThan(1)
    // Otherwise a flight to the pivot would pass it.
    expect(rig.arm.position.y).toBeLessThan(0)
  })

  test("doesn't flip the view when it passes over the top", () => {
    const rig = createHall()
    const turn = (pitch: number) => {
      setView(rig, [0, -10000, 0, pitch, 0])
      return rig.orbit.quaternion.clone()
    }
    // The pitches are 0.002 apart on either side of straight down. A flip would give an angle near
    // PI instead.
    expect(turn(-Math.PI / 2 + 0.001).angleTo(turn(-Math.PI / 2 - 0.001))).toBeCloseTo(0.002)
  })
})

test.each<CameraMode>([0, 1, 2])('a saved view of mode %i is restored exactly', mode => {
  const rig = createHall()
  rig.figure = new Object3D()
  rig.mode = mode
  setView(rig, [1200, -3400.5, 560, 0.3, 4])
  const { third, first, orbit } = rig
  // `toArray` copies the matrices, so the reset below can't change them.
  const places = [orbit, first, third].map(camera => camera.matrixWorld.toArray())
  const text = numbersText(getView(rig))
  resetCameras(rig)
  setView(rig, readNumbers(text, 5) as ReturnType<typeof getView>)
  expect(numbersText(getView(rig))).toBe(text)
  expect([orbit, first, third][mode]?.matrixWorld.toArray()).toEqual(places[mode])
})

test('in the home view, the figure looks in the direction of its camera', () => {
  const rig = createHall()
  rig.figure = new Object3D()
  rig.mode = 2
  setView(rig, [15000, 5000, 0, 2, 0])
  resetCameras(rig)
  expect(rig.figure.rotation.y).toBe(Math.PI)
  expect(rig.third.position.toArray()).toEqual([15000, 1000, 1700])
})

test('a ray hits the floor only from above, and only within the scene', () => {
  const rig = createHall()
  const at = (x: number, z: number, down: number) =>
    meetFloor(rig, new Ray(new Vector3(x, 100, z), new Vector3(0, 0, down)), 500)?.toArray()
  expect(at(200, 9000, -1)).toEqual([200, 100, 500])
  // The floor is at 500 and the hall starts at x = 0. So -200 is outside, a ray down from 400
  // starts below the floor, and a ray up from 400 meets it from beneath.
  expect([at(-200, 9000, -1), at(200, 400, -1), at(200, 400, 1)]).toEqual([undefined, undefined, undefined])
})

// Only the first three parts are read, so the 4 is dropped. `parseFloat` skips the leading space
// and the unit, but gives NaN for an empty part or "x".
test.each([
  ['1,2.5,-3e2,4', [1, 2.5, -300]],
  [' 1mm,2,3', [1, 2, 3]],
  ['1,2', undefined],
  ['1,,3', undefined],
  ['1,x,3', undefined],
  ['1,Infinity,3', undefined]
])('the text "%s" is read as %j', (text, numbers) => {
  expect(readNumbers(text, 3)).toEqual(numbers)
})
