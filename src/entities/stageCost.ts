import { type Codec, number, text } from './codecs'
import { defineEntity, type RecordOf } from './entity'
import { grouped, roundToCents } from './numbers'
import { either } from './states'

const known = (sign = ''): Codec<number | undefined> => ({ ...number, show: value => (value ? sign + grouped(value, 2) : '') })
/** A measure and a price; what isn't known yet is 0, and stays empty. */
const [volume, price] = [known(), known('￥')]
export const yuan: Codec<number | undefined> = { ...number, show: (value = 0) => `￥${grouped(value, 2)}` }

/** The cost of a piece of work in one stage: budgeted, by the building model, and as found on site. */
export const stageCost = defineEntity('StageCostDetail', {
  ProjectStageCost_ID: text,
  Name: text,
  CostCode: text,
  Characteristics: text,
  Unit: text,
  /** The server works such an item out, and nobody changes it. */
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
