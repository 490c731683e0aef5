/** Evaluates the conditions and formulas of a form. */
import { toRaw } from 'vue'
import { toNumber, trimBinaryError } from '@/entities/numbers'
import { evaluate, ownValue, type Read } from './expression'
import type { FormField, FormValues } from './fields'
import { isNumberField } from './fields/typing'

export const reader =
  (values: FormValues): Read =>
  name =>
    ownValue(values, name)

/** If a condition can't be evaluated, its field is visible. Otherwise the user might be unable to fill it in. */
export function isShown(field: FormField, x: Read): boolean {
  if (!field.ShowCondition) return true
  try {
    return Boolean(evaluate(field.ShowCondition, x))
  } catch {
    return true
  }
}

/** Returns a number or a text; "0" if the formula fails or has no finite result. */
function result(formula: string, x: Read): unknown {
  try {
    const value = evaluate(formula, x) ?? '0'
    if (typeof value !== 'number') return value
    return Number.isFinite(value) ? trimBinaryError(value) : '0'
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
  const x: Read = name => (Object.hasOwn(results, name) ? results[name] : ownValue(codes.has(name) ? toRaw(values) : values, name))
  // Number fields hold what was typed: as texts, "2" + "3" would be "23".
  const numbers = new Set(fields.filter(isNumberField).map(({ code }) => code))
  const operand: Read = name => (numbers.has(name) ? (toNumber(x(name)) ?? x(name)) : x(name))

  for (let settled = false, round = 0; !settled && round <= formulas.length; round++) {
    settled = true
    for (const { field, code, formula } of formulas) {
      if (!isShown(field, x)) continue
      const value = result(formula, operand)
      if (Object.hasOwn(results, code) && Object.is(results[code], value)) continue
      results[code] = value
      settled = false
    }
  }
  return results
}
