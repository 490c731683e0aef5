/*
 * Shows one deposit of a bidder: the amount, contact, bank account, refund and retention details,
 * and audit state. It is reached from the deposit list.
 */
import { flag, money, phone } from '@/entities/codecs'
import { stageState } from '@/shapes/line/project'
import { loadRecord } from '@/shapes/sheet/record'
import { defineSheet } from '@/shapes/sheet/sheet'
import { plainRemark } from '../../parts/blocks'
import { candidate, loadDeposits } from '../../parts/deposits'

/**
 * The key `DepositReleased` must match the one given to `openRecord` in the list. Passing the same
 * `loadDeposits` as the list keeps the fields of both pages alike.
 */
export default defineSheet({
  title: '退还保证金详情',
  load: loadRecord('DepositReleased', loadDeposits),
  blocks: [
    { subject: 'UnitName', state: ['IsCandidate', candidate], figures: [['金额(元)', 'SecurityDeposit', money()]] },
    {
      rows: [
        ['联系人', 'ContactPerson'],
        ['联系方式', 'ContactDetail', phone],
        ['退保类型', 'SecurityDepositType'],
        ['开户银行', 'OpenBank'],
        ['开户账号', 'OpeningAccount'],
        ['是否到账', 'IsReturn', flag],
        ['是否退还', 'IsToAccount', flag],
        ['是否扣留', 'IsDetained', flag],
        ['扣留原因', 'DetentionReason'],
        ['审批状态', 'AuditStatus', stageState],
        plainRemark
      ]
    }
  ]
})
