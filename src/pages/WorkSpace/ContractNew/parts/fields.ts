/** The form fields of a contract, a change or an agreement. */
import type { Contract } from '@/entities/contract'
import type { FormField } from '@/forms/formList/fields'
import type { ValueOption } from '@/forms/pickers/options'
import { attachments, line } from '@/shapes/area/fields'

const placeholder = '请选择'
const tenders = ['公开招标', '邀请招标', '竞争性谈判', '竞争性磋商', '单一来源', '询价', '招标', '直接委托']

/** The contract to which a change or an agreement belongs. It is optional only while the project has no approved contract. */
export const parentField = (contracts: readonly ValueOption[]): FormField<keyof Contract> => ({
  code: 'ProjectContract',
  label: '关联合同',
  el: 'selectMultiple',
  type: 'radio',
  list: contracts,
  placeholder,
  required: contracts.length > 0
})

const settled = ['ContractSignedMoney', 'PartyAName', 'PartyBName', 'ProjectContract']
/** After the approval of a contract, its amount and its parties are only corrected by a change or an agreement. */
export const settledFields = (fields: FormField<keyof Contract>[]): FormField<keyof Contract>[] =>
  fields.map(field =>
    settled.includes(field.code ?? '') ? { ...field, disabled: true, required: false, note: '已审核，请通过变更或补充协议修改' } : field
  )

/** `signed`: the amount may be negative, because a change can make its contract cheaper. */
export const contractFields = (values: Partial<Contract>, signed: boolean): FormField<keyof Contract>[] => [
  { code: 'NO', label: '合同编号', placeholder: '请输入合同编号' },
  { code: 'ContractType', label: '合同类型', el: 'picks', list: ['总价', '单价'] },
  { code: 'Name', label: '合约名称', placeholder: '请输入合同名称' },
  { code: 'ContractCategory', label: '合同类别', el: 'picks', list: ['工程类', '材料设备类', '服务类', '其他'] },
  { code: 'Abbreviation', label: '合同简称', placeholder: '请输入合同简称', required: false },
  { code: 'TenderCategory', label: '招标类别', el: 'select', list: tenders, placeholder, required: false },
  { code: 'PartyAName', label: '甲方单位', el: 'orz_depart_one', placeholder, required: false },
  line('PartyAOperator', '甲方经办人'),
  { code: 'PartyBName', label: '乙方单位', el: 'orz_depart_one', placeholder, required: false },
  line('PartyBOperator', '乙方经办人'),
  { code: 'ContractSignedMoney', label: '合同金额', el: 'Multiline', placeholder: '请输入小写金额', maxlength: 11, signed },
  { code: 'PayProportion', label: '支付比例', type: 'quantity', placeholder: '请输入比例', disabled: !values.PaymentType, required: false },
  {
    code: 'EarlyWarningProportion',
    label: '预警线比例',
    type: 'quantity',
    placeholder: '请输入比例',
    required: false,
    // A new contract begins with the whole amount as its limit.
    warning: ({ EarlyWarningProportion, ContractSignedMoney }) =>
      Number(EarlyWarningProportion || 100) !== 100 && !ContractSignedMoney ? '请先填写合同金额！' : undefined
  },
  { code: 'SignDate', label: '签订日期', el: 'date', placeholder },
  { code: 'ProjectContractMaterials', label: '材料信息', el: 'addFlow4', placeholder: '请输入', required: false },
  { code: 'PaymentDescription', label: '付款节点说明', el: 'textArea', placeholder: '请输入说明。。。', required: false },
  {
    code: 'ProjectContractPayRecord',
    label: '支付类型',
    el: 'payType',
    list: ['期次', '金额(元)', '比例(%)', '截止时间'],
    required: false
  },
  attachments
]
