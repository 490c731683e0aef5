import { Ray, type Vector2, type Vector3, type WebGLRenderer } from 'three'
import type { ElementMesh } from './elements-mesh'
import type { Hit } from './elements-triangles'
import type { Engine } from './engine'
import type { Passed } from './registry'

/** Returns the key of the front element at a point of the view, or an empty string if there is a marker or nothing. */
export function elementAt({ commands }: Engine, point: Vector2): string {
  const key = commands.GetIdByMouse(point)
  return key.startsWith('ACT_') ? '' : key
}

interface ElementHit extends Hit {
  mesh: ElementMesh
  ordinal: number
}

/**
 * Returns the intersection of an element with the ray through a point of the view. Skips invisible surfaces, unless there are no others:
 * those outside the section, and the back faces that it has uncovered.
 */
export function hitAt(engine: Engine, key: string, point: Vector2): ElementHit | undefined {
  const { raycaster, camera, models, root, renderer } = engine
  raycaster.setFromCamera(point, camera)
  root.updateMatrixWorld()
  const parts = [...models.select(key)].flatMap(([mesh, ordinals]) => Array.from(ordinals, ordinal => ({ mesh, ordinal })))
  const isVisible =
    ({ isTwoSided }: ElementMesh) =>
    (hit: Hit): boolean =>
      uncut(renderer)(hit) && (isTwoSided || hit.normal.dot(raycaster.ray.direction) < 0)
  const nearest = (countsIn?: typeof isVisible): ElementHit | undefined =>
    parts
      .flatMap(({ mesh, ordinal }) => {
        const hit = mesh.meet(ordinal, raycaster.ray, countsIn?.(mesh))
        return hit ? [{ ...hit, mesh, ordinal }] : []
      })
      .sort((a, b) => a.distance - b.distance)[0]
  return nearest(isVisible) ?? nearest()
}

/** Returns the first intersection of a ray with a visible surface. */
export const lookAlong = ({ models, renderer }: Engine, from: Vector3, way: Vector3, { counts, through }: Passed = {}): Hit | undefined =>
  models.meet(new Ray(from, way), { through, counts: hit => uncut(renderer)(hit) && (counts?.(hit) ?? true) })

/** Whether an intersection is inside the section. */
const uncut =
  ({ clippingPlanes }: WebGLRenderer) =>
  ({ point }: Hit): boolean =>
    clippingPlanes.every(plane => plane.distanceToPoint(point) >= 0)

/** Returns the point on the model's surface at a point of the view. */
export function surfaceAt(engine: Engine, point: Vector2): Vector3 | undefined {
  const key = elementAt(engine, point)
  return key ? hitAt(engine, key, point)?.point : undefined
}
