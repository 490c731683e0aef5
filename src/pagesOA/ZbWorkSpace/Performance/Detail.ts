/*
 * Shows the performance record of one person. The figure at the top is added up by total from the
 * same OrzBidPerformanceItems that the table lists below it.
 */
import { money } from '@/entities/codecs'
import { loadRecord } from '@/shapes/sheet/record'
import { defineSheet } from '@/shapes/sheet/sheet'
import { loadPerformances, total } from '../../parts/bidPerformance'

export default defineSheet({
  title: '项目绩效详情',
  load: loadRecord('BidProjectPerformance', loadPerformances),
  blocks: [
    { who: ['UserName'], figures: [['个人绩效合计(元)', total, money()]] },
    {
      table: 'OrzBidPerformanceItems',
      columns: [
        ['绩效考核项', 'Name'],
        ['金额(元)', 'TotalAmount', money()]
      ]
    }
  ]
})
