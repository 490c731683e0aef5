import { type Codec, number, text } from './codecs'
import { defineEntity, type RecordOf } from './entity'
import { grouped, roundToCents } from './numbers'
import { either } from './states'

/** A number that is shown as empty if it is 0, which means unknown. */
const hiddenIfZero = (sign = ''): Codec<number | undefined> => ({ ...number, show: value => (value ? sign + grouped(value, 2) : '') })
const volume = hiddenIfZero()
const price = hiddenIfZero('￥')
export const yuan: Codec<number | undefined> = { ...number, show: (value = 0) => `￥${grouped(value, 2)}` }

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
  Price: price,
  SumPrice: price,
  ModelVolume: volume,
  ModelSumPrice: price,
  InKindVolume: volume,
  RealPrices: price
})
export type StageCost = RecordOf<typeof stageCost.fields>

/** The actual cost on site. */
export const realSum = ({ InKindVolume = 0, RealPrices = 0 }: StageCost): number => roundToCents(InKindVolume * RealPrices)
