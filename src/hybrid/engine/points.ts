import { Vector2, Vector3 } from 'three'
import type { Engine } from './engine'

/** Formats numbers as "x,y,z", the format of points, views and lists in commands. No precision is lost. */
export const numbersText = (numbers: number[]): string => numbers.join(',')

/** Parses the first `count` numbers of such a string. Returns `undefined` if one is missing or invalid. */
export function readNumbers(text: string, count: number): number[] | undefined {
  const numbers = text.split(',', count).map(Number.parseFloat)
  if (numbers.length === count && numbers.every(Number.isFinite)) return numbers
}

export const pointText = ({ x, y, z }: Vector3): string => numbersText([x, y, z])

export function readPoint(text: string): Vector3 | undefined {
  const numbers = readNumbers(text, 3)
  return numbers && new Vector3(...numbers)
}

/** Converts a position in the window to view coordinates: -1 to 1, from left to right and from bottom to top. */
export function viewPoint({ renderer }: Engine, x: number, y: number): Vector2 {
  const { left, top, width, height } = renderer.domElement.getBoundingClientRect()
  return new Vector2(((x - left) / width) * 2 - 1, 1 - ((y - top) / height) * 2)
}
