/** Validates the values of a form, and returns the messages for its user. Has no side effects. */
import { isCardID, refObject } from '@/common/patterns'
import type { Read } from './expression'
import type { FormField, FormValues } from './fields'
import { limitsOf, numberFault } from './fields/typing'
import { byCode, type FieldsByCode, isShown, reader } from './formulas'

export interface Fault {
  code: string
  message: string
}

/** Whether a required field counts as empty. "[]" is a saved list without rows; a person without a name counts as empty, too. */
export function isEmpty(value: unknown): boolean {
  if (Array.isArray(value)) return !value.length
  return !value || value === '[]' || (typeof value === 'object' && !Object.values(value).some(Boolean))
}

/** Whether a required field counts as not filled in. Blanks are a value for its other checks, but neither a name nor a reason. */
const isMissing = (value: unknown) => isEmpty(typeof value === 'string' ? value.trim() : value)

/** A field with a condition is always required while it is visible, unless the user can't fill it in. */
export function isRequired(field: FormField, x: Read): boolean {
  if (field.el === 'input_formula' || field.el === 'system') return false
  if (field.ShowCondition && field.el !== 'span') return isShown(field, x)
  return field.required === undefined || Boolean(Number(field.required))
}

const toText = (value: unknown) => String(value ?? '')

export function matches(type: FormField['rexType'], value: unknown): boolean {
  if (type === 'idCard') return isCardID(toText(value))
  return !type || !Object.hasOwn(refObject, type) || refObject[type].test(toText(value))
}

/** Removes the spaces and marks that some labels contain for alignment. */
const spoken = (text: string) => text.replaceAll(/\s|&(?:ensp|emsp|nbsp);|[/,]/g, '')

const stampMissing = '当前节点为用章节点，请选择使用的章!'
export const emptyMessage = ({ errTips, errTip, label = '' }: FormField): string =>
  errTips || spoken(errTip ?? (label === '盖章' ? stampMissing : `${label}没有填写`))
export const formatMessage = ({ errTips, label = '' }: FormField): string => errTips || `${label}格式不对`

function* wrong(field: FormField, values: FormValues, fields: FieldsByCode, x: Read): Generator<string> {
  const { code = '', label = '', errTips, rexStr, minlength, sameCode } = field
  const value = values[code]
  const limits = limitsOf(field)
  // A 0 that the user has typed is text at first, and a number when the record is edited later.
  const isZero = limits && value === 0
  const empty = isEmpty(value) && !isZero
  // An untouched switch is off, which is a value.
  if (isMissing(value) && !isZero && field.el !== 's' && isRequired(field, x)) yield emptyMessage(field)
  const unread = limits && numberFault(value, limits)
  if (unread) yield errTips || unread
  if (!empty && !matches(field.rexType, value)) yield formatMessage(field)
  if (rexStr && toText(value).search(rexStr) < 0) yield formatMessage(field)
  if (!empty && minlength && (typeof value === 'string' || Array.isArray(value)) && value.length < minlength)
    yield errTips || `${label}最小长度是${minlength}`
  if (sameCode && value !== values[sameCode]) yield `${label}与${fields.get(sameCode)?.label ?? ''}不同`
  const refusal = field.refuse?.(values)
  if (refusal) yield refusal
}

/** Yields the faults of all visible fields in their order. */
export function* faults(fields: readonly FormField[], values: FormValues): Generator<Fault> {
  const fieldsByCode = byCode(fields)
  const x = reader(values, fieldsByCode)
  for (const [code, field] of fieldsByCode)
    if (isShown(field, x)) for (const message of wrong(field, values, fieldsByCode, x)) yield { code, message }
}

/** Returns a message if a record ends before it starts. Its two dates share a name: "PlanBeginDate" and "PlanEndDate". */
export function dateFault(fields: readonly FormField[], values: FormValues): string | undefined {
  for (const { code = '', label } of fields) {
    const start = fields.find(field => field.code !== code && field.code?.replace(/Start|Begin/, 'End') === code)
    const from = toText(values[start?.code ?? ''])
    const to = toText(values[code])
    // One of them may lack the time of day.
    if (to && to < from.slice(0, to.length)) return `${label}不能早于${start?.label}`
  }
}
