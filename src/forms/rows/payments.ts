/** The instalments of a contract. */
import { paymentTypes } from '@/entities/contract'
import { parseList } from '@/entities/json'
import { grouped, roundToCents, sumOf, toNumber } from '@/entities/numbers'
import { instalmentNumbers, isTaken } from '@/entities/payment'
import type { FormValues } from '@/forms/formList/fields'
import { contractAmount } from '@/forms/formList/fields/typing'
import type { Row } from './rows'

/** Amounts that the user hasn't entered yet are empty texts. */
export interface Instalment extends Row {
  PlanAmount?: number | ''
  Ratio?: number | ''
  Issue?: number
  AuditStatus?: number
}

/** Returns the share of the contract's amount in per cent; an empty text if either is unknown. */
export function shareOf(part: unknown, amount: number): number | '' {
  const number = toNumber(part)
  return number === undefined || !amount ? '' : roundToCents((number / amount) * 100)
}

/**
 * Returns the amount of an instalment with this share in per cent. The share that completes the plan gets the remaining amount, because
 * the sum of the rounded amounts can differ from the contract's.
 */
export function amountOf(ratio: unknown, amount: number, others: readonly Instalment[]): number {
  const share = toNumber(ratio) ?? 0
  const isComplete = roundToCents(share + sumOf(others.map(({ Ratio }) => Ratio))) === 100
  return roundToCents(isComplete ? amount - sumOf(others.map(({ PlanAmount }) => PlanAmount)) : (amount * share) / 100)
}

/**
 * Returns the plan of a contract with a single payment: one instalment for the whole amount that wasn't applied for yet. Nothing is to be
 * paid for a negative amount.
 */
export function paidAtOnce(plan: readonly Instalment[], amount: number): Instalment[] {
  const taken = plan.filter(isTaken)
  const rest = amount && roundToCents(amount - sumOf(taken.map(({ PlanAmount }) => PlanAmount)))
  if (rest < 0 || (taken.length && !rest)) return taken
  const open = { DueDate: '', ...plan.find(instalment => !isTaken(instalment)), PlanAmount: rest || ('' as const) }
  const Issue = instalmentNumbers([...taken, open]).at(-1)
  return [...taken, { ...open, Ratio: shareOf(open.PlanAmount, amount), Issue }]
}

/** Returns by how much the instalments exceed the contract's amount; 0 if that is unknown or negative. */
export const difference = (instalments: readonly Instalment[], amount: number): number =>
  amount > 0 ? roundToCents(sumOf(instalments.map(({ PlanAmount }) => PlanAmount)) - amount) : 0

/** Returns the warning for instalments that differ from the contract's amount by this. */
export const differenceText = (excess: number): string | undefined =>
  excess ? `累计分期金额${excess > 0 ? '超过' : '少于'}合同金额（ ${grouped(Math.abs(excess), 2)} ）元` : undefined

/** The same for the values of a contract's form. */
export const planWarning = (code: string, values: FormValues): string | undefined =>
  values.PaymentType === paymentTypes.variable
    ? undefined
    : differenceText(difference(parseList(values[code]), toNumber(values[contractAmount]) ?? 0))
