/** Evaluates the conditions and formulas of a form. */
import { toRaw } from 'vue'
import { isAmountLabel, roundToCents, toNumber, trimBinaryError } from '@/entities/numbers'
import { evaluate, ownValue, type Read } from './expression'
import type { FormField, FormValues } from './fields'
import { isNumberField } from './fields/typing'

/** The codes of the number fields. */
export const numbersIn = (fields: readonly FormField[]): ReadonlySet<string | undefined> =>
  new Set(fields.filter(isNumberField).map(({ code }) => code))

/** Reads a form's values. Number fields hold what was typed: as texts, "2" + "3" would be "23", and "10" less than "9". */
export const reader =
  (values: FormValues, numbers: ReadonlySet<string | undefined>): Read =>
  name => {
    const value = ownValue(values, name)
    return numbers.has(name) ? (toNumber(value) ?? value) : value
  }

/** If a condition can't be evaluated, its field is visible. Otherwise the user might be unable to fill it in. */
export function isShown(field: FormField, x: Read): boolean {
  if (!field.ShowCondition) return true
  try {
    return Boolean(evaluate(field.ShowCondition, x))
  } catch {
    return true
  }
}

/** Returns a number, exact to the cent for an amount of money, or a text; "0" if the formula fails or has no finite result. */
function result(formula: string, x: Read, isAmount: boolean): unknown {
  try {
    const value = evaluate(formula, x) ?? '0'
    if (typeof value !== 'number') return value
    if (!Number.isFinite(value)) return '0'
    return isAmount ? roundToCents(value) : trimBinaryError(value)
  } catch {
    return '0'
  }
}

/**
 * Returns the results of all visible formulas by field code. Formulas may depend on each other, so they are evaluated until
 * nothing changes, but at most as often as there are formulas, in case of a circular dependency.
 */
export function calculate(fields: readonly FormField[], values: FormValues): FormValues {
  const formulas = fields.flatMap(field =>
    field.el === 'input_formula' && field.code && !field.disabled ? [{ field, code: field.code, formula: field.Formula ?? '' }] : []
  )
  const codes = new Set(formulas.map(({ code }) => code))
  const results: FormValues = {}
  // Reads earlier results from the raw object: tracking them would trigger this evaluation again.
  const numbers = numbersIn(fields)
  const [typed, earlier] = [reader(values, numbers), reader(toRaw(values), numbers)]
  const x: Read = name => (Object.hasOwn(results, name) ? results[name] : (codes.has(name) ? earlier : typed)(name))

  for (let settled = false, round = 0; !settled && round <= formulas.length; round++) {
    settled = true
    for (const { field, code, formula } of formulas) {
      if (!isShown(field, x)) continue
      const value = result(formula, x, isAmountLabel(field.label ?? code))
      if (Object.hasOwn(results, code) && Object.is(results[code], value)) continue
      results[code] = value
      settled = false
    }
  }
  return results
}
