/*
 * Shows one receipt: the amount that came in, its projects, and the invoice it belongs to. The
 * record comes from `ofRegister`, which needs `Item_ID` and `current` in the page's query, as the
 * list's `opens` sets them.
 */
import { day, fixed, money, person } from '@/entities/codecs'
import { defineSheet } from '@/shapes/sheet/sheet'
import { attachmentsBlock } from '../../parts/blocks'
import { linkedProjects, ofRegister, registers } from './parts/registers'

export default defineSheet({
  title: '详情',
  load: ofRegister(registers.receipts),
  blocks: [
    {
      figures: [['到账金额', 'ReceivedAmount', money()]],
      rows: [
        ['关联项目', one => linkedProjects(one, ({ Name }) => Name)],
        ['付款单位', 'PaymentUnit'],
        ['到账时间', 'ArrivalDate', day],
        ['收款比例(%)', 'ReceivedAmountRatio', fixed()],
        ['收款方式', 'CollectType']
      ]
    },
    {
      rows: [
        ['发票号', 'InvoiceNo'],
        ['申请开票金额', 'InvoiceAmount', money()],
        ['开票人', 'InvoicUser', person],
        ['开票时间', 'InvoicingDate', day],
        ['备注', 'Remark']
      ]
    },
    attachmentsBlock
  ]
})
