import { Box3, Triangle, type Vector2, Vector3 } from 'three'
import { extend } from '../commands'
import type { Engine } from '../engine'
import { elementAt } from '../surface'
import { disposeObject } from '../viewer'
import { showSnap, snapAt } from './snap'

declare module '../commands' {
  interface Commands {
    /**
     * Starts measuring: 0 distances, 1 angles, 2 surface areas of elements, 3 volumes of their bounding boxes. Calls `OnMeasureResult` with
     * each result.
     */
    StartMeasure(kind: number): void
    StopMeasure(): void
    ClearMeasure(): void
    /** Whether the last of four points is in the plane of the others. */
    M_JudgePlane(a: Vector3, b: Vector3, c: Vector3, d: Vector3): boolean
  }
  interface State {
    /** The points of the current distance or angle. */
    KV_PointsArray: Vector3[]
  }
}

const modes = [4, 5, 6, 7] as const

export function installMeasure(engine: Engine): void {
  const { commands, state, root, renderer } = engine
  extend(state, { KV_PointsArray: [] })
  extend(commands, {
    StartMeasure(kind) {
      const mode = modes[kind]
      if (mode) commands.SetClickMode(mode)
      renderer.domElement.style.cursor = 'crosshair'
    },
    StopMeasure() {
      commands.SetClickMode(3)
      renderer.domElement.style.cursor = ''
    },
    ClearMeasure() {
      for (const name of ['mypoint', 'myline', 'mytrig', 'angle0']) disposeObject(root.getObjectByName(name))
      state.KV_PointsArray = []
      showSnap(engine)
      commands.ShowProcess()
    },
    M_JudgePlane(a, b, c, d) {
      const normal = b.clone().sub(a).cross(c.clone().sub(b)).normalize()
      return Math.abs(d.dot(normal) - a.dot(normal)) < 0.01
    }
  })
}

/** Handles a click while distances (mode 4) or angles (5) are measured. The click after a result starts a new measurement. */
export function measurePoint(engine: Engine, at: Vector2): void {
  const { commands, state } = engine
  const distance = state.KV_ClickMode === 4
  if (state.KV_PointsArray.length >= (distance ? 2 : 3)) commands.ClearMeasure()
  const snap = snapAt(engine, at)
  showSnap(engine, snap)
  if (!snap) return
  state.KV_PointsArray.push(snap.point)
  commands.DrawPoints(state.KV_PointsArray)
  const [a, b, c] = state.KV_PointsArray
  if (distance && a && b) showDistance(engine, a, b)
  if (a && b && c) showAngle(engine, a, b, c)
}

/** Draws the distance of two points, and its components along the axes. */
function showDistance({ commands }: Engine, a: Vector3, b: Vector3): void {
  const alongX = new Vector3(a.x, b.y, b.z)
  const alongY = new Vector3(a.x, a.y, b.z)
  commands.DrawLineSegments([a, b])
  commands.DrawDashLineSegments([b, alongX], '#ff0000', 'x')
  commands.DrawDashLineSegments([alongX, alongY], '#00ff00', 'y')
  commands.DrawDashLineSegments([alongY, a], '#0000ff', 'z')
  const parts = a.clone().sub(b).toArray().map(Math.abs)
  commands.OnMeasureResult([a.distanceTo(b), ...parts].map(length => (length / 1000).toFixed(3)).join(','))
}

function showAngle({ commands }: Engine, a: Vector3, b: Vector3, c: Vector3): void {
  commands.DrawLineSegments1([a, b, c], 'angle0')
  const angle = commands.M_GetAngle(a.toArray(), b.toArray(), c.toArray())
  if (angle !== undefined) commands.OnMeasureResult(angle.toFixed(3))
}

/** Handles a click while surface areas (mode 6) or volumes (7) are measured. */
export function measureElement(engine: Engine, at: Vector2): void {
  const { commands, state } = engine
  const key = elementAt(engine, at)
  if (!key) return
  const corners = commands.GetMeshById(key)
  commands.DrawTrigs(corners)
  const size = state.KV_ClickMode === 6 ? surfaceOf(corners) / 1e6 : volumeOf(engine, key) / 1e9
  commands.OnMeasureResult(size.toFixed(2))
}

/** Reuses one triangle object, since an element may have a million triangles. */
function surfaceOf(corners: number[]): number {
  const triangle = new Triangle()
  let sum = 0
  for (let at = 0; at < corners.length; at += 9) {
    triangle.a.fromArray(corners, at)
    triangle.b.fromArray(corners, at + 3)
    triangle.c.fromArray(corners, at + 6)
    sum += triangle.getArea()
  }
  return sum
}

/** Returns the volume of an element's bounding box in its model, which doesn't change when the model is rotated or exploded. */
function volumeOf({ models }: Engine, key: string): number {
  const box = new Box3()
  for (const [{ space, source }, ordinals] of models.select(key)) {
    for (const ordinal of ordinals) box.union(space.restingBox(ordinal).translate(source.origin))
  }
  const { x, y, z } = box.getSize(new Vector3())
  return x * y * z
}
