import { enteredMoney, number, optional, text } from './codecs'
import { defineEntity, type RecordOf } from './entity'

/** Planned and actual safety spending: items with their amounts, under main items that only have a name. */
export const safetyFund = defineEntity('SafetyFundPlan', {
  /** The main item; empty in a main item itself. */
  Parent_ID: optional,
  /** The main item's name when this one was added. */
  PName: text,
  Name: text,
  Unit: text,
  PlanCount: number,
  PlanPrice: enteredMoney,
  PlanSumPrice: enteredMoney,
  ActualCount: number,
  ActualPrice: enteredMoney,
  ActualSumPrice: enteredMoney,
  Remark: text
})
export type SafetyFund = RecordOf<typeof safetyFund.fields>
