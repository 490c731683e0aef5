/*
 * Checks how conditions and formulas are evaluated against a record, from the single expression up
 * to the results of a whole form. The first tests read values without field descriptions, so texts
 * stay texts as in JavaScript. The later ones pass descriptions, by which typed numbers and stored
 * results become numbers and hidden values are left out. They work on plain objects, without
 * mounting a form.
 */
import { describe, expect, test } from 'vitest'
import { evaluate } from './expression'
import type { FormField } from './fields'
import { byCode, calculate, isShown, reader, withoutHidden } from './formulas'

/**
 * With the empty map, no value is converted by the type of its field: "2" + "3" is "23" here.
 */
const value = (text: string, x: object = {}) => evaluate(text, reader(x as Record<string, unknown>, new Map()))

test.each([
  ['x.A * x.B', { A: '2', B: '3' }, 6],
  ['x.A + x.B', { A: '2', B: '3' }, '23'],
  ['x.A + x.B', { A: 2, B: 3 }, 5],
  ['1 + 2 * 3 - -4 / 2', {}, 9],
  ['(1 + 2) * 3 % 4', {}, 1],
  ['10 - 2 - 3', {}, 5],
  ['x["单 价"] * x.数量', { '单 价': 2.5, 数量: '4' }, 10],
  ['x.List.length > 1 && "多" || "少"', { List: [1] }, '少'],
  ['x.List.length > 1 && "多" || "少"', { List: [1, 2] }, '多'],
  ['"\\"" + \'a\\\'\'', {}, '"a\''],
  ['x.A == 1', { A: '1' }, true],
  ['x.A === 1', { A: '1' }, false],
  ['x.A == null', {}, true],
  ['x.A == 0', {}, false],
  ['x.A == "1,2"', { A: [1, 2] }, true],
  ['"10" < "9"', {}, true],
  ['"10" < 9', {}, false],
  ['!x.A', { A: '0' }, false],
  ['true + 1', {}, 2]
])('%s of %j is %j', (text, x, result) => expect(value(text, x)).toBe(result))

// Without an argument, toThrow accepts any error, so for the 100,000 brackets an overflowing stack
// would do as well as a syntax error.
test.each(['alert(1)', 'x', 'x.A.B', 'x.A(1)', 'x.A = 1', 'x.A ? 1 : 2', '1 2', 'x.', 'x[A]', '"open', '', '('.repeat(100_000)])(
  '%.20s throws',
  text => expect(() => value(text, {})).toThrow()
)

test("an expression can read only the record's own values", () => {
  expect(value('x.constructor')).toBeUndefined()
  // A exists here, so reading an inherited name gives undefined. If A itself is missing, reading
  // on throws, as in the case x.A.B above.
  expect(value('x.A.constructor', { A: {} })).toBeUndefined()
  expect(value('x["__proto__"]')).toBeUndefined()
})

test.each([
  [undefined, {}, true],
  ['false', {}, false],
  ['x.QSType == "安全"', { QSType: '安全' }, true],
  ['x.QSType == "安全"', {}, false],
  ['x.Count > 9', { Count: '10' }, true],
  ['x.Count + x.Price > 100', { Count: '5', Price: '60' }, false],
  ['x.Count + x.Price < 100', { Count: '', Price: '60' }, true],
  // The results of formulas are stored as texts.
  ['x.Sum + x.Price > 100', { Sum: '5', Price: '60' }, false],
  ['x.IsLarge', { IsLarge: 'false' }, false],
  ['x.Checks.length == 0', { Checks: '[]' }, true],
  ['x.Other.Name', {}, true] // can't be evaluated
])('a field with the condition %s is shown for %j: %s', (ShowCondition, x, shown) => {
  // This type makes 5 and 60 add up to 65, which isn't above 100. As texts they would be joined to
  // "560", and the field would be shown.
  const typed = ['Count', 'Price'].map((code): FormField => ({ code, type: 'number' }))
  const results = ['Sum', 'IsLarge'].map((code): FormField => ({ code, el: 'input_formula', disabled: true }))
  const checks: FormField = { code: 'Checks', el: 'checkBox', list: [] }
  expect(isShown({ ShowCondition }, reader(x, byCode([...typed, ...results, checks])))).toBe(shown)
})

