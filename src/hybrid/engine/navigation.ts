import { Plane, type Vector2, Vector3 } from 'three'
import { floorAt } from './cameras'
import type { Engine } from './engine'
import { type Gesture, worthwhile } from './gesture'
import { pointText, viewPoint } from './points'
import { renderAfterMove } from './render'
import { diagonal, placeOrbit } from './rig'
import { surfaceAt } from './surface'
import { dragFace } from './tools/section-drag'
import { walk } from './walking'

const TOUCH_SPEED = 5
/** The maximum distance that a pinch moves the camera, as a share of the scene's size. */
const PINCH_REACH = 0.26
/** The closest that a pinch gets to the pivot, in millimetres. Nothing is recognisable from there, and the way back must stay short. */
const PINCH_END = 100

/** Applies a gesture to the camera. Returns whether the movement continues without further input. */
export function navigate(engine: Engine, gesture: Gesture): boolean {
  if (engine.rig.mode !== 0) return walk(engine, gesture)
  zoom(engine, gesture)
  pinch(engine, gesture)
  pan(engine, gesture)
  turn(engine, gesture)
  return false
}

function zoom(engine: Engine, gesture: Gesture): void {
  const { rig } = engine
  // Many wheel events in one slow frame must not move the camera through the pivot.
  const factor = Math.max(0.1, 1 + gesture.zoom * gesture.zoomSpeed * 5)
  if (!worthwhile(factor)) return
  gesture.zoom = 0
  const target = factor < 1 ? surfaceAt(engine, gesture.at) : undefined
  if (target) turnAbout(engine, target)
  rig.arm.position.multiplyScalar(factor)
  placeOrbit(rig)
  renderAfterMove(engine)
}

function pinch(engine: Engine, { pinch }: Gesture): void {
  const { rig } = engine
  const factor = pinch.from / pinch.to
  if (!worthwhile(factor)) return
  pinch.from = pinch.to
  const { position } = rig.arm
  // Near the pivot, the zoom is proportional to the pinch, so the camera never passes the pivot.
  const share = Math.min(1, (PINCH_REACH * diagonal(rig.box)) / (position.length() || 1))
  position.multiplyScalar(1 - share * (1 - factor)).clampLength(PINCH_END, Infinity)
  placeOrbit(rig)
  renderAfterMove(engine)
}

/** Keeps the grabbed point under the pointer. `grabbed` is only set for the mouse. */
function pan(engine: Engine, { pan: { from, to }, grabbed, touch }: Gesture): void {
  const { rig } = engine
  if (from.equals(to)) return
  const anchor = grabbed ?? rig.pivot.position
  const start = panPoint(engine, from, grabbed)
  const end = panPoint(engine, to, grabbed)
  from.copy(to)
  if (touch || !start || !end) return
  rig.orbit.position.add(start).sub(end)
  turnAbout(engine, anchor)
  renderAfterMove(engine)
}

/** The steepest direction of view, as its z, in which the horizon is visible */
const HORIZON = -Math.sin(Math.PI / 8)

/**
 * Returns the point under the pointer on the plane in which the view is panned: the floor at the height of the grabbed point. If the pointer
 * hasn't grabbed the model, or the floor ends at a visible horizon, it is the plane through the pivot or the grabbed point across the view.
 */
function panPoint(engine: Engine, { x, y }: Vector2, grabbed?: Vector3): Vector3 | null | undefined {
  const { camera, raycaster, rig } = engine
  const way = camera.getWorldDirection(new Vector3())
  if (grabbed && way.z < HORIZON) return floorAt(engine, x, y, grabbed.z)
  raycaster.setFromCamera(viewPoint(engine, x, y), camera)
  const across = new Plane().setFromNormalAndCoplanarPoint(way, grabbed ?? rig.pivot.position)
  return raycaster.ray.intersectPlane(across, new Vector3())
}

function turn(engine: Engine, { turn, touch, rotateSpeed }: Gesture): void {
  const { rig, state } = engine
  if (!turn.lengthSq()) return
  if (state.KV_ClipBoxMode) {
    // On a portrait screen, the top and bottom faces would move faster than the finger.
    if (touch) turn.y /= 3
    dragFace(engine, turn)
  } else {
    turn.multiplyScalar(rotateSpeed * (touch ? TOUCH_SPEED : 1))
    rig.pivot.rotation.z -= turn.x
    rig.tilt.rotation.x += turn.y
    placeOrbit(rig)
    renderAfterMove(engine)
  }
  turn.set(0, 0)
}

/** Makes a point the pivot, and scales the axes so that they have the same size on the screen at every distance. */
function turnAbout({ commands, axes, rig }: Engine, point: Vector3): void {
  commands.SetPivot(pointText(point))
  axes.scale.setScalar(rig.orbit.position.distanceTo(point) / 200000)
}
