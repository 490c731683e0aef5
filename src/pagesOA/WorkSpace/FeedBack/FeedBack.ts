/*
 * Shows the feedback files and remark of a cost project.
 */
import { GetCostProjectFeedback } from '@/api/CostPro'
import { defineSheet } from '@/shapes/sheet/sheet'

export default defineSheet({
  // An empty object replaces a missing record, so both `always` blocks still have something to
  // render from.
  load: async ({ project: ProjectInfo_ID }) => (await GetCostProjectFeedback({ ProjectInfo_ID })) ?? {},
  blocks: [
    { title: '反馈意见文件', files: 'AnnexFile', always: true },
    { title: '备注', rich: 'Remark', always: true }
  ]
})
