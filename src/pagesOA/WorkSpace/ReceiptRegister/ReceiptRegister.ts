/*
 * Shows the registration of a consulting project: its number, owner, contact, scale and contract
 * type, with remark and attachments.
 */
import { GetProjectInfo } from '@/api/InvestPro'
import { day, flag, phone } from '@/entities/codecs'
import { word } from '@/entities/states'
import { defineSheet } from '@/shapes/sheet/sheet'
import { attachmentsBlock, richRemark } from '../../parts/blocks'

/**
 * The heading takes its state straight from the text in `ConsultationNature`, through `word`,
 * rather than from a list of codes.
 */
export default defineSheet({
  title: '项目登记',
  // The project's ID is the only input, and the answer is used unchanged, so the field names in
  // the blocks are those of the server.
  load: ({ project: ProjectInfo_ID }) => GetProjectInfo({ ProjectInfo_ID }),
  blocks: [
    { subject: 'Name', state: ['ConsultationNature', word()] },
    {
      rows: [
        ['项目编号', 'ProjectCode'],
        ['招标方式', 'TenderMethod'],
        ['建档日期', 'FiledOn', day],
        ['业主单位', 'OwnerUnit'],
        ['联系方式', 'ContactDetail', phone],
        ['交易场所', 'TradingVenues'],
        ['工程规模', 'ProjectScale'],
        ['合同类型', 'ContractsType'],
        ['是否电子招标', 'IsEbidding', flag],
        ['所属部门', 'Department'],
        richRemark
      ]
    },
    attachmentsBlock
  ]
})
