/*
 * Shows an awarded contract from the record in the page's query, without a request of its own. The
 * amount stands out above the rows, and `PaymentType` is stored as a code that `codes` turns into
 * a label.
 */
import { PaymentType } from '@/common/status'
import { codes, day, money } from '@/entities/codecs'
import { defineSheet } from '@/shapes/sheet/sheet'
import { attached, madeBy, progress, recordOf } from './parts/facts'

export default defineSheet({
  title: '中标合同',
  load: recordOf,
  blocks: [
    { subject: 'Name', figures: [['合同金额（元）', 'ContractSignedMoney', money()]] },
    {
      rows: [
        ['合同编号', 'NO'],
        ['合同类型', 'ContractType'],
        ['支付方式', 'PaymentType', codes(PaymentType)],
        madeBy,
        ...progress,
        ['签订时间', 'SignDate', day]
      ]
    },
    attached
  ]
})
