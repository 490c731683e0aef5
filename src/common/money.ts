/** Amounts and shares as the pages show them. */
import { grouped } from '@/entities/numbers'

/** Formats an amount: "¥1,234.50". Returns an empty string if there is no number. Pass an empty `sign` if the label names the unit. */
export function changeThreeMoney(value: unknown, decimals = 2, sign = '¥'): string {
  const amount = typeof value === 'number' ? value : Number.parseFloat(String(value ?? '').replaceAll(/[^\d.-]/g, ''))
  if (!Number.isFinite(amount)) return ''
  return sign + grouped(amount, decimals >= 1 && decimals <= 20 ? decimals : 2)
}

export const toPercent = (share: number, decimals = 1): string => `${(share * 100).toFixed(decimals || 1)}%`
