/*
 * Read-only sheet of the tender document's preparation. The evaluation method reads 无 if null or
 * undefined; other values pass through `Boolean`, so 0 gets the text for false.
 */
import { GetTenderProjectFile } from '@/api/TenderPro'
import { flag, lines } from '@/entities/codecs'
import { defineSheet } from '@/shapes/sheet/sheet'
import { attachmentsBlock, richRemark } from '../../parts/blocks'

export default defineSheet({
  title: '编制招标文件',
  load: ({ project: ProjectInfo_ID }) => GetTenderProjectFile({ ProjectInfo_ID }),
  blocks: [
    {
      rows: [
        ['标书类型', 'TenderType', lines],
        ['评标办法', ({ EvaluatBidMethod }) => (EvaluatBidMethod == null ? '无' : flag.show(Boolean(EvaluatBidMethod)))],
        richRemark
      ]
    },
    attachmentsBlock
  ]
})
