import { GetCostProjectContractRelation, GetOrzBusinessContract2 } from '@/api/CostPro'
import { getOrzMember } from '@/api/commons'
import { day, flag, lines, money } from '@/entities/codecs'
import { word } from '@/entities/states'
import type { At } from '@/shapes/place'
import { sheet } from '@/shapes/sheet/sheet'
import { where } from '@/utils/where'
import { orNone, remark } from '../../parts/blocks'

const approved = where`AuditStatus=${3} And ContractCategory.Contains(${'1'})`

/** The contract with its totals. What the organisation's list tells of it stands under `listed`. */
async function load({ project: ProjectInfo_ID, organisation: Organization_ID }: At) {
  const [contract, members] = await Promise.all([
    GetCostProjectContractRelation({ Organization_ID, ProjectInfo_ID }),
    orNone(getOrzMember({ id: Organization_ID }))
  ])
  if (!contract) return
  const all = await orNone(GetOrzBusinessContract2({ Organization_ID, where: approved }))
  return {
    ...contract,
    listed: all.findLast(({ ID }) => ID === contract.ID),
    operator: members.find(({ UserID }) => UserID === contract.Operator)?.UserName ?? contract.Operator
  }
}

export default sheet({
  title: '合同管理',
  load,
  blocks: [
    {
      subject: 'Name',
      state: ['ContractType', word()],
      figures: [['合同金额(元)', 'ContractAmount', money()]]
    },
    {
      title: '财务信息',
      shares: [
        ['合同应收金额(元)', 'TotalReceivableAmount', money()],
        ['合同未收金额(元)', 'TotalUnReceivedAmount', money()],
        ['已开票金额(元)', 'InvoiceAmount', money()],
        ['未开票金额(元)', 'UnInvoiceAmount', money()],
        ['开票未到账金额(元)', 'InvoiceUnReceivedAmount', money()]
      ],
      cells: [
        ['合同总支出', 'OverPerAmount', money()],
        ['合同总利润', 'Profit', money()]
      ]
    },
    {
      title: '基本信息',
      rows: [
        ['合同编号', 'ContractCode'],
        ['咨询类别', 'listed.ConsultationType', lines],
        ['专业类型', 'listed.Professional', lines],
        ['对外业务类型', 'listed.ExternalBusiness', lines],
        ['是否为补充合同', 'IsSupplemented', flag],
        ['登记日期', 'RegistrationDate', day],
        ['签订日期', 'SigningDate', day],
        ['合同有效期(起)', 'ValidityStartDate', day],
        ['合同有效期(止)', 'ValidityEndDate', day],
        ['客户名称', 'listed.CustomerUnitName'],
        ['经办人', 'operator'],
        ['所属部门', 'Depart'],
        ['收费标准', 'ChargeNodes']
      ]
    },
    { title: '其他信息', rows: [remark], files: 'listed.AnnexFile' }
  ]
})
