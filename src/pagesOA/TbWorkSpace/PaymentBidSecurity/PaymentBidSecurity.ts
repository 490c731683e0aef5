/*
 * Read-only sheet of a tender's security deposit: the amount as the highlighted figure, then
 * whether it is paid, its nature and the period from start to end, with remark and attachments.
 */
import { GetTenderProjectSecurityDeposit } from '@/api/TenderPro'
import { day, flag, money } from '@/entities/codecs'
import { defineSheet } from '@/shapes/sheet/sheet'
import { attachmentsBlock, richRemark } from '../../parts/blocks'

export default defineSheet({
  title: '缴纳投标保证金',
  load: ({ project: ProjectInfo_ID }) => GetTenderProjectSecurityDeposit({ ProjectInfo_ID }),
  blocks: [
    {
      figures: [['保证金金额', 'SecurityDepositAmount', money()]],
      rows: [
        ['是否缴纳保证金', 'IsPayDeposit', flag],
        ['保证金性质', 'SecurityDepositNature'],
        ['起始时间', 'StartDate', day],
        ['截止时间', 'EndDate', day],
        richRemark
      ]
    },
    attachmentsBlock
  ]
})
