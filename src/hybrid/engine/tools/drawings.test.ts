/*
 * Checks how a stretch between two values is split into dashes, in either direction.
 */
import { expect, test } from 'vitest'
import { dashes } from './drawings'

test.each([
  [
    'a dashed line can end with a shorter dash',
    0,
    320,
    [
      [0, 100],
      [150, 250],
      [300, 320]
    ]
  ],
  ['a dashed line can end with a gap', 120, 0, [[0, 100]]],
  ['a line without length has no dashes', 7, 7, []]
])('%s', (_, from, to, expected) => {
  expect(dashes(from, to)).toEqual(expected)
})

test('a line between two countries has no more dashes than memory allows', () => {
  // Unscaled steps of 150 would give over 22 million dashes.
  expect(dashes(0, 3.4e9).length).toBeLessThan(10_000)
})
