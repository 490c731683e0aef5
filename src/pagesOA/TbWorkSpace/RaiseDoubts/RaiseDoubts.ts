/*
 * Read-only sheet of the questions raised on a tender: two yes-or-no flags, the deadline for
 * answers, the remark and the attachments.
 */
import { GetTenderRaiseDoubts } from '@/api/TenderPro'
import { day, flag } from '@/entities/codecs'
import { defineSheet } from '@/shapes/sheet/sheet'
import { attachmentsBlock, richRemark } from '../../parts/blocks'

export default defineSheet({
  title: '投标提疑',
  load: ({ project: ProjectInfo_ID }) => GetTenderRaiseDoubts({ ProjectInfo_ID }),
  blocks: [
    {
      rows: [['是否提疑', 'IsDoubts', flag], ['是否答疑纪要', 'IsSummary', flag], ['答疑截止时间', 'AnswerDeadline', day], richRemark]
    },
    attachmentsBlock
  ]
})
