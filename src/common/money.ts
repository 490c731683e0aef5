/** Amounts and shares as the pages show them. */
import { grouped, isAmountLabel, toNumber } from '@/entities/numbers'

/** Returns the currency sign for an amount with this label. It is empty if the label names the unit, as "合同金额(元)" does. */
export const signFor = (label = ''): string => (label.includes('元') ? '' : '¥')

/** Formats an amount: "-¥1,234.50". Returns an empty string if there is no number. */
export function changeThreeMoney(value: unknown, decimals = 2, sign = '¥'): string {
  const amount = typeof value === 'number' ? value : Number.parseFloat(String(value ?? '').replaceAll(/[^\d.-]/g, ''))
  if (!Number.isFinite(amount)) return ''
  const text = grouped(amount, decimals >= 1 && decimals <= 20 ? decimals : 2)
  return text.startsWith('-') ? `-${sign}${text.slice(1)}` : sign + text
}

/** Formats a value if its label says that it is an amount of money. Returns `undefined` for any other value. */
export function formatLabelled(label: string, value: unknown): string | undefined {
  const amount = isAmountLabel(label) ? toNumber(value) : undefined
  return amount === undefined ? undefined : changeThreeMoney(amount, 2, signFor(label))
}

export const toPercent = (share: number, decimals = 1): string => `${(share * 100).toFixed(decimals || 1)}%`
