/*
 * Pages through the compiling records of a project, 20 at a time, and shows each as a card with
 * its producer, audit status, remark and files.
 */
import { GetCompiling } from '@/api/InvestPro'
import { defineCards, defineSheet } from '@/shapes/sheet/sheet'
import { audit, richRemark } from '../../parts/blocks'

export default defineSheet({
  title: '咨询报告编制',
  tabs: [
    defineCards({
      size: 20,
      load: ({ project: ProjectInfo_ID }, page) => GetCompiling({ ProjectInfo_ID, ...page }),
      card: [
        {
          who: ['Producer', () => '编制人'],
          rows: [['负责人', 'UserName'], ['状态', 'AuditStatus', audit], richRemark],
          files: 'AnnexFile'
        }
      ]
    })
  ]
})
