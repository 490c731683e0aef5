import type { Intersection, Object3D, Vector2, Vector3 } from 'three'
import type { Engine } from './engine'
import { discard } from './viewer'

/** Looks at the exact surface of elements, whose mesh exists only that long. */
export function withElements<Result>({ commands, root }: Engine, keys: string, look: (mesh: Object3D) => Result): Result | undefined {
  const mesh = root.getObjectByName(commands.GetTempObjectById(keys))
  if (!mesh) return
  try {
    return look(mesh)
  } finally {
    discard(mesh)
  }
}

/** Key of the element in front at a point of the view; a marker there hides it. */
export function elementAt({ commands }: Engine, point: Vector2): string {
  const key = commands.GetIdByMouse(point)
  return key.startsWith('ACT_') ? '' : key
}

/** Where the ray in force first meets a mesh. What a section has cut away is passed through, unless nothing else is there. */
export function firstHit({ raycaster, renderer }: Engine, mesh: Object3D): Intersection | undefined {
  const hits = raycaster.intersectObject(mesh)
  return hits.find(({ point }) => renderer.clippingPlanes.every(plane => plane.distanceToPoint(point) >= 0)) ?? hits[0]
}

/** Where the ray through a point of the view meets an element. */
export function meet(engine: Engine, key: string, point: Vector2): Vector3 | undefined {
  const { raycaster, camera } = engine
  raycaster.setFromCamera(point, camera)
  return withElements(engine, key, mesh => firstHit(engine, mesh)?.point)
}

/** The point of the model that shows at a point of the view. */
export function surfaceAt(engine: Engine, point: Vector2): Vector3 | undefined {
  const key = elementAt(engine, point)
  return key ? meet(engine, key, point) : undefined
}
