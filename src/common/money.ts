/** Amounts and shares as the pages show them. */
import { grouped } from '@/entities/numbers'

/** Returns the currency sign for an amount with this label. It is empty if the label names the unit, as "合同金额(元)" does. */
export const signFor = (label = ''): string => (label.includes('元') ? '' : '¥')

/** Formats an amount: "-¥1,234.50". Returns an empty string if there is no number. */
export function changeThreeMoney(value: unknown, decimals = 2, sign = '¥'): string {
  const amount = typeof value === 'number' ? value : Number.parseFloat(String(value ?? '').replaceAll(/[^\d.-]/g, ''))
  if (!Number.isFinite(amount)) return ''
  const text = grouped(amount, decimals >= 1 && decimals <= 20 ? decimals : 2)
  return text.startsWith('-') ? `-${sign}${text.slice(1)}` : sign + text
}

export const toPercent = (share: number, decimals = 1): string => `${(share * 100).toFixed(decimals || 1)}%`
