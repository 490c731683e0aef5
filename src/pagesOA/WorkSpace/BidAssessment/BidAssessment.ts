/*
 * Shows the bid opening of a project: its time, three ranked candidates, and the remark with
 * attachments. One request supplies the whole record.
 */
import { GetBidProjectOpenBid } from '@/api/BidPro'
import type { AnyRecord } from '@/api/endpoint'
import { dateTime, lines } from '@/entities/codecs'
import { defineSheet } from '@/shapes/sheet/sheet'
import { richRemark } from '../../parts/blocks'

/**
 * The candidates share one field, `CandidateID`, which is split on reading. With two stored,
 * `candidate(2)` yields undefined.
 */
const candidate = (index: number) => (record: AnyRecord) => lines.read(record.CandidateID)[index]

export default defineSheet({
  title: '开评标',
  load: ({ project: ProjectInfo_ID }) => GetBidProjectOpenBid({ ProjectInfo_ID }),
  blocks: [
    { title: '开标信息', rows: [['开标时间', 'OpenBidDate', dateTime]] },
    {
      title: '候选人信息',
      rows: [
        ['第一候选人', candidate(0)],
        ['第二候选人', candidate(1)],
        ['第三候选人', candidate(2)]
      ]
    },
    { title: '其他信息', rows: [richRemark], files: 'AnnexFile' }
  ]
})
