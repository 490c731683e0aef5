/** Reads, rounds and formats numbers. */

/** Whether a number is stored as it was typed. Larger ones lose digits. */
const isExact = (number: number): boolean => Math.abs(number) <= Number.MAX_SAFE_INTEGER

/**
 * Returns the digits of a text that holds exactly one number: "￥１,200。5 元" is "1200.5". Currency signs and commas between groups
 * of three digits are dropped. Returns `undefined` for any other text, such as "12万", "12,5" or "1e3": its number would be a guess.
 * Spaces between groups need a currency sign or unit: "¥ 12 345" is one amount, but "120 130" may be two numbers.
 */
export function readNumber(text: string): string | undefined {
  const ascii = text.replaceAll(/[！-～]/g, wide => String.fromCharCode(wide.charCodeAt(0) - 0xfee0)).replaceAll('。', '.')
  const joined = /[¥￥元]/.test(ascii) ? ascii.replaceAll(/(\d)[ \u00a0\u2009\u202f](?=\d{3}\b)/g, '$1,') : ascii
  const [, sign = '', digits] = /^\s*([-−]?)\s*[¥￥]?\s*((?:\d+|\d{1,3}(?:,\d{3})+)(?:\.\d*)?|\.\d+)\s*元?\s*$/.exec(joined) ?? []
  const number = digits && (sign && '-') + digits.replaceAll(',', '')
  return isExact(Number(number)) ? number : undefined
}

/** Returns a number, also from a text that holds one; `undefined` for anything else. */
export function toNumber(value: unknown): number | undefined {
  const number = Number(typeof value === 'string' ? readNumber(value) : typeof value === 'number' ? value : Number.NaN)
  return isExact(number) ? number : undefined
}

/** "1,234,567.50" */
export function grouped(amount: number, decimals: number): string {
  const [whole = '', fraction] = amount.toFixed(decimals).split('.')
  return whole.replaceAll(/\B(?=(\d{3})+$)/g, ',') + (fraction ? `.${fraction}` : '')
}

/**
 * Removes the error of binary fractions from a calculated value: 3 × 19.9 is 59.7, not 59.699999999999996. Keeps 14 digits, and two decimals
 * of values that have more.
 */
export const trimBinaryError = (value: number): number => Number(Math.abs(value) < 1e12 ? value.toPrecision(14) : value.toFixed(2))

/** Rounds an amount to the cent. The binary error is removed first: 3 × 1.005 is slightly less than 3.015, but must become 3.02. */
export const roundToCents = (amount: number): number => Math.round(trimBinaryError(amount * 100)) / 100

/** Returns the sum of amounts, rounded to the cent. Missing amounts count as 0. */
export const sumOf = (amounts: readonly unknown[]): number =>
  roundToCents(amounts.reduce<number>((sum, amount) => sum + (toNumber(amount) ?? 0), 0))

/** Whether a value with this label is an amount of money. In custom forms, nothing else tells. */
export const isAmountLabel = (label: string): boolean => label.includes('金额')
