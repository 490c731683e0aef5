import { expect, test } from 'vitest'
import { dashes } from './drawings'

test.each([
  [
    'a line ends in a dash that is cut off',
    0,
    320,
    [
      [0, 100],
      [150, 250],
      [300, 320]
    ]
  ],
  ['or in a gap', 120, 0, [[0, 100]]],
  ['a line without length has none', 7, 7, []]
])('%s', (_, from, to, expected) => {
  expect(dashes(from, to)).toEqual(expected)
})
