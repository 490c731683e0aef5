/*
 * Shows the contract of a supervision project, from amount and validity to details and attached
 * files. The response of GetSupervisionProjectContractRelation reaches the blocks unchanged, so
 * their field names must match it. Dates are formatted by day and the amount by money, while
 * ContractType is shown as the state beside the name.
 */
import { GetSupervisionProjectContractRelation } from '@/api/SuperPro'
import { day, money } from '@/entities/codecs'
import { word } from '@/entities/states'
import { defineSheet } from '@/shapes/sheet/sheet'
import { richRemark } from '../../parts/blocks'

export default defineSheet({
  title: '项目合同',
  load: ({ project: ProjectInfo_ID }) => GetSupervisionProjectContractRelation({ ProjectInfo_ID }),
  blocks: [
    {
      subject: 'Name',
      state: ['ContractType', word()],
      figures: [['合同金额', 'ContractAmount', money()]],
      cells: [
        ['合同有效期(起)', 'ValidityStartDate', day],
        ['合同有效期(止)', 'ValidityEndDate', day]
      ]
    },
    {
      rows: [
        ['合同编号', 'ContractCode'],
        ['登记日期', 'RegistrationDate', day],
        ['签订日期', 'SigningDate', day],
        ['客户单位', 'CustomerUnitName'],
        ['经办人', 'Operator'],
        ['所属部门', 'Depart'],
        ['收费标准', 'AgentCharges'],
        richRemark
      ]
    },
    { title: '合同附件', files: 'AnnexFile' }
  ]
})
