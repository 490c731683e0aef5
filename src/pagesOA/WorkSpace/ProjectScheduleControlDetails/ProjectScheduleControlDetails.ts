/*
 * Shows the schedule of one project: its key facts and dates, followed by the `Columns` component.
 */
import { day, flag } from '@/entities/codecs'
import { projectState } from '@/shapes/line/project'
import { defineSheet } from '@/shapes/sheet/sheet'
import { intoProject, progressOf, withStatus } from '../../parts/project'
import Columns from './parts/Columns.vue'

/**
 * The record comes from the shared `progressOf`, and the action leads on to the project's own
 * page, with `withStatus` given to `intoProject` for that step.
 */
export default defineSheet({
  title: '详情',
  load: progressOf,
  action: intoProject('/pagesOA/WorkSpace/ProjectInfo/ProjectInfo', withStatus),
  blocks: [
    {
      subject: 'Name',
      state: ['CostStatus', projectState],
      rows: [
        ['项目编码', 'ProjectCode'],
        ['区域', 'CustomerArea'],
        ['项目负责人', 'UserName'],
        ['项目接收时间', 'DelegateTime', day],
        ['要求完成时间', 'EndDate', day],
        ['是否重点项目', 'IsFocus', flag]
      ]
    },
    { part: Columns }
  ]
})
