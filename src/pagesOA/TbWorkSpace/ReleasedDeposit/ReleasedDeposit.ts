/*
 * Read-only sheet of the deposit's return after a tender: the refunded amount as the highlighted
 * figure, then the flag, date, remark and attachments.
 */
import { GetTenderProjectRefund } from '@/api/TenderPro'
import { day, flag, money } from '@/entities/codecs'
import { defineSheet } from '@/shapes/sheet/sheet'
import { attachmentsBlock, richRemark } from '../../parts/blocks'

export default defineSheet({
  title: '退还投标保证金',
  load: ({ project: ProjectInfo_ID }) => GetTenderProjectRefund({ ProjectInfo_ID }),
  blocks: [
    {
      figures: [['退还金额', 'RefundedAmount', money()]],
      rows: [['是否退还投标保证金', 'IsRefunded', flag], ['退还时间', 'RefundedDate', day], richRemark]
    },
    attachmentsBlock
  ]
})
