/*
 * Checks the arithmetic of measurements: deviations, inclusive limits and pass rates.
 */
import { expect, test } from 'vitest'
import { checkItem, deviationOf, measuredOf, passes, passRate, percentOf } from './measurement'

test.each([
  [302.456, 300, 2.46, true],
  [295, 300, -5, true],
  [305.01, 300, 5.01, false]
])('a value of %d with the design value %d has a deviation of %d', (value, design, deviation, passed) => {
  // 302.456 − 300 = 2.456, which is rounded to 2.46.
  expect(deviationOf(value, design)).toBe(deviation)
  expect(passes(deviation, { MinValue: -5, MaxValue: 5 })).toBe(passed)
  // With one limit missing, even a deviation of 2.46 fails.
  expect(passes(deviation, { MinValue: -5, MaxValue: undefined })).toBe(false)
})

test('a value is calculated from its deviation, and the pass rate from the readings', () => {
  expect(measuredOf(-0.5, 300)).toBe(299.5)
  const readings = [true, false, true].map(IsQualified => ({ IsQualified }))
  // Two of three readings pass: 0.6667 becomes "66.67". Without readings, the rate is 0 instead of
  // a division by zero.
  expect(percentOf(passRate(checkItem.read({ ProjectActualMeasurementRecoreds: readings })))).toBe('66.67')
  expect(percentOf(passRate(checkItem.read({})))).toBe('0.00')
})
