/*
 * Shows the information of a tender project: its price and opening time first, then the parties,
 * place, scale and contract, and last the attachments. One request supplies the data for the three
 * blocks.
 */
import { GetTenderProjectInfo } from '@/api/TenderPro'
import { dateTime, day, flag, money, phone } from '@/entities/codecs'
import { word } from '@/entities/states'
import { defineSheet } from '@/shapes/sheet/sheet'
import { attachmentsBlock, richRemark } from '../../parts/blocks'

/**
 * The opening time is shown with its hour, through `dateTime`, while the filing date needs only
 * the day.
 */
export default defineSheet({
  title: '项目信息',
  // The answer describes the tender and nests the general project in `ProjectInfo`. That is why
  // the heading reads `ProjectInfo.Name`, whereas the other fields are taken from the top level.
  load: ({ project: ProjectInfo_ID }) => GetTenderProjectInfo({ ProjectInfo_ID }),
  blocks: [
    {
      subject: 'ProjectInfo.Name',
      state: ['TenderType', word()],
      figures: [['招标书价格', 'TenderPrice', money()]],
      cells: [
        ['开标时间', 'OpenDate', dateTime],
        ['建档日期', 'FiledOn', day]
      ]
    },
    {
      rows: [
        ['项目编号', 'ProjectCode'],
        ['招标性质', 'TenderNature'],
        ['招标方式', 'TenderMethod'],
        ['是否电子招标', 'IsEbidding', flag],
        ['业主单位', 'OwnerUnit'],
        ['联系方式', 'ContactDetail', phone],
        ['招标代理单位', 'TenderAgency'],
        ['交易场所', 'OpenAddress'],
        ['工程规模', 'ProjectScale'],
        ['关联项目', 'ConstructionProjectName'],
        ['合同类型', 'ContractType'],
        ['收费类型', 'ChargesType'],
        ['所属部门', 'Department'],
        richRemark
      ]
    },
    attachmentsBlock
  ]
})