describe('formulas', () => {
  const formula = (code: string, Formula: string, more?: Partial<FormField>) =>
    ({ el: 'input_formula', code, Formula, ...more }) as FormField

  test("can use each other's results in any order", () => {
    const fields = [formula('C', 'x.B + 1'), formula('B', 'x.A * 2'), formula('A', 'x.Count * 1')]
    // In the first round C is 0 + 1 = 1 and B is 0, because A comes last with 3. The second round
    // gives B 6, the third C 7, and the fourth finds no change.
    expect(calculate(fields, { Count: '3' })).toEqual({ A: 3, B: 6, C: 7 })
  })

  test('add typed numbers without rounding errors', () => {
    const typed = ['Count', 'Price'].map((code): FormField => ({ code, type: 'number' }))
    const fields = [...typed, formula('Product', 'x.Count * x.Price'), formula('Sum', 'x.Count + x.Price')]
    expect(calculate(fields, { Count: '3', Price: '19.9' })).toEqual({ Product: 59.7, Sum: 22.9 })
    // Only an amount of money is rounded to the cent.
    const results = [...typed, formula('面积', 'x.Count * x.Price'), formula('金额', 'x.Count * x.Price')]
    expect(calculate(results, { Count: '4.115', Price: '900.05' })).toEqual({ 面积: 3703.70575, 金额: 3703.71 })
  })

  test('leave out empty numbers, and fields that other values hide', () => {
    const amount = (code: string, ShowCondition?: string): FormField => ({ code, type: 'number', ShowCondition })
    const fields = [
      formula('Total', 'x.Price + x.Extra + x.Tax + x.Carried'),
      amount('Price'),
      amount('Extra', 'x.IsUrgent == "是"'),
      formula('Tax', 'x.Extra * 0.1', { ShowCondition: 'x.Extra > 100' }),
      amount('Carried', 'false')
    ]
    const urgent = { IsUrgent: '是', Price: '1000', Extra: '500', Carried: '7' }
    // Carried is never shown because of its condition "false", but it counts: 1000 + 500 + 50 + 7
    // = 1557.
    expect(calculate(fields, urgent)).toEqual({ Total: 1557, Tax: 50 })
    const usual = { ...urgent, IsUrgent: '否', Tax: 50 }
    // With Extra hidden, Tax is hidden too, since its condition then reads Extra as 0. Its old 50
    // is ignored: 1000 + 7 = 1007.
    expect(calculate(fields, usual)).toEqual({ Total: 1007 })
    expect(withoutHidden(fields, usual)).toEqual({ IsUrgent: '否', Price: '1000', Carried: '7' })
    expect(calculate(fields, { Price: '1000', Extra: '', Carried: '' })).toEqual({ Total: 1000 })
  })

  test("that refer to each other don't loop forever", () => {
    // Two formulas get three rounds, which end at 5 and 6. Such values depend on where the loop
    // stops, so just the codes are checked.
    expect(Object.keys(calculate([formula('A', 'x.B + 1'), formula('B', 'x.A + 1')], { A: 0, B: 0 }))).toEqual(['A', 'B'])
  })

  test('return 0 as text if the result is not finite', () => {
    const fields = [formula('A', 'x.Sum / x.None'), formula('B', 'x.Missing * 2'), formula('C', 'nonsense')]
    // The three ways to fail: a division by an empty value, a calculation with a missing one, and
    // a text that can't be evaluated.
    expect(calculate(fields, { Sum: 5, None: '' })).toEqual({ A: '0', B: '0', C: '0' })
  })

  test("don't change hidden or disabled fields", () => {
    expect(calculate([formula('A', '1', { ShowCondition: 'x.On' }), formula('B', '1', { disabled: true })], { On: false })).toEqual({})
  })
})
