/*
 * Read-only sheet of how a tender was handed in: the time, recipient and address, followed by the
 * remark and attachments.
 */
import { GetTenderProjectSubmit } from '@/api/TenderPro'
import { day } from '@/entities/codecs'
import { defineSheet } from '@/shapes/sheet/sheet'
import { attachmentsBlock, richRemark } from '../../parts/blocks'

export default defineSheet({
  title: '标书递交',
  load: ({ project: ProjectInfo_ID }) => GetTenderProjectSubmit({ ProjectInfo_ID }),
  blocks: [
    {
      rows: [['递交时间', 'SubmitDate', day], ['收件人', 'Recipient'], ['递交地址', 'Address'], richRemark]
    },
    attachmentsBlock
  ]
})
