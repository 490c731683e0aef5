/*
 * Lists the amounts checked for a cost project, with the draft amount, checker, date, audit state
 * and attachments.
 */
import { GetCostProjectCheckAmount } from '@/api/CostPro'
import { day, money } from '@/entities/codecs'
import { defineCards, defineSheet } from '@/shapes/sheet/sheet'
import { audit, richRemark } from '../../parts/blocks'

export default defineSheet({
  tabs: [
    defineCards({
      size: 20,
      // The project stays fixed while the paging values change, so further cards come from the
      // same list, 20 at a time.
      load: ({ project: ProjectInfo_ID }, page) => GetCostProjectCheckAmount({ ProjectInfo_ID, ...page }),
      card: [
        {
          figures: [['核对总金额（元）', 'CheckAmount', money()]],
          rows: [
            ['征求意见稿金额（元）', 'SolicitAmount', money()],
            ['核对日期', 'Date', day],
            ['核对人', 'CheckerName'],
            ['状态', 'AuditStatus', audit],
            richRemark
          ],
          files: 'AnnexFile'
        }
      ]
    })
  ]
})
