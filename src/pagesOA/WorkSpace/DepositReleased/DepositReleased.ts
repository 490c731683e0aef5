/*
 * Lists the deposits of a project with their totals, and shows whether they were refunded. A tap
 * opens the detail page, which finds the deposit under the same `DepositReleased` key.
 */
import { openRecord } from '@/shapes/sheet/record'
import { defineCards, defineSheet } from '@/shapes/sheet/sheet'
import { candidate, depositTotals, loadDeposits, refunded } from '../../parts/deposits'

export default defineSheet({
  title: '退还保证金',
  tabs: [
    defineCards({
      load: loadDeposits,
      totals: depositTotals,
      card: [{ subject: 'UnitName', state: ['IsCandidate', candidate], rows: [['是否退还', 'IsToAccount', refunded]] }],
      opens: openRecord('DepositReleased', '/pagesOA/WorkSpace/DepositReleased/Detail')
    })
  ]
})
