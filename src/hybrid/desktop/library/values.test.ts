/*
 * Checks the library's pure helpers for numbers, texts, URLs, email addresses, colours, JSON and
 * formulas. The tests share no state and need no order. Many assertions gather several results in
 * one array, so inputs and expected values must stay in the same order.
 */
import { expect, test } from 'vitest'
import { checkEmail } from './checks'
import { colorHex, colorRgb } from './colours'
import { FormulaParsing } from './formula'
import { fromJson, OnJson } from './json'
import {
  add,
  delHtmlTag,
  div,
  format,
  formatCurrency,
  getUrlParameter,
  isDate,
  isNaNOrNull,
  mul,
  Num,
  newGuid,
  reName,
  sub
} from './values'

test('numbers, texts and URLs are converted', () => {
  expect([add(0.1, 0.2), add(1.1, 2.22), add(1.5e-7, 1), sub(0.3, 0.1), mul(1.1, 1.1), div(0.6, 0.2)]).toEqual([
    0.3, 3.32, 1.00000015, 0.2, 1.21, 3
  ])
  expect([add('0.1', '0.2'), add(1, '2'), sub('3', 1), mul('3', '19.9'), Num('1.239', 2)]).toEqual([0.3, 3, 2, 59.7, 1.23])
  // The second sum has sixteen significant digits, so trimming binary errors to fifteen would
  // already change its cents.
  expect([add(1234567890123, 0.45), add(12345678901234, 0.56)], 'no cent of a large amount is lost').toEqual([
    1234567890123.45, 12345678901234.56
  ])
  // `Num` cuts towards zero instead of rounding. 19.9 * 100 is slightly below 1990 in binary, so
  // without the trimming in `mul` the result would be 19.89.
  expect([Num(19.9, 2), Num(1.005, 2), Num(-1.239, 2)]).toEqual([19.9, 1, -1.23])
  expect([1234567.45, -1234.5, '$1,000', 999.999, 'abc'].map(formatCurrency)).toEqual([
    '1,234,567.45',
    '-1,234.50',
    '1,000.00',
    '1,000.00',
    '0.00'
  ])
  expect([0, false, ' ', [], Number.NaN, ''].map(isNaNOrNull)).toEqual([false, false, false, false, true, true])
  expect(['a<b>c</b>d', '1 < 2', null].map(delHtmlTag)).toEqual(['acd', '1 < 2', ''])
  // Placeholders without a value stay in the text. Only own fields count, so `{constructor}` is
  // kept, and `$&` is inserted literally because the replacement is a function.
  expect([
    format('{0}-{1}-{2}', ['a', 'b']),
    format('{0}-{1}', 'a', 0),
    format('{姓名}:{Age}', { 姓名: 'x' }),
    format('{constructor}', []),
    format('[Name]:[Age]', { Name: '$&' }, '[0]')
  ]).toEqual(['a-b-{2}', 'a-0', 'x:{Age}', '{constructor}', '$&:[Age]'])
  // The second query follows the `#`, as in routes of the client, and its plus must survive
  // decoding.
  const address = '/page?ids=a%2Cb&x=1%26y%3D2#!/app/Home?kind=C30+P8'
  expect(['ids', 'x', 'kind', 'no'].map(name => getUrlParameter(name, address))).toEqual(['a,b', '1&y=2', 'C30+P8', undefined])
  expect(newGuid()).toMatch(/^[\da-f]{8}(-[\da-f]{4}){3}-[\da-f]{12}$/)
  expect(['2020-1-5', '2020-01-45', '20-01-01', '2020-1-5 10:00'].map(isDate)).toEqual([true, false, false, false])
  // The number is appended to the whole given name, so `a(1)` becomes `a(1)(3)`, not `a(2)`.
  expect([reName('图纸', ['图纸', '图纸(2)']), reName('a(1)', ['a(1)', 'a(1)(2)'])]).toEqual(['图纸(3)', 'a(1)(3)'])
})

test('email addresses are validated, and colours converted', () => {
  const addresses = ['', 'zhang.san@yanfan-consult.com.cn', 'a@b.c', 'zhang.@yanfan.com', 'zhang@yanfan']
  expect(addresses.map(checkEmail)).toEqual([true, true, false, false, false])
  expect(['rgb(255, 0, 128)', '255,0,128', '256,0,0', 'red'].map(colorHex)).toEqual(['#ff0080', '#ff0080', '256,0,0', 'red'])
  expect(['#ABC', '#ff0080', 'Red', '255,0,128'].map(colorRgb)).toEqual(['170,187,204', '255,0,128', 'red', '255,0,128'])
})

test('fields with JSON are parsed, and invalid JSON is empty', () => {
  expect(['', '{bad', 'null', '[1,2]', [3]].map(OnJson.fromJson)).toEqual([[], [], [], [1, 2], [3]])
  expect(() => fromJson('{bad')).toThrow()
  const record = { Name: '[1]', AnnexFile: '[1]', End: '2024-03-06T10:00:00Z', Begin: null }
  // A listed field that is missing becomes an empty list, while an unlisted one such as `Name`
  // keeps its text.
  expect(OnJson.eachJson([record], ['AnnexFile', 'Missing'], ['End', 'Begin'])).toEqual([
    { Name: '[1]', AnnexFile: [1], Missing: [], End: new Date('2024-03-06T10:00:00Z'), Begin: null }
  ])
})

// `7-2-1` proves grouping from the left: grouping from the right would give 6.
test.each([
  ['1+2*3', 7],
  ['（1+2）*3', 9],
  ['2*(3+4)-5/2', 11.5],
  ['7-2-1', 4],
  ['2*-3', -6],
  ['', undefined]
])('the formula "%s" returns %s', (text, result) => expect(FormulaParsing(text)).toBe(result))
test('an incomplete formula throws', () => expect(() => FormulaParsing('(1+2')).toThrow())
