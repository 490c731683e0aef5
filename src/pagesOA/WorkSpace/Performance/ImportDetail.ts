/*
 * Shows one imported performance entry: the declared fee, the division of work, and the costs,
 * rates and correction factor behind it. The entries of the project are loaded, and `loadRecord`
 * finds the opened one.
 */
import { CostProjectPerformanceImport } from '@/api/OrzContractIndex'
import { day, fixed, money } from '@/entities/codecs'
import { loadRecord } from '@/shapes/sheet/record'
import { defineSheet } from '@/shapes/sheet/sheet'
import { plainRemark } from '../../parts/blocks'

/**
 * Uses the key `PerformanceDatas1`, as the detail page of ordinary fees does, but with another
 * source. An entry opened from one list therefore has to go to its own detail page.
 */
export default defineSheet({
  title: '详情',
  load: loadRecord('PerformanceDatas1', ({ project: ProjectInfo_ID }) => CostProjectPerformanceImport({ ProjectInfo_ID })),
  blocks: [
    {
      who: ['UserName', 'Professional'],
      figures: [['申报劳务费用', 'DeclareAmount', money()]],
      cells: [
        ['栋号分工', 'Name'],
        ['申报日期', 'DeclareDate', day]
      ]
    },
    {
      rows: [
        ['规模', 'EstimatedArea'],
        ['合同价(元)', 'ContractPrice', money()],
        ['送审金额(元)', 'SubmitCost', money()],
        ['定稿金额(元)', 'FinalizeCost', money()],
        ['核增减金额(元)', 'DiffAmount', money()],
        ['核增减率(%)', 'NuclearReductionRate', fixed()],
        ['计算基准(元/吨)', 'Cardinality', fixed()],
        ['基准费率(%)', 'StandarRate', fixed()],
        ['修正系数', 'CorrectNumber', fixed()],
        plainRemark,
        ['审核情况', () => '']
      ]
    }
  ]
})
