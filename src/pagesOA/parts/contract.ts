/** The organisation's contract for a project, with its totals. The business lines use different field names for them. */
import { day, flag, lines, money } from '@/entities/codecs'
import { word } from '@/entities/states'
import type { Block, DisplayField, From, UntypedRecord } from '@/shapes/blocks/blocks'
import { richRemark } from './blocks'

interface Names {
  unpaid: string
  invoiced: string
  open: string
  unreceived: string
  spent: string
  profit: From<UntypedRecord>
  customer: string
  operator: string
  /** The prefix of the fields with lists of names: "listed." if they are in a nested record. */
  names?: string
  files: string
  more?: DisplayField<UntypedRecord>[]
}

export const contractBlocks = ({ names = '', more = [], ...fields }: Names): Block<UntypedRecord>[] => [
  {
    subject: 'Name',
    state: ['ContractType', word()],
    figures: [['合同金额(元)', 'ContractAmount', money()]]
  },
  {
    title: '财务信息',
    shares: [
      ['合同应收金额(元)', 'TotalReceivableAmount', money()],
      ['合同未收金额(元)', fields.unpaid, money()],
      ['已开票金额(元)', fields.invoiced, money()],
      ['未开票金额(元)', fields.open, money()],
      ['开票未到账金额(元)', fields.unreceived, money()]
    ],
    cells: [
      ['合同总支出', fields.spent, money()],
      ['合同总利润', fields.profit, money()]
    ]
  },
  {
    title: '基本信息',
    rows: [
      ['合同编号', 'ContractCode'],
      ['咨询类别', `${names}ConsultationType`, lines],
      ['专业类型', `${names}Professional`, lines],
      ['对外业务类型', `${names}ExternalBusiness`, lines],
      ['是否为补充合同', 'IsSupplemented', flag],
      ['登记日期', 'RegistrationDate', day],
      ['签订日期', 'SigningDate', day],
      ['合同有效期(起)', 'ValidityStartDate', day],
      ['合同有效期(止)', 'ValidityEndDate', day],
      ['客户名称', fields.customer],
      ['经办人', fields.operator],
      ['所属部门', 'Depart'],
      ...more
    ]
  },
  { title: '其他信息', rows: [richRemark], files: fields.files }
]
