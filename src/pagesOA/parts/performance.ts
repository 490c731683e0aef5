/** The fees of the people on a cost-consulting project, each for their part. */
import type { Component } from 'vue'
import type { Flags } from '@/api/endpoint'
import { CostProjectPerformanceImport, CostProjectWorkTaskPerformance } from '@/api/OrzContractIndex'
import { money, text } from '@/entities/codecs'
import type { Block, UntypedRecord } from '@/shapes/blocks/blocks'
import { openRecord } from '@/shapes/sheet/record'
import { defineCards, defineSheet } from '@/shapes/sheet/sheet'
import { combineFilters } from '@/utils/where'

export const role = ({ TaskSort }: UntypedRecord): string => (TaskSort === 1 ? '专业负责人' : '专业审核人')

/** The part of the works that a fee is for. */
export const part: Block<UntypedRecord> = {
  when: ({ Name, WorkName }) => Name || WorkName,
  cells: [
    ['栋号', 'Name', text, { hideIfEmpty: true }],
    ['分工', 'WorkName', text, { hideIfEmpty: true }]
  ]
}

const folder = '/pagesOA/WorkSpace/Performance'

const computedTab = (tab: string, category: string, whose: Flags = { isMyData: false }) =>
  defineCards({
    text: tab,
    size: 20,
    load: ({ project: ProjectInfo_ID }, page) =>
      CostProjectWorkTaskPerformance({ ProjectInfo_ID, category, where: combineFilters(), ...whose, ...page }),
    among: 'Professional',
    card: [{ who: ['UserName', role], figures: [['复审劳务费用', 'RepeatAmount', money()]] }, part],
    opens: openRecord('PerformanceDatas1', `${folder}/Detail`, () => ({ category }))
  })

const typedTab = (pages = folder) =>
  defineCards({
    text: '手动录入',
    load: ({ project: ProjectInfo_ID }) => CostProjectPerformanceImport({ ProjectInfo_ID }),
    card: [{ who: ['UserName', 'Professional'], figures: [['申报劳务费用', 'DeclareAmount', money()]] }, part],
    opens: openRecord('PerformanceDatas1', `${pages}/ImportDetail`)
  })

/** The data of its two computed tabs, in their order. */
export const performance = (first: string, second: string): Component =>
  defineSheet({ fresh: true, tabs: [computedTab('预估计算', first), computedTab('实际计算', second), typedTab()] })

/** The same page in OA mode, where fees are paid by the estimate. */
export const labour: Component = defineSheet({
  title: '劳务详情',
  fresh: true,
  tabs: [computedTab('预估计算', '预估', { isOrz: true }), typedTab('/pagesOA/OrzContractIndex/LaborManagement')]
})

/** Returns the role of a person who calculates quantities. */
export const quantityRole = ({ Role }: UntypedRecord): string => (Role === 0 ? '专业汇总' : '对数')
