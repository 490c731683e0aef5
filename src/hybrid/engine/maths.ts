import { MathUtils } from 'three'
import { extend } from './commands'
import type { Engine } from './engine'

/** A point in millimetres. */
type Point = [x: number, y: number, z: number]

declare module './commands' {
  interface Commands {
    M_distance(a: Point, b: Point): number
    /** Returns the angle at the second of three points in degrees, or `undefined` if two points coincide. */
    M_GetAngle(a: Point, b: Point, c: Point): number | undefined
    /** Returns the same angle in radians. */
    M_GetAngle1(a: Point, b: Point, c: Point): number | undefined
    M_GetArea(a: Point, b: Point, c: Point): number
  }
}

/** Angles have always been measured with this value. */
// biome-ignore lint/suspicious/noApproximativeNumericConstant: results must stay comparable
const PI = 3.1415926

const distance = ([ax, ay, az]: Point, [bx, by, bz]: Point): number => Math.hypot(ax - bx, ay - by, az - bz)

function angle(a: Point, b: Point, c: Point): number | undefined {
  const ab = distance(a, b)
  const bc = distance(b, c)
  if (!ab || !bc) return
  // Rounding errors may exceed the range of the cosine.
  return Math.acos(MathUtils.clamp((ab ** 2 + bc ** 2 - distance(a, c) ** 2) / (2 * ab * bc), -1, 1))
}

function area(a: Point, b: Point, c: Point): number {
  const [ab, bc, ca] = [distance(a, b), distance(b, c), distance(c, a)]
  const half = (ab + bc + ca) / 2
  return Math.sqrt(Math.max(0, half * (half - ab) * (half - bc) * (half - ca)))
}

export function installMaths({ commands }: Engine): void {
  extend(commands, {
    M_distance: distance,
    M_GetAngle(a, b, c) {
      const radians = angle(a, b, c)
      return radians === undefined ? undefined : (radians * 180) / PI
    },
    M_GetAngle1: angle,
    M_GetArea: area
  })
}
