/*
 * Lists the settlement fees of a bid project as cards, 20 to a page. A card opens the detail page
 * through openRecord, whose key 'DocumentSettlementFee' must stay equal to the one that page gives
 * to loadRecord.
 */
import { GetBidProjectFileSettlementFee } from '@/api/BidPro'
import { day, money } from '@/entities/codecs'
import { openRecord } from '@/shapes/sheet/record'
import { defineCards, defineSheet } from '@/shapes/sheet/sheet'

export default defineSheet({
  title: '文件结算费用',
  fresh: true,
  tabs: [
    defineCards({
      size: 20,
      load: ({ project: ProjectInfo_ID }, page) => GetBidProjectFileSettlementFee({ ProjectInfo_ID, ...page }),
      card: [
        {
          subject: 'Construction',
          rows: [
            ['出售标书合计金额(元)', 'BiddingTotalAmount', money()],
            ['出售标书合计份数', 'SellTenderTotalCount'],
            ['出售标书日期', 'BiddingDate', day]
          ]
        }
      ],
      opens: openRecord('DocumentSettlementFee', '/pagesOA/ZbWorkSpace/DocumentSettlementFee/Detail')
    })
  ]
})
