import type { CostItem } from '@/api/TargetCost'

export const totalOf = (item: CostItem, version: string): number => Number((item[version] as { Total?: number } | undefined)?.Total ?? 0)

/** Compares an amount with the one before it: the same, beyond the allowed change, or within it. Ratios are in thousandths. */
export function changeOf(before: number, now: number, [lower, upper]: readonly (number | null)[]): 'same' | 'beyond' | undefined {
  if (lower === null || upper === null) return
  if (before.toFixed(2) === now.toFixed(2)) return 'same'
  return before < now * (1 + (lower ?? 0) / 1000) || before > now * (1 + (upper ?? 0) / 1000) ? 'beyond' : undefined
}
