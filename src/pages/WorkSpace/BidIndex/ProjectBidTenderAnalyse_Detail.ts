/*
 * Compares a bid with the lowest price, from the record in the page's query and without a request.
 * The prices stand out under the bidder's name, and the rate of difference is shown as a
 * percentage.
 */
import { money, percent } from '@/entities/codecs'
import { defineSheet } from '@/shapes/sheet/sheet'
import { attached, recordOf } from './parts/facts'

export default defineSheet({
  title: '回标分析',
  load: recordOf,
  blocks: [
    {
      subject: 'TenderUnit',
      figures: [
        ['招标价格', 'TenderPrice', money()],
        ['与最低价差异金额', 'DiffMoney', money()]
      ]
    },
    {
      rows: [
        ['招标名称', 'Name'],
        ['建筑面积', 'BuildArea'],
        ['投标单位', 'TenderUnit'],
        ['差异率', 'DiffRate', percent]
      ]
    },
    attached
  ]
})
