/*
 * Checks the rules for identity numbers and the patterns of form fields against texts to accept
 * and texts to refuse.
 */
import { expect, test } from 'vitest'
import { isCardID, refObject } from './patterns'

// The weighted sum of the first number is 167, and 167 % 11 = 2 selects the X. The number with 30
// February has the right check character, so only its date is refused.
test.each([
  ['11010519491231002X', true],
  ['11010519491231002x', true],
  ['110105194912310021', false], // check character
  ['10010519491231002X', false], // region
  ['110105194902300020', false], // 30 February
  ['11010519491231002', false],
  [' 11010519491231002X', false],
  ['110105491231002', true], // as issued until 1999
  ['110105491331002', false],
  ['', false]
])('identity number %j: %s', (text, right) => expect(isCardID(text)).toBe(right))

test('29 February needs a leap year', () => {
  // Trying all eleven check characters leaves the decision to the date.
  const withCheck = (body: string) => '0123456789X'.split('').some(last => isCardID(body + last))
  expect(withCheck('11010520000229001')).toBe(true)
  expect(withCheck('11010519000229001')).toBe(false)
})

test.each([
  ['phone', ['13800138000'], ['12800138000', '138001380001', '138 0013 8000']],
  ['email', ['wang_1@example.com', 'a@163.com.cn'], ['wang.li@example.com', 'a@b.com', 'a@example.COM', 'a@ex.aa.bb.cc.dd']],
  ['password', ['abc123', '!!!!!1', 'a\\[1]/'], ['123456', 'abcdef', '!!!!!!', 'ab 123', 'ab~123', 'a1234', 'a12345678901234567890']],
  ['zh', ['混凝土'], ['混凝土C35', '']],
  ['number', ['007'], ['-7', '7.0', ' ']]
] as const)('%s', (name, right, wrong) => {
  // Filtering first makes a failure list the offending texts.
  expect(right.filter(text => !refObject[name].test(text))).toEqual([])
  expect(wrong.filter(text => refObject[name].test(text))).toEqual([])
})
