import { type Codec, enteredMoney, fixed, price, text } from './codecs'
import { defineEntity, type RecordOf } from './entity'
import { roundToCents } from './numbers'
import { either } from './states'

/** A quantity, which is 0 until it is known. It has all its decimals, with which the totals are computed. */
const volume: Codec<number | undefined> = { ...fixed(), show: value => (value ? price.show(value) : '') }

/** The cost of a cost item in one stage: as budgeted, according to the building model, and as measured on site. */
export const stageCost = defineEntity('StageCostDetail', {
  ProjectStageCost_ID: text,
  Name: text,
  CostCode: text,
  Characteristics: text,
  Unit: text,
  /** The server has calculated the item, so it can't be edited. */
  IsCalculation: either('手动', '自动', ['s0', 's5']),
  WorkAmount: volume,
  Price: enteredMoney,
  SumPrice: enteredMoney,
  ModelVolume: volume,
  ModelSumPrice: enteredMoney,
  InKindVolume: volume,
  RealPrices: enteredMoney
})
export type StageCost = RecordOf<typeof stageCost.fields>

/** The actual cost on site. */
export const realSum = ({ InKindVolume = 0, RealPrices = 0 }: StageCost): number => roundToCents(InKindVolume * RealPrices)
