/*
 * Shows the award notice of a bid project: the winner, price, release date, remark and
 * attachments.
 */
import { GetBidProjectPublicity } from '@/api/BidPro'
import { day, money } from '@/entities/codecs'
import { defineSheet } from '@/shapes/sheet/sheet'
import { where } from '@/utils/where'
import { richRemark } from '../../parts/blocks'

/**
 * Publicity records share one request, so the filter picks those of type 3. Asking for a single
 * record still returns a list; an empty one gives undefined.
 */
export default defineSheet({
  title: '中标通知',
  /** The newest. */
  load: async ({ project: ProjectInfo_ID }) =>
    (await GetBidProjectPublicity({ ProjectInfo_ID, take: 1, skip: 0, where: where`Type=${3}` }))[0],
  blocks: [
    {
      subject: 'WinningBidUnit',
      figures: [['中标金额', 'WinningBidPrice', money()]],
      rows: [['项目名称', 'Name'], ['发放日期', 'ReleaseDate', day], richRemark],
      files: 'AnnexFile'
    }
  ]
})
