/*
 * Shows the intake record of a supervision project, which goes from GetInfoExtend to the blocks
 * unchanged. The contract row decodes OrzBusinessContracts with parseList and shows the name of
 * the first entry only, or nothing if the list is empty. The related project's name is read from a
 * nested record by its dotted path.
 */
import { GetInfoExtend } from '@/api/SuperPro'
import { day, phone } from '@/entities/codecs'
import { parseList } from '@/entities/json'
import { defineSheet } from '@/shapes/sheet/sheet'
import { attachmentsBlock, richRemark } from '../../parts/blocks'

export default defineSheet({
  title: '项目收件',
  load: ({ project: ProjectInfo_ID }) => GetInfoExtend({ ProjectInfo_ID }),
  blocks: [
    {
      subject: 'Name',
      cells: [
        ['项目开始时间', 'BeginDate', day],
        ['项目结束时间', 'EndDate', day]
      ]
    },
    {
      rows: [
        ['项目编号', 'ProjectCode'],
        ['项目合同', ({ OrzBusinessContracts }) => parseList<{ Name: string }>(OrzBusinessContracts)[0]?.Name],
        ['委托单位', 'CommissionedUnit'],
        ['联系人', 'DelegateContact'],
        ['联系电话', 'Contact', phone],
        ['收件时间', 'ReceiptDate', day],
        ['项目负责人', 'UserName'],
        ['工作时限', 'WorkTime'],
        ['部门', 'Department'],
        ['关联项目', 'ConstructionProject.Name'],
        richRemark
      ]
    },
    attachmentsBlock
  ]
})
