/** Origins are multiples of this distance in millimetres. Subtracting a multiple of a power of two loses no precision. */
const GRID = 2 ** 17

export type Origin = [x: number, y: number, z: number]

/**
 * Returns an origin near the first of the given points, which have three numbers each. GPUs calculate with seven digits, so a building
 * hundreds of kilometres from the world's origin would jitter when the camera moves. Its coordinates are therefore stored relative to this
 * origin.
 */
export const originOf = (points: ArrayLike<number>, grid = GRID): Origin => {
  const near = (axis: number): number => Math.round((points[axis] ?? 0) / grid) * grid
  const origin: Origin = [near(0), near(1), near(2)]
  return origin.every(Number.isFinite) ? origin : [0, 0, 0]
}

/** Returns the points relative to the origin. The result is written to `near`, which can be the same list as `points`. */
export function countFrom([x, y, z]: Origin, points: ArrayLike<number>, near = new Float32Array(points.length)): Float32Array {
  for (let i = 0; i < near.length; i += 3) {
    near[i] = (points[i] as number) - x
    near[i + 1] = (points[i + 1] as number) - y
    near[i + 2] = (points[i + 2] as number) - z
  }
  return near
}
