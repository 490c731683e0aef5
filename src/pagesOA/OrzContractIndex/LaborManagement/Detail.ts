/*
 * Shows the labour fee of one project, with its amounts, rates and archive states, and leads on to
 * the project's performance page. The record is loaded under the key that the list uses to hand it
 * over, with a request through `loadFees` that filters by the ID in the query.
 */
import { day, fixed, flag, money, text } from '@/entities/codecs'
import { openPage } from '@/runtime/stack'
import { projectState } from '@/shapes/line/project'
import { loadRecord } from '@/shapes/sheet/record'
import { defineSheet } from '@/shapes/sheet/sheet'
import { guid, where } from '@/utils/where'
import { loadFees } from './parts/fees'

/**
 * The filter given to `loadFees` replaces the default one there, because the query is spread after
 * it.
 */
export default defineSheet({
  title: '详情',
  load: loadRecord('LaborFeeSummaryFilter', at => loadFees(at, { where: where`ID=${guid(at.query.Item_ID)}` })),
  blocks: [
    {
      subject: 'Name',
      figures: [['复审后劳务费(元)', 'RepeatAmount', money()]],
      cells: [
        ['公司总收费(元)', 'TotalReceivedAmount', money()],
        ['劳务费占比(%)', 'AmountRate', fixed()],
        ['审核情况', 'PerAuditStatus'],
        ['财务回款率(%)', 'FinanceRate', fixed()]
      ]
    },
    {
      rows: [
        ['送审金额(元)', 'SubmitCost', money()],
        ['定稿金额(元)', 'FinalizeCost', money()],
        ['核增减金额(元)', 'DiffAmount', money()],
        ['核减率(%)', 'NuclearReductionRate', fixed()]
      ]
    },
    {
      rows: [
        ['项目编号', 'ProjectCode'],
        ['咨询类别', 'ConsultationType'],
        ['规模', 'ProjectScale'],
        ['项目负责人', 'UserName'],
        ['项目进度', 'CostStatus', projectState],
        ['电子归档情况', 'IsElectArchive', flag],
        ['纸质归档情况', 'IsPaperArchive', flag],
        ['备案情况', 'IsFiling', flag],
        ['区域', 'CustomerArea'],
        ['委托单位', 'CommissionedUnit'],
        ['收件时间', 'DelegateTime', day],
        ['备注', 'Remark']
      ]
    }
  ],
  action: {
    text: '进入项目',
    // Prefers the project's ID and falls back to the record's own: with ProjectInfo_ID null and ID
    // 12, '12' is passed. An ID of 0 or an empty text would not trigger the fallback.
    run: ({ ID, ProjectInfo_ID, Name }) =>
      openPage('/pagesOA/OrzContractIndex/LaborManagement/Performance', {
        ProjectInfo_ID: String(ProjectInfo_ID ?? ID),
        projectName: text.read(Name)
      })
  }
})
