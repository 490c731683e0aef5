/*
 * Checks which pairs of axes get a crossing, and its name and position.
 */
import { Vector3 } from 'three'
import { expect, test } from 'vitest'
import { crossings } from './grids'

const axis = (name: string, sx: number, sy: number, ex: number, ey: number) => ({
  name,
  start: new Vector3(sx, sy, 3000),
  end: new Vector3(ex, ey, 3000)
})
/**
 * This axis runs along y at x = 5000, so a crossing needs another axis that starts further right.
 * The slanted case differs by exactly 0.1 in y, which is already too much.
 */
const one = axis('1', 5000, -2000, 5000, 6000)

test.each([
  ['an axis from right to left has crossings with the axes on its way', axis('A', 9000, 0, 0, 0), [['A,1', 5000, 0, 3000]]],
  ['an axis from left to right has no crossings', axis('A', 0, 0, 9000, 0), []],
  ['an axis that starts on the other one has no crossing with it', axis('A', 5000, 0, 0, 0), []],
  ['a slanted axis has no crossings', axis('A', 9000, 0, 0, 0.1), []]
])('%s', (_, other, expected) => {
  expect(crossings([one, other]).map(({ name, position }) => [name, ...position.toArray()])).toEqual(expected)
})
