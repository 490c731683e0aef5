/*
 * Lists the tender documents of a project as cards with the control price, the people in charge,
 * the audit state and attachments.
 */
import { GetBidProjectTenderDoc } from '@/api/BidPro'
import { money } from '@/entities/codecs'
import { stageState } from '@/shapes/line/project'
import { defineCards, defineSheet } from '@/shapes/sheet/sheet'
import { richRemark } from '../../parts/blocks'

export default defineSheet({
  title: '编制招标文件',
  fresh: true,
  tabs: [
    defineCards({
      size: 20,
      // The paging values are spread into the request, so the server does the paging, 20 cards at
      // a time.
      load: ({ project: ProjectInfo_ID }, page) => GetBidProjectTenderDoc({ ProjectInfo_ID, ...page }),
      card: [
        {
          figures: [['招标控制价(元)', 'TenderPrice', money()]],
          rows: [['负责人', 'UserName'], ['编制人', 'Producer'], ['状态', 'AuditStatus', stageState], richRemark],
          files: 'AnnexFile'
        }
      ]
    })
  ]
})
