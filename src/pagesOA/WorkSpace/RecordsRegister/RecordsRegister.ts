/*
 * Shows what was registered when the documents of a bid project were taken in. The project ID from
 * the page context goes to GetBidProjectInfo, and the blocks pick their fields by name from the
 * record that comes back. The table of papers needs no request of its own: its rows come from the
 * record's BidProjectListings, with noPapers as the content for an empty list.
 */
import { GetBidProjectInfo } from '@/api/BidPro'
import { day, flag, phone } from '@/entities/codecs'
import { word } from '@/entities/states'
import { longField } from '@/shapes/blocks/blocks'
import { defineSheet } from '@/shapes/sheet/sheet'
import { attachmentsBlock, richRemark } from '../../parts/blocks'
import { noPapers } from '../../parts/receipt'

export default defineSheet({
  title: '收件登记',
  load: ({ project: ProjectInfo_ID }) => GetBidProjectInfo({ ProjectInfo_ID }),
  blocks: [
    {
      subject: 'ProjectInfo.Name',
      state: ['TenderNature', word()],
      cells: [
        ['项目负责人', 'UserName'],
        ['建档日期', 'FiledOn', day]
      ]
    },
    {
      title: '基本信息',
      rows: [
        ['项目编号', 'ProjectCode'],
        ['经办人', 'Operator'],
        ['业主单位', 'OwnerUnit'],
        ['联系方式', 'ContactDetail', phone],
        ['交易场所', 'TradingVenues'],
        ['招标方式', 'TenderMethod'],
        ['关联项目', 'ConstructionProjectName'],
        ['工程规模', 'ProjectScale'],
        richRemark
      ]
    },
    attachmentsBlock,
    {
      title: '资料清单',
      table: 'BidProjectListings',
      columns: [
        ['文件资料', 'Name'],
        ['是否收件', 'IsCollection', flag],
        ['电子级', 'IsElectronicVersion', flag],
        ['纸质(盖章)', 'IsPaper', flag],
        longField('备注', 'Remark')
      ],
      closed: true,
      empty: noPapers
    }
  ]
})
