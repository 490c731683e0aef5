/*
 * Shows a card with the summed fees of each person, which opens the detail page under the record
 * key that page also uses for loading.
 */
import { money } from '@/entities/codecs'
import { openRecord } from '@/shapes/sheet/record'
import { defineCards, defineSheet } from '@/shapes/sheet/sheet'
import { loadPerformances, total } from '../../parts/bidPerformance'

export default defineSheet({
  title: '项目绩效',
  tabs: [
    defineCards({
      load: loadPerformances,
      card: [{ who: ['UserName'], figures: [['个人绩效合计', total, money()]] }],
      opens: openRecord('BidProjectPerformance', '/pagesOA/ZbWorkSpace/Performance/Detail')
    })
  ]
})
