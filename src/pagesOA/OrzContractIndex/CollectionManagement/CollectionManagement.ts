/*
 * Lists the organisation's project receivables, invoices and receipts in three tabs. Each tab
 * spreads `listOf` with its register, which brings the page size, the choice of business line, the
 * loading and the opening of a record. What remains here is how a card looks, and the totals above
 * the projects.
 */
import { money } from '@/entities/codecs'
import { parseList } from '@/entities/json'
import { defineCards, defineSheet } from '@/shapes/sheet/sheet'
import { codeAndName, linkedProjects, listOf, registers } from './parts/registers'

/**
 * Keys written after the spread of `listOf` would replace its own, so `load` and `opens` shouldn't
 * be repeated in a tab.
 */
export default defineSheet({
  title: '收款管理',
  tabs: [
    defineCards({
      text: '项目收款',
      ...listOf(registers.projects),
      totals: {
        blocks: [
          {
            figures: [['应收金额(元)', 'TotalReceivableAmount', money()]],
            cells: [
              ['累计收款金额(元)', 'TotalReceivedAmount', money()],
              ['未收款金额(元)', 'TotalUnReceivedAmount', money()]
            ]
          }
        ]
      },
      card: [
        {
          subject: 'Name',
          rows: [
            ['项目编号', 'ProjectCode'],
            ['项目负责人', 'UserName'],
            ['应收金额', 'TotalReceivableAmount', money()],
            ['累计收款金额', 'TotalReceivedAmount', money()],
            ['未收金额', 'TotalUnReceivedAmount', money()]
          ]
        }
      ]
    }),
    defineCards({
      text: '开票登记',
      ...listOf(registers.invoices),
      card: [
        {
          subject: 'Name',
          figures: [['发票金额', 'InvoiceAmount', money()]],
          rows: [['关联项目', one => linkedProjects(one, codeAndName)]]
        }
      ]
    }),
    defineCards({
      text: '收款登记',
      ...listOf(registers.receipts),
      card: [
        {
          // A receipt has no name, so its first project gives the title. Without projects this is
          // undefined and doesn't throw.
          subject: ({ ProjectList }) => parseList<{ Name: string }>(ProjectList)[0]?.Name,
          figures: [['到账金额', 'ReceivedAmount', money()]],
          rows: [
            ['发票号', 'InvoiceNo'],
            ['发票金额', 'InvoiceAmount', money()]
          ]
        }
      ]
    })
  ]
})
