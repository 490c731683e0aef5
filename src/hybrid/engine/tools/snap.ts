import { MathUtils, Vector2, Vector3 } from 'three'
import { extend } from '../commands'
import type { Engine } from '../engine'
import { pointText, viewPoint } from '../points'
import { elementAt, hitAt } from '../surface'
import { createDots } from './dots'
import { createLines, overAll, through } from './lines'

declare module '../commands' {
  interface Commands {
    /** Shows a ring at a corner. */
    SetMeasurePoint(point: Vector3): void
    /** Shows a square on a face with the given normal. */
    SetMeasureRect(point: Vector3, normal: Vector3): void
  }
}

/** Maximum distance in millimetres at which a point snaps to a corner. */
const REACH = 50

interface Snap {
  point: Vector3
  /** Normal of the face, unless the point has snapped to a corner. */
  normal?: Vector3
}

/** Returns the corner or the point on a face for a measurement at a point of the view. */
export function snapAt(engine: Engine, at: Vector2): Snap | undefined {
  const key = elementAt(engine, at)
  const hit = key ? hitAt(engine, key, at) : undefined
  if (!hit) return
  const { mesh, ordinal, point, normal } = hit
  const nearest = new Vector3(Infinity, Infinity, Infinity)
  mesh.eachCorner(ordinal, corner => {
    if (corner.distanceToSquared(point) < nearest.distanceToSquared(point)) nearest.copy(corner)
  })
  return nearest.distanceTo(point) < REACH ? { point: nearest } : { point, normal }
}

export function installSnap(engine: Engine): void {
  const { commands, state, root, frame, renderer, signal } = engine
  const ring = createDots([new Vector3()], { size: 36, ring: 14 })
  const square = createSquare()
  ring.name = 'measurePoint'
  square.name = 'measureRect'
  for (const cursor of [ring, square]) {
    cursor.visible = false
    root.add(cursor)
  }

  extend(commands, {
    SetMeasurePoint(point) {
      ring.position.copy(point)
      ring.visible = true
    },
    SetMeasureRect(point, { x, y, z }) {
      const [nx, ny, nz] = [x, y, z].map(part => (Math.abs(part) < 0.0001 ? 0 : part)) as [number, number, number]
      square.position.copy(point)
      square.rotation.set(Math.acos(MathUtils.clamp(nz, -1, 1)), 0, Math.atan2(nx, -ny), 'ZXY')
      square.scale.setScalar((commands.GetDistanceFromCamera(pointText(point)) ?? 0) / 20000)
      square.visible = true
    }
  })

  const at = new Vector2()
  /** Runs once in each animation frame, however many mouse events there are. */
  const look = (): boolean => {
    if (isSnapping(state.KV_ClickMode)) showSnap(engine, snapAt(engine, at))
    return false
  }
  // Fingers can't hover. A tap shows the snapped point.
  renderer.domElement.addEventListener(
    'pointermove',
    ({ pointerType, buttons, clientX, clientY }) => {
      if (!isSnapping(state.KV_ClickMode) || pointerType !== 'mouse' || buttons) return
      at.copy(viewPoint(engine, clientX, clientY))
      frame.run(look)
    },
    { signal }
  )
}

/** Only distances and angles are measured between points. */
const isSnapping = (mode: number): boolean => mode === 4 || mode === 5

/** Shows the ring at a corner, the square on a face, or neither. */
export function showSnap({ commands, root }: Engine, snap?: Snap): void {
  const shown = root.children.filter(({ name, visible }) => visible && (name === 'measurePoint' || name === 'measureRect'))
  if (!snap && !shown.length) return
  for (const cursor of shown) cursor.visible = false
  if (snap?.normal) commands.SetMeasureRect(snap.point, snap.normal)
  else if (snap) commands.SetMeasurePoint(snap.point)
  commands.ShowProcess()
}

/** Orange with a white edge, like the ring, to be visible on light and dark walls. */
function createSquare() {
  const corners = [
    [-300, -300],
    [300, -300],
    [300, 300],
    [-300, 300],
    [-300, -300]
  ].map(([x, y]) => new Vector3(x, y, 0))
  const square = createLines(through(corners), 0xffffff, { ...overAll, linewidth: 4 })
  const inner = createLines(through(corners), 0xff9900, overAll)
  square.renderOrder = inner.renderOrder = 10
  square.add(inner)
  return square
}
