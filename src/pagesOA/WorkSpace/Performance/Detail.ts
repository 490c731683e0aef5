/*
 * Shows the fee of one work task: the amounts at declaration, first and second review, the figures
 * behind them, and the people and remark. `feesOf` loads the fees of one category for the project,
 * and `loadRecord` finds the one that was opened. A row near the end leads on to the task's
 * proofreading sheets.
 */
import { CostProjectWorkTaskPerformance } from '@/api/OrzContractIndex'
import { day, fixed, money } from '@/entities/codecs'
import { openPage } from '@/runtime/stack'
import { type PageContext, projectQuery } from '@/shapes/pageContext'
import { loadRecord } from '@/shapes/sheet/record'
import { defineSheet } from '@/shapes/sheet/sheet'
import { combineFilters } from '@/utils/where'
import { plainRemark } from '../../parts/blocks'
import { role } from '../../parts/performance'

/** A task has an estimated and an actual fee with the same ID. The URL tells which one to show. */
const feesOf = async ({ project: ProjectInfo_ID, query: { category = '实际' } }: PageContext) =>
  (await CostProjectWorkTaskPerformance({ ProjectInfo_ID, category, where: combineFilters() })).data

/**
 * Whoever opens this page for an estimated fee must put `category` in the URL. Without it `feesOf`
 * falls back to 实际, and since both fees share an ID, the actual one would be shown with no sign of
 * a mismatch.
 */
export default defineSheet({
  title: '详情',
  load: loadRecord('PerformanceDatas1', feesOf),
  blocks: [
    {
      who: ['UserName', role],
      figures: [['复审劳务费', 'RepeatAmount', money()]],
      cells: [
        ['申报劳务费用', 'DeclareAmount', money()],
        ['申报日期', 'DeclareDate', day],
        ['初审劳务费', 'InitialAmount', money()],
        ['初审日期', 'InitialDate', day],
        ['复审日期', 'RepeatDate', day],
        ['累计发放金额', 'TotalPayedAmount', money()]
      ]
    },
    {
      rows: [
        ['专业', 'Professional'],
        ['合同价(元)', 'ContractPrice', money()],
        ['送审金额(元)', 'EstimatedCost', money()],
        ['定稿金额(元)', 'FinalizeCost', money()],
        ['核增减金额(元)', 'DiffAmount', money()],
        ['核增减率(%)', 'NuclearReductionRate', fixed()],
        ['计算基准(元/吨)', 'Cardinality', fixed()],
        ['基准费率(%)', 'StandarRate', fixed()],
        ['修正系数', 'CorrectNumber'],
        ['初审系数', 'InitialNumber'],
        ['复审系数', 'RepeatNumber']
      ]
    },
    {
      rows: [
        ['项目负责人', 'ProjectUserName'],
        [
          '校审表',
          () => '校审表',
          undefined,
          {
            // The target page reads `Item_ID` from its query to select the sheets, so the task's
            // `ID` is renamed here. `projectQuery` carries the project along, which that page's
            // request needs as well.
            go: ({ ID }, at) => openPage('/pagesOA/WorkSpace/Performance/ProofreadingForm', { ...projectQuery(at), Item_ID: ID })
          }
        ],
        ['数据状态', () => '无'],
        ['退回原因', 'Reason'],
        plainRemark
      ]
    }
  ]
})
