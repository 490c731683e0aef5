/** The instalments of a contract. */
import { roundToCents, sumOf } from '@/entities/numbers'
import type { Row } from './rows'

/** Amounts are empty until they are typed. */
export interface Instalment extends Row {
  PlanAmount?: number | ''
  Ratio?: number | ''
}

/** An instalment that has been applied for, and not refused or withdrawn, belongs to its application. */
export const isTaken = ({ AuditStatus }: Row): boolean => [1, 2, 3].includes(Number(AuditStatus))

/** A share of the contract's amount in per cent. */
export const shareOf = (part: unknown, amount: number): number | '' =>
  part === '' || !amount ? '' : roundToCents((Number(part) / amount) * 100)

/** The plan of a contract that is paid at once. What has been applied for stays. */
export function paidAtOnce(instalments: readonly Instalment[], amount: number): Instalment[] {
  const [first = { DueDate: '' }, ...others] = instalments
  const paid = isTaken(first) ? first : { ...first, PlanAmount: amount || ('' as const), Ratio: amount ? 100 : ('' as const) }
  return [paid, ...others.filter(isTaken)].map((row, place) => ({ ...row, Issue: place + 1 }))
}

/** By how much the instalments exceed the contract's amount; 0 while that is unknown. */
export const difference = (instalments: readonly Instalment[], amount: number): number =>
  amount && roundToCents(sumOf(instalments.map(({ PlanAmount }) => PlanAmount)) - amount)
