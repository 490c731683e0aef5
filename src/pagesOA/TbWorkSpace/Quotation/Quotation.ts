/*
 * Read-only sheet of a tender's quotation, which consists of a rich-text remark and the
 * attachments.
 */
import { GetTenderProjectQuotes } from '@/api/TenderPro'
import { defineSheet } from '@/shapes/sheet/sheet'
import { attachmentsBlock } from '../../parts/blocks'

export default defineSheet({
  title: '报价情况',
  load: ({ project: ProjectInfo_ID }) => GetTenderProjectQuotes({ ProjectInfo_ID }),
  blocks: [{ title: '备注', rich: 'Remark', always: true }, attachmentsBlock]
})
