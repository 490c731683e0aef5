import { Mesh, Vector3 } from 'three'
import { touchesModel } from './body'
import { extend } from './commands'
import type { Engine } from './engine'
import { type CameraMode, follow, HEAD, headOf, placeFirst } from './rig'
import { lookAlong } from './surface'
import { ahead } from './walking'

declare module './commands' {
  interface Commands {
    /** Turns gravity on or off. With gravity, the walker stays on the floor below. */
    ApplyGravity(on: boolean): void
    /** Turns collisions on or off. With collisions, walls stop a walker who is controlled by keys. */
    ApplyCollision(on: boolean): void
    /** Sets the elements that the walker can pass through, joined by "#". */
    CollisionFilter(keys: string): void
    /**
     * `CalcGravity` and `CalcCollision` correct a step of 200 mm that has just been made. They run in a later task: collisions first, then
     * gravity.
     */
    CalcGravity(): void
    CalcCollision(direction: Direction): void
    /** Reverts the figure's last step at once if its body, from the knees up, now intersects an element. */
    CalcTpsCollision(direction: Direction): void
  }
  interface State {
    KV_bGravity: boolean
    KV_bCollision: boolean
    KV_FilterGuids: string
  }
}

export type Direction = 'Front' | 'Back' | 'Left' | 'Right'

/** The angle between the direction of view and that of the step. */
const turns: Record<Direction, number> = { Front: 0, Left: Math.PI / 2, Back: Math.PI, Right: -Math.PI / 2 }

export const STEP = 200
const EYE = 1800
const BACK_OFF = 300
const DOWN = new Vector3(0, 0, -1)

export function installGravity(engine: Engine): void {
  const { commands, state, rig, models, raycaster, signal } = engine
  const { look, walk } = rig

  /** Returns the height of a point above the floor. If no element is below, that is the surface of a glTF model. */
  function heightOf(point: Vector3): number | undefined {
    const floor = lookAlong(engine, point, DOWN)
    if (floor) return floor.distance
    raycaster.set(point, DOWN)
    const others = models.packages.flatMap(({ meshes, nodes }) => (meshes.length ? [] : [...nodes.keys()]))
    return raycaster.intersectObjects(others).find(({ object }) => object instanceof Mesh)?.distance
  }

  const fall: Record<CameraMode, () => void> = {
    0() {},
    1() {
      const { position } = rig.first
      position.z -= (heightOf(position) ?? EYE) - EYE
      placeFirst(rig)
    },
    2() {
      walk.feet.z -= (heightOf(headOf(rig)) ?? HEAD) - HEAD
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

  /** Runs a check after the key handler has made its step. Checks keep their order. */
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
