import { Vector3 } from 'three'
import { touchesModel } from './body'
import { extend } from './commands'
import type { Engine } from './engine'
import { type CameraMode, follow, HEAD, headOf, placeFirst } from './rig'
import { lookAlong } from './surface'
import { ahead } from './walking'

declare module './commands' {
  interface Commands {
    /** Keeps the walker on what lies below, from now on. */
    ApplyGravity(on: boolean): void
    /** Lets keys walk only as far as nothing is in the way. */
    ApplyCollision(on: boolean): void
    /** Elements, joined by "#", that the figure walks through. */
    CollisionFilter(keys: string): void
    /** Both look at a step of 200 mm that has just been made, in a later task: collisions first, then gravity. */
    CalcGravity(): void
    CalcCollision(direction: Direction): void
    /** Takes the figure's last step back at once if it now stands in something, however low that is. */
    CalcTpsCollision(direction: Direction): void
  }
  interface State {
    KV_bGravity: boolean
    KV_bCollision: boolean
    KV_FilterGuids: string
  }
}

export type Direction = 'Front' | 'Back' | 'Left' | 'Right'

/** The turn from where the walker looks to where the step went. */
const turns: Record<Direction, number> = { Front: 0, Left: Math.PI / 2, Back: Math.PI, Right: -Math.PI / 2 }

export const STEP = 200
const EYE = 1800
const BACK_OFF = 300
const DOWN = new Vector3(0, 0, -1)

export function installGravity(engine: Engine): void {
  const { commands, state, rig, signal } = engine
  const { look, walk } = rig

  const fall: Record<CameraMode, () => void> = {
    0() {},
    1() {
      const { position } = rig.first
      const ground = lookAlong(engine, position, DOWN)
      if (ground) position.z -= ground.distance - EYE
      placeFirst(rig)
    },
    2() {
      const ground = lookAlong(engine, headOf(rig), DOWN)
      if (ground) walk.feet.z -= ground.distance - HEAD
      follow(rig)
    }
  }

  const collide: Record<CameraMode, (direction: Direction) => void> = {
    0() {},
    1(direction) {
      const { position } = rig.first
      const yaw = look.yaw + turns[direction]
      position.addScaledVector(ahead(yaw), -BACK_OFF)
      const wall = lookAlong(engine, position, ahead(yaw).multiplyScalar(Math.cos(look.pitch)).setZ(Math.sin(look.pitch)))
      if (!wall || wall.distance > 450) position.addScaledVector(ahead(yaw), BACK_OFF)
      placeFirst(rig)
    },
    2(direction) {
      const yaw = walk.yaw + turns[direction]
      const wall = lookAlong(engine, headOf(rig).addScaledVector(ahead(yaw), -1), ahead(yaw), { through: state.KV_FilterGuids })
      const room = direction === 'Front' || direction === 'Back' ? 500 : 300
      if (wall && wall.distance <= room) walk.feet.addScaledVector(ahead(yaw), -STEP)
      follow(rig)
    }
  }

  /** After the key press that asks for it has done its step, and in the order in which it was asked for. */
  const later = (check: () => void): void => {
    setTimeout(() => {
      if (signal.aborted || (rig.mode === 2 && !rig.figure)) return
      check()
      commands.ShowProcess()
    })
  }

  extend(state, { KV_bGravity: false, KV_bCollision: false, KV_FilterGuids: '' })
  extend(commands, {
    ApplyGravity(on) {
      state.KV_bGravity = on
      if (on) commands.CalcGravity()
    },
    ApplyCollision(on) {
      state.KV_bCollision = on
    },
    CollisionFilter(keys) {
      state.KV_FilterGuids = keys
    },
    CalcGravity: () => later(() => fall[rig.mode]()),
    CalcCollision: direction => later(() => collide[rig.mode](direction)),
    CalcTpsCollision(direction) {
      if (!rig.figure || !touchesModel(engine)) return
      walk.feet.addScaledVector(ahead(walk.yaw + turns[direction]), -STEP)
      follow(rig)
      commands.ShowProcess()
    }
  })
}
