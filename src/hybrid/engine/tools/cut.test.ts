/*
 * Checks the box that remains after cuts, and that its planes keep the same region.
 */
import { Box3, Vector3 } from 'three'
import { expect, test } from 'vitest'
import { type Cut, cutBox, planesOf } from './cut'

const scene = new Box3(new Vector3(0, 0, 0), new Vector3(10000, 998, 0))

// Shares refer to the enlarged box: x runs from -1 to 10001, so 0.25 removes 2500.5 and leaves
// 2499.5 as the minimum. In the last case the minimum exceeds the maximum.
test.each<[Cut, min: number[], max: number[]]>([
  [{}, [-1, -1, -1], [10001, 999, 1]],
  [{ 'x-min': 0.25, 'x-max': 0.25 }, [2499.5, -1, -1], [7500.5, 999, 1]],
  [{ 'y-max': 0.5, 'z-min': 1 }, [-1, -1, 1], [10001, 499, 1]],
  [{ 'x-min': 0.75, 'x-max': 0.75 }, [7500.5, -1, -1], [2499.5, 999, 1]]
])('%o leaves a box from %o to %o', (cut, min, max) => {
  const kept = cutBox(scene, cut)
  expect([kept.min.toArray(), kept.max.toArray()]).toEqual([min, max])
})

test('the clipping planes keep the inside of the box', () => {
  const planes = planesOf(cutBox(scene, { 'x-min': 0.25, 'x-max': 0.25 }))
  const keeps = (x: number) => planes.every(plane => plane.distanceToPoint(new Vector3(x, 0, 0)) >= 0)
  expect([2499, 2500, 7500, 7501].map(keeps)).toEqual([false, true, true, false])
})
