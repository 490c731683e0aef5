/** Number fields. Typed or pasted text is converted to a number, or is kept and reported if it isn't one. */
import { readNumber } from '@/entities/numbers'
import type { FormField } from '../fields'

/** The amount of a contract, on which its payment plan and its capitals depend. */
export const contractAmount = 'ContractSignedMoney'

export interface NumberLimits {
  decimals?: number
  /** The maximum number of digits before the point. */
  maxlength?: number
  min?: number
  /** The number may be a code, such as the postcode 010000. */
  keepsZeros?: boolean
  /** The field's label has the unit "%", so a pasted "13%" is 13. */
  isPercent?: boolean
}
// Nothing costs a trillion yuan: more digits are a typing mistake, and numbers lose their cents at some length.
export const amountLimits: NumberLimits = { decimals: 2, min: 0, maxlength: 12 }
export const quantityLimits: NumberLimits = { min: 0, maxlength: 12 }
const codeLimits: NumberLimits = { keepsZeros: true }
const countLimits: NumberLimits = { min: 0, decimals: 0 }
/** Whether a label has the unit "%". */
export const hasPercent = (label = ''): boolean => /[(（]%[)）]/.test(label)
const limitsByType = { amount: amountLimits, quantity: quantityLimits, number: codeLimits, digit: countLimits }

/** Returns the type of a number field; `undefined` for other fields. */
function numberType(field: FormField): keyof typeof limitsByType | undefined {
  if (field.el === 'Multiline') return 'amount'
  const type = (field.el ?? 'input') === 'input' && 'type' in field ? field.type : undefined
  return type && Object.hasOwn(limitsByType, type) ? (type as keyof typeof limitsByType) : undefined
}
export const isNumberField = (field: FormField): boolean => numberType(field) !== undefined
/** Whether the digits of a field are grouped while the user types. */
export const isGrouped = (field: FormField): boolean => ['amount', 'quantity'].includes(numberType(field) ?? '')

/** Returns the limits of a field for numbers; `undefined` for other fields, and for those that the user can't fill in. */
export function limitsOf(field: FormField): NumberLimits | undefined {
  const type = numberType(field)
  if (field.disabled || !type) return undefined
  const limits = limitsByType[type]
  const isSigned = 'signed' in field && field.signed
  const isPercent = hasPercent(field.label)
  return { ...limits, isPercent, ...(isSigned && { min: undefined }), ...(field.maxlength && { maxlength: field.maxlength }) }
}

/** Whether the user may need a minus sign on a phone. The phone's own keyboard for numbers can lack it, as on iPhones. */
export const needsKeys = (limits?: NumberLimits): boolean =>
  limits !== undefined && limits.min === undefined && matchMedia('(pointer: coarse)').matches

const decimalsOf = (digits: string) => digits.split('.')[1]?.length ?? 0
const wholeLength = (digits: string) => /\d*/.exec(digits.replace('-', ''))?.[0].length ?? 0

/** Returns the error message for the value of a number field, or `undefined`. Stored numbers may exceed the limits for typed text. */
export function numberFault(value: unknown, { decimals = 20, maxlength = 100, min = -Infinity }: NumberLimits = {}): string | undefined {
  const text = typeof value === 'string' ? value.trim() : ''
  const digits = readNumber(text)
  if (!text) return undefined
  if (digits === undefined) return `“${text}”不是数字，请重新填写`
  if (Number(digits) < min) return `“${text}”不能小于${min}`
  // Spreadsheets write 1234.5 as 1234.5000.
  if (decimalsOf(digits.replace(/0+$/, '')) > decimals) return decimals ? `“${text}”最多保留${decimals}位小数` : `“${text}”不是整数`
  return wholeLength(digits) > maxlength ? `“${text}”超过${maxlength}位` : undefined
}

/** Like `numberFault`, but without a message for "-" or "1,2", which the user may still complete. */
export const faultWhileTyping = (value: unknown, limits?: NumberLimits): string | undefined =>
  /^[-.,\d]*$/.test(String(value ?? '')) && readNumber(String(value)) === undefined ? undefined : numberFault(value, limits)

/** Splits an edited text into the part that the user has inserted, and the unchanged parts around it. */
function splitEdit(text: string, earlier: string): { before: string; inserted: string; after: string } {
  const shorter = Math.min(text.length, earlier.length)
  let start = 0
  while (start < shorter && text[start] === earlier[start]) start++
  let end = 0
  while (end < shorter - start && text.at(-1 - end) === earlier.at(-1 - end)) end++
  return { before: text.slice(0, start), inserted: text.slice(start, text.length - end), after: text.slice(text.length - end) }
}

/**
 * Returns the value of a number field after an edit: its digits, or the unchanged text if that isn't a number. `shown` is the text before
 * the edit, whose commas were added by the field. Typing a letter, or too many decimals, has no effect.
 */
export function typedNumber(typed: string, shown: string, limits: NumberLimits = {}, isComposing = false): string {
  const { decimals = 20, keepsZeros, isPercent } = limits
  const text = isPercent ? typed.replace(/(\d)\s*[%％]\s*$/, '$1') : typed
  const { before: head, inserted, after: tail } = splitEdit(text, shown)
  const ungrouped = head.replaceAll(',', '') + inserted + tail.replaceAll(',', '')

  const before = readNumber(shown)
  const digits = (before === undefined ? undefined : readNumber(ungrouped)) ?? readNumber(text)
  const isIgnored = digits === undefined ? /^[a-z]$/i.test(inserted) : inserted.length === 1 && decimalsOf(digits) > decimals
  if (isIgnored && !isComposing && text.length > shown.length) return before ?? shown
  // Digits replace a 0 before them. Zeros stay after a deletion: to change 100,000 to 200,000, users delete the 1 first.
  return (inserted && !keepsZeros ? digits?.replace(/^(-?)0+(?=\d)/, '$1') : digits) ?? text
}

/** Removes what isn't part of a phone or identity number, but is copied with it: contacts on iPhones add spaces and invisible marks. */
export const withoutSpaces = (text: string): string => text.replaceAll(/[\s\u200E\u200F\u202A-\u202E]/g, '')

/** "1,234.5": one zero too many is seen at once. Text that isn't a number stays as it is. */
export const groupDigits = (text: string): string =>
  readNumber(text) === undefined ? text : text.replace(/\d+/, whole => whole.replaceAll(/\B(?=(\d{3})+$)/g, ','))

/** Replaces the text of an input, and leaves the caret where it was. */
export function correct(input: HTMLInputElement, text: string): void {
  const { value: typed, selectionEnd } = input
  if (text === typed) return
  const at = text.length - typed.length + (selectionEnd ?? typed.length)
  input.value = text
  input.setSelectionRange(at, at)
}
