/*
 * Checks how the change of an amount is classed: the same, within the limits, beyond them, or
 * unclassed because a limit is null.
 */
import { expect, test } from 'vitest'
import { changeOf } from './report'

// The limits apply to the new amount: 120 with -50 gives 120 * 0.95 = 114, and 100 lies below
// that, so the change is beyond.
test.each([
  [100, 100, [-50, 50], 'same'],
  [100, 103, [-50, 50], undefined],
  [100, 120, [-50, 50], 'beyond'],
  // Without limits, every change exceeds them.
  [100, 100.01, [], 'beyond'],
  [100, 120, [null, 50], undefined]
])('a change from %d to %d with the limits %j is %s', (before, now, ratios, change) => {
  expect(changeOf(before, now, ratios)).toBe(change)
})
