/** Helpers for values: empty ones, parts of texts, and arithmetic without binary rounding errors. */
import { trimBinaryError } from '@/entities/numbers'

/** Whether a value is empty, missing or not a number. */
export const isNaNOrNull = (value: unknown): boolean => value === '' || value === null || value === undefined || Number.isNaN(value)
/** Returns a value, and an empty text if it is missing. */
export const NoNull = <T>(value: T): NonNullable<T> | '' => value ?? ''

/** Returns a parameter of the page's URL. */
export const getUrlParameter = (name: string, address = location.href): string | undefined =>
  address
    .split('#')
    // `URLSearchParams` would decode a plus as a space.
    .map(part => new URLSearchParams(part.split('?')[1]?.replaceAll('+', '%2B')).get(name))
    .find(value => value !== null) ?? undefined

/** Returns a new random ID. */
export function newGuid(): string {
  const digits = Array.from(crypto.getRandomValues(new Uint8Array(16)), byte => byte.toString(16).padStart(2, '0')).join('')
  return digits.replace(/^(.{8})(.{4})(.{4})(.{4})/, '$1-$2-$3-$4-')
}

/** Returns a copy of a record with only some of its fields. */
export const removeOtherKey = <T extends object>(record: T, keys: readonly string[] = []): Partial<T> =>
  Object.fromEntries(Object.entries(record).filter(([key]) => keys.includes(key))) as Partial<T>

/** Whether a text looks like a date such as "2020-1-5". */
export const isDate = (text: string): boolean => /^\d{4}-(\d|[01]\d)-(\d|[0-3]\d)$/.test(text)

/** Removes the tags from a text with markup. */
export const delHtmlTag = (text: string | null | undefined): string => (text ?? '').replaceAll(/<[^>]+>/g, '')

/**
 * Replaces "{0}" in a text by the first value, or "{Name}" by a field of a record. Takes the values one by one or as a list. A template after
 * the record, such as "[0]", stands for other placeholders: "[Name]".
 */
export function format(text: string, ...values: readonly unknown[]): string {
  const [first, template] = values
  if (first instanceof Object && !Array.isArray(first) && typeof template === 'string') {
    const fields = Object.entries(first).filter(([, value]) => value !== undefined)
    return fields.reduce((filled, [name, value]) => filled.replaceAll(template.replace('0', name), () => String(value)), text)
  }
  const given = new Map(Object.entries(values.length === 1 && first instanceof Object ? first : values))
  return text.replaceAll(/\{([^{}]+)\}/g, (place, name: string) => {
    const value = given.get(name)
    return value === undefined ? place : String(value)
  })
}

/** A number, or a string with a number. */
type Numeric = number | string
/** Adds two numbers without rounding errors. */
export const add = (one: Numeric, other: Numeric): number => trimBinaryError(Number(one) + Number(other))
/** Subtracts two numbers without rounding errors. */
export const sub = (one: Numeric, other: Numeric): number => add(one, -other)
/** Multiplies two numbers without rounding errors. */
export const mul = (one: Numeric, other: Numeric): number => trimBinaryError(Number(one) * Number(other))
/** Divides two numbers without rounding errors. */
export const div = (one: Numeric, other: Numeric): number => trimBinaryError(Number(one) / Number(other))
/** Cuts a number after some decimals. */
export const Num = (value: Numeric, decimals: number): number => Math.trunc(mul(value, 10 ** decimals)) / 10 ** decimals

/** Formats an amount as "1,234.50". */
export function formatCurrency(amount: unknown): string {
  const value = Number(String(amount).replaceAll(/[$,]/g, '')) || 0
  return trimBinaryError(value).toLocaleString('en', { minimumFractionDigits: 2, maximumFractionDigits: 2 })
}

/** Returns a name that isn't taken yet, such as "图纸(2)". */
export function reName(name: string, taken: readonly string[] = []): string {
  let free = name
  for (let turn = 2; taken.includes(free); turn++) free = `${name}(${turn})`
  return free
}
