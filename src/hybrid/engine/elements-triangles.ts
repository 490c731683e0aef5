import { type BufferAttribute, type BufferGeometry, type Matrix4, type Ray, Vector3 } from 'three'

/** An intersection of a ray with a surface, in world coordinates. */
export interface Hit {
  point: Vector3
  /** Normal of the triangle, on the side from which its corners run counter-clockwise. */
  normal: Vector3
  /** Distance from the ray's origin. */
  distance: number
}

/**
 * Returns the nearest intersection of a world ray with a range of triangles for which `counts` is true. The matrix `place` must not scale.
 * Reads the arrays directly, because an element may have a million triangles and a tap must respond at once.
 */
export function meetTriangles(
  { index, attributes }: BufferGeometry,
  [first, end]: [number, number],
  place: Matrix4,
  ray: Ray,
  counts: (hit: Hit) => boolean = () => true
): Hit | undefined {
  const back = place.clone().invert()
  const { x: ox, y: oy, z: oz } = ray.origin.clone().applyMatrix4(back)
  const { x: dx, y: dy, z: dz } = ray.direction.clone().transformDirection(back)
  const corners = (index as BufferAttribute).array
  const position = (attributes.position as BufferAttribute).array
  const at = (i: number): number => position[i] as number
  let hit: Hit | undefined

  for (let i = first; i < end; i += 3) {
    const a = (corners[i] as number) * 3
    const b = (corners[i + 1] as number) * 3
    const c = (corners[i + 2] as number) * 3
    const ux = at(b) - at(a)
    const uy = at(b + 1) - at(a + 1)
    const uz = at(b + 2) - at(a + 2)
    const vx = at(c) - at(a)
    const vy = at(c + 1) - at(a + 1)
    const vz = at(c + 2) - at(a + 2)
    // The signs of the volumes between the ray and the triangle's edges show whether the ray passes inside.
    const px = dy * vz - dz * vy
    const py = dz * vx - dx * vz
    const pz = dx * vy - dy * vx
    const whole = ux * px + uy * py + uz * pz
    if (!whole) continue
    const tx = ox - at(a)
    const ty = oy - at(a + 1)
    const tz = oz - at(a + 2)
    const u = (tx * px + ty * py + tz * pz) / whole
    if (!(u >= 0 && u <= 1)) continue
    const qx = ty * uz - tz * uy
    const qy = tz * ux - tx * uz
    const qz = tx * uy - ty * ux
    const v = (dx * qx + dy * qy + dz * qz) / whole
    if (!(v >= 0 && u + v <= 1)) continue
    const distance = (vx * qx + vy * qy + vz * qz) / whole
    if (!(distance >= 0 && distance < (hit?.distance ?? Infinity))) continue
    const normal = new Vector3(uy * vz - uz * vy, uz * vx - ux * vz, ux * vy - uy * vx)
    const next = { point: ray.at(distance, new Vector3()), normal: normal.normalize().transformDirection(place), distance }
    if (counts(next)) hit = next
  }
  return hit
}
