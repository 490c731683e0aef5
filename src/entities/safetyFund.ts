import { type Codec, money, number, optional, text } from './codecs'
import { defineEntity, type RecordOf } from './entity'
import { grouped } from './numbers'

/** The server may store 0 for an amount that nobody has entered. */
const amount: Codec<number | undefined> = { ...money(), show: value => (value ? grouped(value, 2) : '') }

/** Planned and actual safety spending: items with their amounts, under main items that only have a name. */
export const safetyFund = defineEntity('SafetyFundPlan', {
  /** The main item; empty in a main item itself. */
  Parent_ID: optional,
  /** The main item's name when this one was added. */
  PName: text,
  Name: text,
  Unit: text,
  PlanCount: number,
  PlanPrice: amount,
  PlanSumPrice: amount,
  ActualCount: number,
  ActualPrice: amount,
  ActualSumPrice: amount,
  Remark: text
})
export type SafetyFund = RecordOf<typeof safetyFund.fields>
