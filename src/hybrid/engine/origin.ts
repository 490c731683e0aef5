/** Distance between such places, in millimetres: so coarse that a number less a multiple of it keeps every digit that it had. */
const GRID = 2 ** 17

export type Origin = [x: number, y: number, z: number]

/**
 * A place near some points, three numbers each. Graphics chips count with seven digits, so that a house hundreds of
 * kilometres from nothing would tremble as the camera moves. What is drawn counts from such a place instead.
 */
export const originOf = (points: ArrayLike<number>, grid = GRID): Origin => {
  const near = (axis: number): number => Math.round((points[axis] ?? 0) / grid) * grid
  const origin: Origin = [near(0), near(1), near(2)]
  return origin.every(Number.isFinite) ? origin : [0, 0, 0]
}

/** The points counted from there. */
export function countFrom([x, y, z]: Origin, points: ArrayLike<number>): Float32Array {
  const near = new Float32Array(points.length)
  for (let i = 0; i < near.length; i += 3) {
    near[i] = (points[i] as number) - x
    near[i + 1] = (points[i + 1] as number) - y
    near[i + 2] = (points[i + 2] as number) - z
  }
  return near
}
