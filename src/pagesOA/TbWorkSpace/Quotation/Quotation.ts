import { GetTenderProjectQuotes } from '@/api/TenderPro'
import { defineSheet } from '@/shapes/sheet/sheet'
import { attachmentsBlock } from '../../parts/blocks'

export default defineSheet({
  title: '报价情况',
  load: async ({ project: ProjectInfo_ID }) => (await GetTenderProjectQuotes({ ProjectInfo_ID }))[0],
  blocks: [{ title: '备注', rich: 'Remark', always: true }, attachmentsBlock]
})
