import { Vector3 } from 'three'
import { freeStep } from './body'
import type { Engine } from './engine'
import { type Gesture, worthwhile } from './gesture'
import { renderAfterMove } from './render'
import { diagonal, follow, headOf, placeFirst, type Rig } from './rig'

/** Maximum pitch in first and third person */
const FIRST_LIMIT = Math.PI / 2
const THIRD_LIMIT = Math.PI / 3

/** The share of the remaining movement that each frame applies, so that a pan slows down gradually. */
const DAMPING = 0.2

/** Duration of the leg animation for one frame of a drag, in milliseconds */
const STRIDE = 28

/** Return the horizontal directions ahead and to the right for a yaw. */
export const ahead = (yaw: number): Vector3 => new Vector3(-Math.sin(yaw), Math.cos(yaw), 0)
export const rightOf = (yaw: number): Vector3 => new Vector3(Math.cos(yaw), Math.sin(yaw), 0)

/** Both walking cameras use the same gestures, but move different things. */
interface Walk {
  /** Zooms by the wheel. A factor below 1 moves closer. */
  zoom(factor: number): void
  /** Moves by two fingers or the panning button, in shares of the view; positive is right and down. */
  shift(x: number, y: number): void
  turned(): void
}

/** Applies a gesture to the first-person camera or the figure. Returns whether the movement continues without further input. */
export function walk(engine: Engine, gesture: Gesture): boolean {
  const { rig, renderer } = engine
  const { turn, pinch } = gesture
  const { from, to } = gesture.pan
  const { clientWidth, clientHeight } = renderer.domElement
  const { zoom, shift, turned } = rig.mode === 1 ? firstPerson(engine) : thirdPerson(engine)

  const factor = 1 + gesture.zoom * 8
  if (worthwhile(factor)) {
    gesture.zoom = 0
    zoom(factor)
  }
  pinch.from = pinch.to

  const x = (to.x - from.x) / clientWidth
  const y = (to.y - from.y) / clientHeight
  const gliding = x * x + y * y > 0.00001
  if (gliding) {
    shift(x, y)
    from.lerp(to, DAMPING)
  }

  if (turn.lengthSq()) {
    turnHead(rig, -turn.x, turn.y)
    turn.set(0, 0)
    turned()
  }
  return gliding
}

/** Rotates the head. A pitch beyond its limit is ignored. */
export function turnHead({ mode, look, walk }: Rig, yaw: number, pitch: number): void {
  const head = mode === 1 ? look : walk
  head.yaw += yaw
  if (Math.abs(head.pitch + pitch) <= (mode === 1 ? FIRST_LIMIT : THIRD_LIMIT)) head.pitch += pitch
}

/** Distance in millimetres for a movement of two fingers over the whole height of the view */
const STROKE = 10_000

/** Returns the possible step on the ground. Moving the fingers up, with a negative `y`, walks ahead. */
function groundStep(engine: Engine, eye: Vector3, yaw: number, x: number, y: number): Vector3 {
  // The movement continues after the gesture: the shares of all frames add up to 1 / DAMPING.
  const length = STROKE * DAMPING
  return freeStep(
    engine,
    eye,
    rightOf(yaw)
      .multiplyScalar(x * length)
      .addScaledVector(ahead(yaw), -y * length)
  )
}

function firstPerson(engine: Engine): Walk {
  const { rig, frame, state, commands } = engine
  const { position } = rig.first
  return {
    zoom(factor) {
      position.addScaledVector(ahead(rig.look.yaw), (1 - factor) * 0.1 * diagonal(rig.box))
      placeFirst(rig)
      renderAfterMove(engine)
    },
    shift(x, y) {
      const { yaw } = rig.look
      if (state.KV_bGravity) {
        position.add(groundStep(engine, position, yaw, x, y))
        commands.CalcGravity()
      } else {
        position.addScaledVector(rightOf(yaw), -5000 * x).z += 5000 * y
      }
      placeFirst(rig)
      frame.request()
    },
    turned() {
      placeFirst(rig)
      frame.request()
    }
  }
}

function thirdPerson(engine: Engine): Walk {
  const { rig, state, commands, walker } = engine
  const { feet, yaw, distance } = rig.walk
  const step = (): void => {
    follow(rig)
    walker.walk(false, STRIDE)
  }
  return {
    zoom: factor => commands.SetTpsDistance(distance - 100 * (1 - factor)),
    shift(x, y) {
      const eye = headOf(rig)
      if (state.KV_bGravity) {
        feet.add(groundStep(engine, eye, yaw, x, y))
        commands.CalcGravity()
      } else {
        feet.add(freeStep(engine, eye, rightOf(yaw).multiplyScalar(0.05 * rig.size * x)))
        feet.z -= 0.05 * rig.size * y
      }
      step()
    },
    turned: step
  }
}
