import { type Points, type Vector2, Vector3 } from 'three'
import { extend } from './commands'
import type { Engine } from './engine'
import { pointText, viewPoint } from './points'
import { hitAt } from './surface'
import { measureElement, measurePoint } from './tools/measure'
import { tapFace } from './tools/section'

/**
 * What a click does: 0 nothing, 1 report the point, 2 select, 3 both, measure 4 a distance, 5 an angle, 6 an area, 7 a volume, 8 choose a
 * face to section.
 */
type ClickMode = 0 | 1 | 2 | 3 | 4 | 5 | 6 | 7 | 8

declare module './commands' {
  interface Commands {
    /** Sets what a click does, and clears all measurements. */
    SetClickMode(mode: ClickMode): void
  }
  interface State {
    KV_ClickMode: ClickMode
  }
}

/** A pointer that has moved further than this, in pixels, is a drag and not a click. */
const SLOP = 20

type Click = (engine: Engine, at: Vector2) => void

const clicks: Partial<Record<ClickMode, Click>> = {
  1: reportPoint,
  2: select,
  3: selectAndReport,
  4: measurePoint,
  5: measurePoint,
  6: measureElement,
  7: measureElement,
  8: tapFace
}

/** Distinguishes clicks and taps from drags and pinches, and runs the action of the click mode. */
export function installClicks(engine: Engine): void {
  const { commands, state, renderer, signal } = engine
  const canvas = renderer.domElement
  let press: PointerEvent | undefined

  const hasLeft = ({ clientX, clientY }: PointerEvent): boolean =>
    !!press && Math.hypot(clientX - press.clientX, clientY - press.clientY) > SLOP

  const down = (event: PointerEvent): void => {
    // A second finger starts a pinch.
    press = event.isPrimary ? event : undefined
  }
  const move = (event: PointerEvent): void => {
    if (hasLeft(event)) press = undefined
  }
  const up = (event: PointerEvent): void => {
    const clicked = press?.pointerId === event.pointerId && event.button === 0 && !event.defaultPrevented && !hasLeft(event)
    press = undefined
    if (clicked) clicks[state.KV_ClickMode]?.(engine, viewPoint(engine, event.clientX, event.clientY))
  }

  canvas.addEventListener('pointerdown', down, { signal })
  canvas.addEventListener('pointermove', move, { signal })
  canvas.addEventListener('pointerup', up, { signal })

  extend(state, { KV_ClickMode: 3 })
  extend(commands, {
    SetClickMode(mode) {
      state.KV_ClickMode = mode
      commands.ClearMeasure()
    }
  })
}

function reportPoint(engine: Engine, at: Vector2): void {
  const key = engine.commands.GetIdByMouse(at)
  if (key && !isMarker(key)) report(engine, hitAt(engine, key, at)?.point)
  else engine.commands.OnClickBlank()
}

function select({ commands, state }: Engine, at: Vector2): void {
  if (!state.KV_needUpdate) return
  const key = commands.GetIdByMouse(at)
  if (isMarker(key)) commands.OnMarkerClick(markerName(key))
  else if (key) commands.OnElementSelected(key)
  else commands.OnClickBlank()
}

function selectAndReport(engine: Engine, at: Vector2): void {
  const { commands, state, raycaster, points } = engine
  const key = commands.GetIdByMouse(at)
  if (isMarker(key)) commands.OnMarkerClick(markerName(key))
  else if (key) {
    // Compute the point before the event: its handler may move the camera.
    const point = hitAt(engine, key, at)?.point
    const [crossing] = raycaster.intersectObjects(state.KV_CrossPoints.filter(({ visible }) => visible))
    commands.OnElementSelected(key)
    report(engine, point)
    if (crossing) commands.OnGridIntersectionClick(crossing.object.name)
  } else if (points.children.length) report(engine, scannedPoint(engine, at))
  else commands.OnClickBlank()
}

function report({ commands }: Engine, point: Vector3 | undefined): void {
  if (point) commands.OnClickPosition(pointText(point))
}

/** Returns the cloud point near the ray, with a tolerance for fingers. */
function scannedPoint({ raycaster, camera, points, rig }: Engine, at: Vector2): Vector3 | undefined {
  raycaster.setFromCamera(at, camera)
  raycaster.params.Points.threshold = camera.position.distanceTo(rig.pivot.position) / 100
  const [hit] = raycaster.intersectObjects<Points>(points.children, false)
  const { position } = hit?.object.geometry.attributes ?? {}
  if (hit && position) return new Vector3().fromBufferAttribute(position, hit.index ?? 0).applyMatrix4(hit.object.matrixWorld)
}

const isMarker = (key: string): boolean => key.startsWith('ACT_')
const markerName = (key: string): string => key.slice('ACT_'.length)
