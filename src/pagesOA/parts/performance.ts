/** What people earn on a cost-consulting project, each for his part. */
import type { Component } from 'vue'
import { CostProjectPerformanceImport, CostProjectWorkTaskPerformance } from '@/api/OrzContractIndex'
import { money, text } from '@/entities/codecs'
import type { AnyOne, Block } from '@/shapes/blocks/blocks'
import { opens } from '@/shapes/sheet/handing'
import { cards, sheet } from '@/shapes/sheet/sheet'

export const role = ({ TaskSort }: AnyOne): string => (TaskSort === 1 ? '专业负责人' : '专业审核人')

/** Which part of the works it is for. */
export const part: Block<AnyOne> = {
  when: ({ Name, WorkName }) => Name || WorkName,
  cells: [
    ['栋号', 'Name', text, { ifFilled: true }],
    ['分工', 'WorkName', text, { ifFilled: true }]
  ]
}

const folder = '/pagesOA/WorkSpace/Performance'

const computed = (tab: string, category: string) =>
  cards({
    text: tab,
    size: 20,
    load: ({ project: ProjectInfo_ID }, page) => CostProjectWorkTaskPerformance({ ProjectInfo_ID, category, isMyData: false, ...page }),
    among: 'Professional',
    card: [{ who: ['UserName', role], figures: [['复审劳务费用', 'RepeatAmount', money()]] }, part],
    opens: opens('PerformanceDatas1', `${folder}/Detail`)
  })

const typed = cards({
  text: '手动录入',
  load: ({ project: ProjectInfo_ID }) => CostProjectPerformanceImport({ ProjectInfo_ID }),
  card: [{ who: ['UserName', 'Professional'], figures: [['申报劳务费用', 'DeclareAmount', money()]] }, part],
  opens: opens('PerformanceDatas1', `${folder}/ImportDetail`)
})

/** What its two computed tabs hold, in their order. */
export const performance = (first: string, second: string): Component =>
  sheet({ fresh: true, tabs: [computed('预估计算', first), computed('实际计算', second), typed] })

/** The same of who has worked out quantities. */
export const quantityRole = ({ Role }: AnyOne): string => (Role === 0 ? '专业汇总' : '对数')
