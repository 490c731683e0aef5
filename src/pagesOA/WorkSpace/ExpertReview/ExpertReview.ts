/*
 * Lists the experts who reviewed a project, with their title, employer, profession and remark.
 */
import { GetExpertReview } from '@/api/InvestPro'
import { defineCards, defineSheet } from '@/shapes/sheet/sheet'
import { richRemark } from '../../parts/blocks'

export default defineSheet({
  title: '专家评审',
  tabs: [
    defineCards({
      size: 20,
      // Loads 20 experts at a time, with the paging values merged into the request.
      load: ({ project: ProjectInfo_ID }, page) => GetExpertReview({ ProjectInfo_ID, ...page }),
      card: [{ who: ['Name', 'JobTitle'], rows: [['专家单位', 'JobUnit'], ['专业', 'Professional'], richRemark] }]
    })
  ]
})
