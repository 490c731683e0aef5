/*
 * Shows the missing documents of a project and those supplied later, as two tabs. The tabs have
 * separate loaders and page through their own lists.
 */
import { getCostProjectLackDocument, getCostProjectSupplyDocument } from '@/api/OrzContractIndex'
import { day, phone } from '@/entities/codecs'
import { defineCards, defineSheet } from '@/shapes/sheet/sheet'
import { plainRemark } from '../../parts/blocks'

export default defineSheet({
  title: '缺补件',
  fresh: true,
  tabs: [
    defineCards({
      text: '缺件',
      size: 20,
      // Entries here are the notices of what is missing, with the informed unit and date.
      load: ({ project: ProjectInfo_ID }, page) => getCostProjectLackDocument({ ProjectInfo_ID, ...page }),
      card: [
        {
          subject: 'Content',
          rows: [
            ['告知单位', 'CommissionedUnit'],
            ['告知日期', 'InformedDate', day],
            ['联系电话', 'Contact', phone],
            ['收件员', 'Receiver'],
            plainRemark
          ],
          files: 'AnnexFile'
        }
      ]
    }),
    defineCards({
      text: '补件',
      size: 20,
      // A supplied entry carries the missing one it answers as a nested `CostProjectLackDocument`,
      // whose `Content` is shown beside its own.
      load: ({ project: ProjectInfo_ID }, page) => getCostProjectSupplyDocument({ ProjectInfo_ID, ...page }),
      card: [
        {
          subject: 'Content',
          rows: [['缺件内容', 'CostProjectLackDocument.Content'], plainRemark],
          files: 'AnnexFile'
        }
      ]
    })
  ]
})
