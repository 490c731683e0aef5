/*
 * Read-only sheet of the bid opening: time and place first, then one group of blocks for each
 * entry of `List`, with its offer, price limit and award status.
 */
import { GetTenderProjectBidInfo } from '@/api/TenderPro'
import { day, price } from '@/entities/codecs'
import { states } from '@/entities/states'
import { defineSheet } from '@/shapes/sheet/sheet'
import { richRemark, scaled } from '../../parts/blocks'

/**
 * Labels and styles are paired by position: 中标, the second label, takes `s3`. Both lists must keep
 * the same length and order.
 */
const award = states(['未中标', '中标', '弃标', '流标', '废标', '未知'], ['s0', 's3', 's2', 's2', 's4', 's0'])

export default defineSheet({
  title: '开评标',
  load: ({ project: ProjectInfo_ID }) => GetTenderProjectBidInfo({ ProjectInfo_ID }),
  blocks: [
    {
      cells: [
        ['开标时间', 'OpenDate', day],
        ['开标地点', 'OpenAddress']
      ]
    },
    {
      // A missing or empty list hides the whole group. Within an entry, an offer of 2,500,000 is
      // scaled to 250, as the label is in units of 10,000.
      when: ({ List }) => List?.length,
      each: 'List',
      blocks: [
        {
          subject: 'Name',
          state: ['WinningStatus', award],
          figures: [['投标报价(万元)', scaled('BidOffer', 1 / 10_000), price]],
          cells: [
            ['招标书限价(万元)', scaled('TenderLimitPrice', 1 / 10_000), price],
            ['下浮比例(%)', scaled('FloatingScale', 100)]
          ],
          rows: [['详情', 'Details'], ['报价文件', 'AnnexFile', 'files'], richRemark]
        }
      ]
    }
  ]
})
