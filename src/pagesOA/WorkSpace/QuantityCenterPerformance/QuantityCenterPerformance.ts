/*
 * Lists the quantity tasks of a project with the fee after the second review, and `Professional`
 * is the field given to choose among them.
 */
import { GetCostProjectQuantityWorkTaskPer } from '@/api/CostPro'
import { money } from '@/entities/codecs'
import { openRecord } from '@/shapes/sheet/record'
import { defineCards, defineSheet } from '@/shapes/sheet/sheet'
import { part, quantityRole } from '../../parts/performance'

export default defineSheet({
  tabs: [
    defineCards({
      // Takes no paging values, unlike lists with a `size`. The detail page repeats this request.
      load: ({ project: ProjectInfo_ID }) => GetCostProjectQuantityWorkTaskPer({ ProjectInfo_ID }),
      among: 'Professional',
      card: [{ who: ['UserName', quantityRole], figures: [['复审劳务费用', 'RepeatAmount', money()]] }, part],
      opens: openRecord('QuantityWorkTaskList', '/pagesOA/WorkSpace/QuantityCenterPerformance/Detail')
    })
  ]
})
