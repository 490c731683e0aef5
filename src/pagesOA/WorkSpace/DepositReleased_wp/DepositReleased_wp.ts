/*
 * Lists the deposits of a project with their totals, and puts the refund type, retention and audit
 * state directly on the card. No `opens` is given, so the cards lead to no detail page.
 */
import { flag } from '@/entities/codecs'
import { hideIfEmpty } from '@/shapes/blocks/blocks'
import { stageState } from '@/shapes/line/project'
import { defineCards, defineSheet } from '@/shapes/sheet/sheet'
import { plainRemark } from '../../parts/blocks'
import { candidate, depositTotals, loadDeposits, refunded } from '../../parts/deposits'

/**
 * The reason and files of a retention are hidden when empty, so a deposit that was not retained
 * shows no blank rows for them.
 */
export default defineSheet({
  title: '退还保证金',
  tabs: [
    defineCards({
      load: loadDeposits,
      totals: depositTotals,
      card: [
        {
          subject: 'UnitName',
          state: ['IsCandidate', candidate],
          rows: [
            ['退保类型', 'SecurityDepositType'],
            ['是否退还', 'IsToAccount', refunded],
            ['是否扣留', 'IsDetained', flag],
            hideIfEmpty('扣留原因', 'DetentionReason'),
            ['扣留附件', 'DetentionFile', 'files', { hideIfEmpty: true }],
            ['审批状态', 'AuditStatus', stageState],
            plainRemark
          ]
        }
      ]
    })
  ]
})
