/** The deposits of the bidders for a tender, refunded or not. */
import { GetBidProjectRegistrationDetail } from '@/api/BidPro'
import type { AnyRecord } from '@/api/endpoint'
import { money } from '@/entities/codecs'
import { sumOf } from '@/entities/numbers'
import { either } from '@/entities/states'
import type { Block, UntypedRecord } from '@/shapes/blocks/blocks'
import type { PageContext } from '@/shapes/pageContext'
import type { Cards } from '@/shapes/sheet/sheet'

export const loadDeposits = ({ project: ProjectInfo_ID }: PageContext): Promise<AnyRecord[]> =>
  GetBidProjectRegistrationDetail({ ProjectInfo_ID })

export const candidate = either('中标候选人以外', '中标候选人', ['s0', 's3'])
export const refunded = either('否', '是')

/**
 * Boolean() puts rows with a missing IsCandidate among the non-candidates, and a count of 0
 * becomes blank. Flags of true, false and null give 1 for count(true) and 2 for count(false).
 */
const count = (isCandidate: boolean) => (list: UntypedRecord) =>
  list.rows.filter((row: AnyRecord) => Boolean(row.IsCandidate) === isCandidate).length || ''
/**
 * Rows of the other group turn into an empty array, which flatMap drops. With 500 refunded and 300
 * not, sum(true) is 500 and sum(false) is 300.
 */
const sum = (isRefunded: boolean) => (list: UntypedRecord) =>
  sumOf(list.rows.flatMap((row: AnyRecord) => (Boolean(row.IsToAccount) === isRefunded ? row.SecurityDeposit : [])))

const figures: Block<UntypedRecord> = {
  figures: [
    ['已退保总金额(元)', sum(true), money()],
    ['未退保总金额(元)', sum(false), money()]
  ],
  cells: [
    ['中标候选人家数', count(true)],
    ['中标候选人以外家数', count(false)]
  ]
}
/**
 * Has no load of its own: the figures are computed from the list's rows.
 */
export const depositTotals: Cards<AnyRecord>['totals'] = { blocks: [figures] }
