import { Box3, Matrix4, Triangle, Vector3 } from 'three'
import type { Engine } from './engine'
import { headOf } from './rig'
import { lookAlong } from './surface'

/** The figure's collision box, looking along y: half a metre in front and behind, from the knees up. */
const room = new Box3(new Vector3(-300, -500, 600), new Vector3(300, 500, 1700))

/** Whether a visible element intersects the figure's collision box. */
export function touchesModel({ models, root, rig }: Engine): boolean {
  root.updateMatrixWorld()
  const place = new Matrix4().makeRotationZ(rig.walk.yaw).setPosition(rig.walk.feet)
  const back = place.clone().invert()
  const near = room.clone().applyMatrix4(place)
  const corners: Vector3[] = []
  for (const mesh of models.meshes()) {
    const local = near.clone().applyMatrix4(mesh.node.matrixWorld.clone().invert())
    mesh.space.search(
      box => box.intersectsBox(local),
      ordinal => mesh.table.shows(ordinal) && mesh.eachCorner(ordinal, corner => corners.push(corner.clone().applyMatrix4(back)))
    )
  }
  for (let n = 0; n < corners.length; n += 3) {
    if (room.intersectsTriangle(new Triangle(...(corners.slice(n, n + 3) as [Vector3, Vector3, Vector3])))) return true
  }
  return false
}

/** The smallest distance between the figure and a wall. */
const ELBOW = 300

/** Returns the part of a horizontal step that a walker with the eyes at `from` can make. The step slides along a wall. */
export function freeStep(engine: Engine, from: Vector3, step: Vector3): Vector3 {
  const { state } = engine
  const done = new Vector3()
  const left = step.clone()
  // In a corner the second wall ends the step.
  for (let walls = 0; walls < 2 && left.lengthSq(); walls++) {
    const way = left.clone().normalize()
    const head = from.clone().add(done)
    // Back faces don't count, so a walker inside a wall can leave it.
    const wall = lookAlong(engine, head, way, { through: state.KV_FilterGuids, counts: ({ normal }) => normal.dot(way) < 0 })
    const side = wall?.normal.setZ(0).normalize()
    const free = wall && side ? Math.max(0, wall.distance + ELBOW / (side.dot(way) || -1)) : Infinity
    if (!side || free >= left.length()) return done.add(left)
    done.addScaledVector(way, free)
    left.addScaledVector(way, -free).projectOnPlane(side)
  }
  return done
}

/** The figure is hidden if the camera is nearer than this, because it would fill the view. */
const NEAREST = 800

/** Moves the third-person camera in front of anything that hides the figure, and hides a figure that is too near. */
export function keepFigureInSight(engine: Engine): void {
  const { figure, third, walk, mode } = engine.rig
  if (!figure || mode !== 2) return
  const head = headOf(engine.rig)
  const back = new Vector3(Math.sin(walk.yaw), -Math.cos(walk.yaw), 0)
  const wall = lookAlong(engine, head, back)
  const distance = Math.min(walk.distance, wall ? 0.9 * wall.distance : Infinity)
  third.position.copy(head).addScaledVector(back, distance)
  third.updateMatrixWorld()
  figure.visible = distance > NEAREST
}
