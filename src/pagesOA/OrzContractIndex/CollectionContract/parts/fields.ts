/*
 * Builds the form fields of a contract from the values entered so far. `contractFields` has to be
 * called again when the values change, since they decide which fields exist and whether the
 * signing date can be edited. The choices are looked up during that call too, so they follow the
 * organisation's settings. `approvedFields` then takes the finished list and returns one with
 * notes, without changing the fields it was given.
 */
import { choicesOf } from '@/common/choices'
import type { BusinessContract } from '@/entities/businessContract'
import type { FieldOf, FormField } from '@/forms/formList/fields'
import type { ValueOption } from '@/forms/pickers/options'
import { amount, attachments, date, line, phone, pickOne, richParagraph } from '@/shapes/area/fields'

/**
 * `Code` keeps the literal type of the code, so a misspelt field name fails to compile in
 * `contractFields`.
 */
const toggle = <Code extends string>(code: Code, label: string): FieldOf<'s', Code> => ({ code, label, el: 's', required: false })
/**
 * Stores the chosen text itself, as the list is plain strings. The field is optional unless the
 * caller overrides `required` after spreading it.
 */
const oneOf = <Code extends string>(code: Code, label: string, list: string[]): FieldOf<'select', Code> => ({
  code,
  label,
  el: 'select',
  list,
  required: false
})
/**
 * The label also makes up the picker's texts: "专业类型" gives the title "选择专业类型" and the placeholder
 * "请选择专业类型".
 */
const someOf = <Code extends string>(code: Code, label: string, list: readonly ValueOption[]): FieldOf<'selectMultiple', Code> => ({
  code,
  label,
  el: 'selectMultiple',
  title: `选择${label}`,
  placeholder: `请选择${label}`,
  list,
  required: false
})
/**
 * These settings have names but no codes, so the name serves as both. A setting "A" becomes an
 * option whose code and name are "A".
 */
const words = (key: string): ValueOption[] => choicesOf(key).map(name => ({ valueCode: name, valueName: name }))

/**
 * `Status` is no field of the contract. It holds the name of the state while the form is open, and
 * the area's `complete` turns it into `ContractStatus`.
 */
type ContractField = FormField<keyof BusinessContract | 'Status'>

/**
 * Matched against the field codes. A field without a code is compared as an empty text, which
 * isn't in here, so it passes unchanged.
 */
const approved = ['ContractAmount', 'CustomerUnitName']
/** An approved contract has to be approved again if its amount or its client changes. */
export const approvedFields = (fields: ContractField[]): ContractField[] =>
  fields.map(field => (approved.includes(field.code ?? '') ? { ...field, note: '修改后需重新审批' } : field))

/** The fields of a contract. Those about copies appear once copies were sent out or taken back. `signed`: its amount may be negative. */
export const contractFields = (
  values: Partial<BusinessContract>,
  businessLines: readonly ValueOption[],
  signed: boolean
): ContractField[] => [
  { code: 'Name', label: '合同名称' },
  { code: 'CodeDate', label: '编号日期', el: 'date' },
  line('ContractCode', '合同编号'),
  pickOne('CustomerUnitName', '委托单位', 'unit', { required: false }),
  line('DelegateContact', '委托联系人'),
  phone('ContactInfo', '联系人电话'),
  date('RegistrationDate', '登记日期'),
  toggle('IsSupplemented', '是否为补充合同'),
  { ...someOf('ContractCategory', '项目类型', businessLines), required: true },
  oneOf('Status', '合同状态', choicesOf('OrzBusinessContractStatus')),
  pickOne('Operator', '经办人', 'OrzSysUser', { required: false }),
  pickOne('Depart', '所属部门', 'depart', { required: false }),
  someOf('ConsultationType', '咨询类型', words('ConsultationCategory')),
  someOf('Professional', '专业类型', words('Professional')),
  someOf('ExternalBusiness', '对外业务类型', words('ExternalBusinessType')),
  oneOf('ContractType', '合同类型', choicesOf('CostContractCategory')),
  { ...amount('ContractAmount', '合同金额(元)'), signed },
  toggle('IsValidityStartDate', '是否签订'),
  { ...date('SigningDate', '签订日期'), disabled: !values.IsValidityStartDate },
  date('ValidityStartDate', '有效日期(起)'),
  date('ValidityEndDate', '有效日期(止)'),
  line('Payer', '付款方'),
  oneOf('ChargeType', '收费类型', choicesOf('TenderChargeType')),
  line('AgentCharges', '收费标准'),
  line('ContractNumber', '合同份数'),
  line('ContractRange', '合同范围'),
  toggle('ContractSend', '合同送出'),
  ...(values.ContractSend
    ? [
        line('ContractSendCount', '份数'),
        date('SendDate', '送出时间'),
        pickOne('SendUserName', '接收人', 'OrzSysUser', { required: false })
      ]
    : []),
  toggle('ContractRetake', '合同收回'),
  ...(values.ContractRetake
    ? [
        line('ContractRetakeCount', '份数'),
        date('RetakeDate', '收回时间'),
        pickOne('RetakeUserName', '接收人', 'OrzSysUser', { required: false })
      ]
    : []),
  richParagraph('Remark', '备注'),
  attachments
]
