import { Vector2, Vector3 } from 'three'
import type { Engine } from './engine'

/** Points, views and lists of numbers travel as text, "x,y,z", every number in its shortest exact form. */
export const numbersText = (numbers: number[]): string => numbers.join(',')

/** Reads the first numbers of such a text. Nothing when one of them is missing or isn't a number. */
export function readNumbers(text: string, count: number): number[] | undefined {
  const numbers = text.split(',', count).map(Number.parseFloat)
  if (numbers.length === count && numbers.every(Number.isFinite)) return numbers
}

export const pointText = ({ x, y, z }: Vector3): string => numbersText([x, y, z])

export function readPoint(text: string): Vector3 | undefined {
  const numbers = readNumbers(text, 3)
  return numbers && new Vector3(...numbers)
}

/** Where in the view a place of the window is: -1 to 1 from left to right and from bottom to top. */
export function viewPoint({ renderer }: Engine, x: number, y: number): Vector2 {
  const { left, top, width, height } = renderer.domElement.getBoundingClientRect()
  return new Vector2(((x - left) / width) * 2 - 1, 1 - ((y - top) / height) * 2)
}
