import { Vector3 } from 'three'
import { freeStep } from './body'
import type { Engine } from './engine'
import { type Gesture, worthwhile } from './gesture'
import { moved } from './render'
import { diagonal, follow, placeFirst, type Rig } from './rig'

/** How far up or down a person looks, and the camera behind the figure. */
const FIRST_LIMIT = Math.PI / 2
const THIRD_LIMIT = Math.PI / 3

/** The share of a fling that each frame uses up. */
const DAMPING = 0.2

/** How long the figure moves its legs for one frame of a drag, in milliseconds. */
const STRIDE = 28

/** The level direction in which a yaw looks, and the one to its right. */
export const ahead = (yaw: number): Vector3 => new Vector3(-Math.sin(yaw), Math.cos(yaw), 0)
export const rightOf = (yaw: number): Vector3 => new Vector3(Math.cos(yaw), Math.sin(yaw), 0)

/** Both walking cameras obey the same gestures; they differ in what moves. */
interface Walk {
  /** Wheel: below 1 goes nearer. */
  zoom(factor: number): void
  /** Two fingers or the panning button, in shares of the view, downwards positive. */
  shift(x: number, y: number): void
  turned(): void
}

/** Moves the person or the figure as the gesture asks. Answers whether a fling glides on. */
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

/** Turns the head; what would go beyond its limit is left out. */
export function turnHead({ mode, look, walk }: Rig, yaw: number, pitch: number): void {
  const head = mode === 1 ? look : walk
  head.yaw += yaw
  if (Math.abs(head.pitch + pitch) <= (mode === 1 ? FIRST_LIMIT : THIRD_LIMIT)) head.pitch += pitch
}

/** A step sideways and up. On gravity's ground there is no up: there the same drag goes ahead. */
const stepOf = ({ state }: Engine, yaw: number, right: number, up: number): Vector3 =>
  rightOf(yaw)
    .multiplyScalar(right)
    .addScaledVector(state.KV_bGravity ? ahead(yaw) : new Vector3(0, 0, 1), up)

function firstPerson(engine: Engine): Walk {
  const { rig, frame, state, commands } = engine
  const { position } = rig.first
  return {
    zoom(factor) {
      position.addScaledVector(ahead(rig.look.yaw), (1 - factor) * 0.1 * diagonal(rig.box))
      placeFirst(rig)
      moved(engine)
    },
    shift(x, y) {
      position.add(stepOf(engine, rig.look.yaw, -5000 * x, 5000 * y))
      if (state.KV_bGravity) commands.CalcGravity()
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
      const by = stepOf(engine, yaw, 0.05 * rig.size * x, -0.05 * rig.size * y)
      feet.z += by.z
      feet.add(freeStep(engine, by.setZ(0)))
      if (state.KV_bGravity) commands.CalcGravity()
      step()
    },
    turned: step
  }
}
