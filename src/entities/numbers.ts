/** Numbers as people write them. */

/** A number, or a text that says one, with or without its groups of digits; a blank says none. */
export function toNumber(value: unknown): number | undefined {
  const digits = typeof value === 'string' ? value.replaceAll(/[\s,]/g, '') : value
  const number = typeof digits === 'number' || (typeof digits === 'string' && digits) ? Number(digits) : Number.NaN
  return Number.isFinite(number) ? number : undefined
}

/** "1,234,567.50" */
export function grouped(amount: number, decimals: number): string {
  const [whole = '', fraction] = amount.toFixed(decimals).split('.')
  return whole.replaceAll(/\B(?=(\d{3})+$)/g, ',') + (fraction ? `.${fraction}` : '')
}

/** An amount to the cent. 3 × 1.005 is a little less than 3.015 for a computer, and 3.02 for everybody else. */
export const roundToCents = (amount: number): number => Math.round(Number((amount * 100).toPrecision(14))) / 100

/** The sum of amounts, to the cent; a missing one counts as 0. */
export const sumOf = (amounts: readonly unknown[]): number =>
  roundToCents(amounts.reduce<number>((sum, amount) => sum + (toNumber(amount) ?? 0), 0))
