/*
 * Checks which number in a text gets dialled: the first with at least five characters once spaces,
 * brackets and hyphens are removed, so "分机 801" gives undefined.
 */
import { expect, test } from 'vitest'
import { findPhoneNumber } from './device'

test.each<[string | number, string | undefined]>([
  [13800004035, '13800004035'],
  ['138 0000 4035', '13800004035'],
  ['（０５７１）８８００１２３４', '057188001234'],
  ['0571-88001234 转 801', '057188001234'],
  ['88001234/13800004035', '88001234'],
  ['联系人1：13800004035', '13800004035'],
  ['分机 801', undefined]
])('the number to call in "%s" is %s', (text, number) => {
  expect(findPhoneNumber(text)).toBe(number)
})
