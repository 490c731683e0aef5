/*
 * Checks how text becomes a number in three stages: reading it, editing it in a field that groups
 * digits, and testing it against the limits of the field. Edits are simulated by passing the text
 * after and before a change, since the result depends on what was inserted.
 */
import { expect, test } from 'vitest'
import { readNumber } from '@/entities/numbers'
import type { FormField } from '../fields'
import { amountLimits, groupDigits, limitsOf, numberFault, typedNumber } from './typing'

/** Types key by key into an amount field, whose digits are grouped. */
const type = (keys: string, shown = ''): string =>
  [...keys].reduce((text, key) => groupDigits(typedNumber(text + key, text, amountLimits)), shown)

test.each([
  ['1200', '1200'],
  ['1,234,567.5', '1234567.5'],
  [' ￥ １，２００．５ 元 ', '1200.5'],
  ['12。5', '12.5'],
  ['¥ 1 012 345.6', '1012345.6'],
  ['12 345 元', '12345'],
  ['-3', '-3'],
  ['.5', '.5'],
  ['12万', undefined],
  ['1.2亿', undefined],
  ['12,5', undefined],
  ['1200\t1300', undefined],
  ['120 130', undefined],
  ['¥ 120 13', undefined],
  ['5²', undefined],
  ['1e3', undefined],
  ['合计 1,200 元（含税 13%）', undefined],
  ['', undefined]
])('%j is read as the number %j', (text, digits) => {
  expect(readNumber(text)).toBe(digits)
  // Empty text isn't a number, but has no fault either.
  expect(Boolean(numberFault(text))).toBe(Boolean(text) && digits === undefined)
})

// In the first case, the last 1 would be a third decimal, so it is dropped. A single letter is
// dropped too, but 万 stays visible as an error.
test.each([
  ['1234567.891', '1,234,567.89'],
  ['1,234,567', '1,234,567'],
  ['12,5', '12,5'],
  ['1a2万', '12万'],
  ['0050.5', '50.5'],
  ['7.', '7.']
])('typing %j shows %j', (keys, shown) => expect(type(keys)).toBe(shown))

test('editing a grouped number changes only the typed digit, and pasted decimals are reported, not cut', () => {
  expect(typedNumber('1,23', '1,234')).toBe('123')
  // The first edit only deletes the 1, so the zeros stay. The second inserts "05", so the leading
  // 0 goes.
  expect([typedNumber('00,000', '100,000'), typedNumber('0500', '100,000')]).toEqual(['00000', '500'])
  expect(typedNumber('010000', '01000', limitsOf({ type: 'number' }))).toBe('010000')
  expect(typedNumber('91,234', '1,234')).toBe('91234')
  // The last comma was typed, not added by the field, so it isn't removed.
  expect(typedNumber('1,234,5', '1,234')).toBe('1,234,5')
  expect([limitsOf({ type: 'quantity', label: '增值税率(%)' }), undefined].map(limits => typedNumber('13%', '', limits))).toEqual([
    '13',
    '13%'
  ])
  const pasted = typedNumber('12.345', '', amountLimits)
  expect([pasted, numberFault(pasted, amountLimits)]).toEqual(['12.345', '“12.345”最多保留2位小数'])
  expect(numberFault('-5', amountLimits)).toBe('“-5”不能小于0')
  expect(numberFault('123456789012', { maxlength: 11 })).toBe('“123456789012”超过11位')
  // Only the 11 digits before the point count, not the minus sign or the decimals.
  expect(numberFault('-12345678901.25', { maxlength: 11 })).toBeUndefined()
})

// Zeros at the end aren't counted as decimals, so 300.5000 fits an amount. 1000000000000 has 13
// digits, one more than allowed.
test.each<[field: FormField, text: string, fault: string | undefined]>([
  [{ type: 'amount' }, '300.005', '最多保留2位小数'],
  [{ type: 'amount' }, '300.5000', undefined],
  [{ type: 'amount' }, '1000000000000', '超过12位'],
  [{ type: 'quantity' }, '-3', '不能小于0'],
  [{ type: 'quantity' }, '0.125', undefined],
  [{ type: 'number' }, '-0.125', undefined],
  [{ type: 'digit' }, '-4', '不能小于0'],
  [{ type: 'digit' }, '2.5', '不是整数'],
  [{ el: 'Multiline' }, '-5', '不能小于0'],
  [{ el: 'Multiline', signed: true }, '-5.5', undefined]
])('the field %j takes %s unless there is a fault: %s', (field, text, fault) =>
  expect(numberFault(text, limitsOf(field))).toBe(fault && `“${text}”${fault}`)
)
