/** Evaluates the conditions and formulas of a form. */
import { toRaw } from 'vue'
import { isAmountLabel, roundToCents, toNumber, trimBinaryError } from '@/entities/numbers'
import { evaluate, ownValue, type Read } from './expression'
import type { FormField, FormValues } from './fields'
import { isNumberField } from './fields/typing'

export type FieldsByCode = ReadonlyMap<string, FormField>

/** If two fields share a code, the later one counts. */
export const byCode = (fields: readonly FormField[]): FieldsByCode =>
  new Map(fields.flatMap(field => (field.code ? [[field.code, field] as const] : [])))

const truths = new Map<unknown, boolean>([
  ['true', true],
  ['false', false]
])

/**
 * Returns a field's value for an expression. Numbers are typed as texts, and results are stored as texts: with them, "2" + "3" would be
 * "23", and "10" less than "9". An empty number counts as 0. The validation replaces an empty list with a text.
 */
function typedValue(field: FormField, value: unknown): unknown {
  if (value === '[]') return []
  const isResult = field.el === 'input_formula'
  if (!isResult && !isNumberField(field)) return value
  if (value === '' || value === undefined || value === null) return 0
  return toNumber(value) ?? (isResult ? truths.get(value) : undefined) ?? value
}

/** Returns how expressions read the values of a form. A field that is hidden because of other values is empty for them. */
function createRead(readValue: Read, fields: FieldsByCode): Read {
  const visible = new Map<FormField, boolean>()
  const x: Read = name => {
    const field = fields.get(name)
    if (!field) return readValue(name)
    if (!visible.has(field)) {
      // Ends the evaluation of conditions that refer to each other.
      visible.set(field, true)
      visible.set(field, isNeverShown(field) || isShown(field, x))
    }
    return typedValue(field, visible.get(field) ? readValue(name) : '')
  }
  return x
}

/** Such a field carries a value that the user doesn't see. */
const isNeverShown = ({ ShowCondition }: FormField) => ShowCondition?.trim() === 'false'

/** Reads a form's values at one time: use a new one after they have changed. */
export const reader = (values: FormValues, fields: FieldsByCode): Read => createRead(name => ownValue(values, name), fields)

/** If a condition can't be evaluated, its field is visible. Otherwise the user might be unable to fill it in. */
export function isShown(field: FormField, x: Read): boolean {
  if (!field.ShowCondition) return true
  try {
    return Boolean(evaluate(field.ShowCondition, x))
  } catch {
    return true
  }
}

/** Returns the values without those of fields that are hidden because of other values. */
export function withoutHidden(fields: readonly FormField[], values: FormValues): FormValues {
  const x = reader(values, byCode(fields))
  const hidden = fields.filter(field => !isNeverShown(field) && !isShown(field, x)).map(({ code }) => code)
  return Object.fromEntries(Object.entries(values).filter(([code]) => !hidden.includes(code)))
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
  const readValue: Read = name => ownValue(Object.hasOwn(results, name) ? results : codes.has(name) ? toRaw(values) : values, name)
  const fieldsByCode = byCode(fields)

  for (let settled = false, round = 0; !settled && round <= formulas.length; round++) {
    settled = true
    const x = createRead(readValue, fieldsByCode)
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
