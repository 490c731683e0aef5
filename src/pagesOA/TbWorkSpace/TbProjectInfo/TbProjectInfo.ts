/*
 * Read-only sheet of a tender project's basic data and result, with an action that leads into the
 * project's index page.
 */
import { day, money } from '@/entities/codecs'
import { defineSheet } from '@/shapes/sheet/sheet'
import { scaled } from '../../parts/blocks'
import { intoProject, projectOf } from '../../parts/project'

/**
 * `WorkNav` may be a single value or a list, and `flat` reduces both to a list whose first entry
 * is shown. An empty list or a missing value gives 完成. A `FloatingScale` of 0.05 is scaled to 5
 * percent.
 */
export default defineSheet({
  title: '详情',
  load: at => projectOf('tender', at),
  action: intoProject('/pagesOA/TbWorkSpace/TbProjectIndex/TbProjectIndex'),
  blocks: [
    {
      subject: 'Name',
      rows: [
        ['项目编号', 'ProjectCode'],
        ['当前状态', ({ WorkNav }) => [WorkNav].flat()[0] || '完成'],
        ['招标人', 'OwnerUnit'],
        ['招标性质', 'TenderNature'],
        ['投标类别', 'TenderType'],
        ['建档时间', 'FiledOn', day],
        ['开标时间', 'OpenDate', day]
      ]
    },
    {
      rows: [
        ['是否中标', 'IsWinningBid'],
        ['中标价(元)', 'WinningBidPrice', money()],
        ['中标人', 'WinningBidder'],
        ['下浮比例(%)', scaled('FloatingScale', 100)],
        ['保证金退还情况', 'IsRefund'],
        ['项目负责人', 'UserName'],
        ['主要经办人', 'Operator']
      ]
    }
  ]
})
