/*
 * Read-only sheet of a tender's result, with the winning price as the highlighted figure above the
 * won-or-not flag, the remark and the attachments.
 */
import { GetTenderProjectBidResult } from '@/api/TenderPro'
import { flag, money } from '@/entities/codecs'
import { defineSheet } from '@/shapes/sheet/sheet'
import { attachmentsBlock, richRemark } from '../../parts/blocks'

export default defineSheet({
  title: '投标结果',
  load: ({ project: ProjectInfo_ID }) => GetTenderProjectBidResult({ ProjectInfo_ID }),
  blocks: [
    {
      figures: [['中标价', 'WinningBidPrice', money()]],
      rows: [['是否中标', 'IsWinningBid', flag], richRemark]
    },
    attachmentsBlock
  ]
})
