import { Ray, type Vector2, type Vector3, type WebGLRenderer } from 'three'
import type { ElementMesh } from './elements-mesh'
import type { Hit } from './elements-triangles'
import type { Engine } from './engine'
import type { Passed } from './registry'

/** Key of the element in front at a point of the view; a marker there hides it. */
export function elementAt({ commands }: Engine, point: Vector2): string {
  const key = commands.GetIdByMouse(point)
  return key.startsWith('ACT_') ? '' : key
}

interface ElementHit extends Hit {
  mesh: ElementMesh
  ordinal: number
}

/** Where the ray through a point of the view meets an element. What a section has cut away is passed through, unless nothing else is there. */
export function hitAt(engine: Engine, key: string, point: Vector2): ElementHit | undefined {
  const { raycaster, camera, models, root, renderer } = engine
  raycaster.setFromCamera(point, camera)
  root.updateMatrixWorld()
  const parts = [...models.select(key)].flatMap(([mesh, ordinals]) => Array.from(ordinals, ordinal => ({ mesh, ordinal })))
  const nearest = (counts?: (hit: Hit) => boolean): ElementHit | undefined =>
    parts
      .flatMap(({ mesh, ordinal }) => {
        const hit = mesh.meet(ordinal, raycaster.ray, counts)
        return hit ? [{ ...hit, mesh, ordinal }] : []
      })
      .sort((a, b) => a.distance - b.distance)[0]
  return nearest(uncut(renderer)) ?? nearest()
}

/** The first surface on a ray through the scene. */
export const lookAlong = ({ models, renderer }: Engine, from: Vector3, way: Vector3, { counts, through }: Passed = {}): Hit | undefined =>
  models.meet(new Ray(from, way), { through, counts: hit => uncut(renderer)(hit) && (counts?.(hit) ?? true) })

/** Tells what a section has left. */
const uncut =
  ({ clippingPlanes }: WebGLRenderer) =>
  ({ point }: Hit): boolean =>
    clippingPlanes.every(plane => plane.distanceToPoint(point) >= 0)

/** The point of the model that shows at a point of the view. */
export function surfaceAt(engine: Engine, point: Vector2): Vector3 | undefined {
  const key = elementAt(engine, point)
  return key ? hitAt(engine, key, point)?.point : undefined
}
