/*
 * Shows the fee of one quantity task: the declared, reviewed and paid amounts with their dates,
 * and the ratios behind them. It loads the tasks of the project and picks the opened one.
 */
import { GetCostProjectQuantityWorkTaskPer } from '@/api/CostPro'
import { day, fixed, fixedShare, money } from '@/entities/codecs'
import { loadRecord } from '@/shapes/sheet/record'
import { defineSheet } from '@/shapes/sheet/sheet'
import { plainRemark } from '../../parts/blocks'
import { quantityRole } from '../../parts/performance'

/**
 * The key `QuantityWorkTaskList` must match the one in the list page. The percentage rows use two
 * codecs: the base rate is a `fixed` number with 4 as its argument, the other three are read as
 * shares, so they can't be swapped freely.
 */
export default defineSheet({
  title: '详情',
  load: loadRecord('QuantityWorkTaskList', ({ project: ProjectInfo_ID }) => GetCostProjectQuantityWorkTaskPer({ ProjectInfo_ID })),
  blocks: [
    {
      who: ['UserName', quantityRole],
      figures: [['申报劳务费用', 'WorkAmount', money()]],
      cells: [
        ['初审劳务费', 'InitialAmount', money()],
        ['初审日期', 'InitialDate', day],
        ['复审劳务费', 'RepeatAmount', money()],
        ['复审日期', 'RepeatDate', day],
        ['累计发放金额', 'TotalPayedAmount', money()],
        ['发放日期', 'PayableDate', day]
      ]
    },
    {
      rows: [
        ['专业', 'Professional'],
        ['绩效比例(%)', 'PerformanceRate', fixedShare('')],
        ['算量成果', 'DeclareAmount', fixed()],
        ['申报日期', 'DeclareDate', day],
        ['基准费率(%)', 'StandarRate', fixed(4)],
        ['初审比例(%)', 'InitialNumber', fixedShare('')],
        ['复审比例(%)', 'RepeatNumber', fixedShare('')],
        ['项目负责人', 'ProjectUserName'],
        plainRemark
      ]
    }
  ]
})
