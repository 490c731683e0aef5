/*
 * Shows whether the draft for approval was issued, with the review opinion, remark and
 * attachments.
 */
import { GetManuscript } from '@/api/InvestPro'
import { either } from '@/entities/states'
import { defineSheet } from '@/shapes/sheet/sheet'
import { attachmentsBlock } from '../../parts/blocks'

export default defineSheet({
  title: '出具报批稿',
  // A project without a draft gets an empty record, so the page still shows its state and the
  // `always` blocks.
  load: async ({ project: ProjectInfo_ID }) => (await GetManuscript({ ProjectInfo_ID })) || {},
  blocks: [
    { subject: () => '是否出具', state: ['IsIssued', either('否', '是')] },
    { title: '评审意见', rich: 'Content', always: true },
    { title: '备注', rich: 'Remark', always: true },
    attachmentsBlock
  ]
})
