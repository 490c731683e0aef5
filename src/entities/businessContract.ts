import { where } from '@/utils/where'
import { approvalStates } from './approvalStates'
import { type Codec, day, flag, keys, labels, markup, money, named, number, phone, rows, text } from './codecs'
import { defineEntity, type RecordOf } from './entity'
import type { SummaryField } from './summary'

/** Stores an empty list as `null`. */
const emptyAsNull = <T>(codec: Codec<T[]>): Codec<T[]> => ({ ...codec, write: value => (value.length ? codec.write(value) : null) })

const names = emptyAsNull(labels)
/** The fields of a contract that also appear in the list of its parent contract. */
const part = { ID: text, Name: text, ContractCode: text, ContractAmount: money(), HasChidren: flag }

/** A contract of the organisation with a customer. It can have sub-contracts on several levels. */
export const businessContract = defineEntity('OrzBusinessContract', {
  ...part,
  ParentName: text,
  CodeDate: day,
  CustomerUnitName: named('CustomerUnit'),
  DelegateContact: text,
  ContactInfo: phone,
  RegistrationDate: day,
  IsSupplemented: flag,
  /** The business lines that it is for. */
  ContractCategory: emptyAsNull(keys),
  /** Index in the list of states that the organisation has defined. */
  ContractStatus: number,
  Operator: named('OperatorID'),
  Depart: named(),
  ConsultationType: names,
  Professional: names,
  ExternalBusiness: names,
  ContractType: text,
  IsValidityStartDate: flag,
  SigningDate: day,
  ValidityStartDate: day,
  ValidityEndDate: day,
  Payer: text,
  ChargeType: text,
  AgentCharges: text,
  ContractNumber: text,
  ContractRange: text,
  /** Whether copies were sent, and returned. */
  ContractSend: flag,
  ContractSendCount: text,
  SendDate: day,
  SendUserName: named(),
  ContractRetake: flag,
  ContractRetakeCount: text,
  RetakeDate: day,
  RetakeUserName: named(),
  Remark: markup,
  Children: rows(part, 'list')
})
export type BusinessContract = RecordOf<typeof businessContract.fields>

/** The contract's number and client, for its page and its approvers. */
export const businessContractParties: SummaryField<BusinessContract>[] = [
  ['合同编号', 'ContractCode'],
  ['委托单位', 'CustomerUnitName'],
  ['委托联系人', 'DelegateContact']
]
export const businessContractTerms: SummaryField<BusinessContract>[] = [
  [
    '签订日期',
    contract => (contract.IsValidityStartDate ? businessContract.show(contract, 'SigningDate') : ''),
    undefined,
    { hideIfEmpty: true }
  ],
  ['有效日期(起)', 'ValidityStartDate'],
  ['有效日期(止)', 'ValidityEndDate'],
  ['付款方', 'Payer'],
  ['收费类型', 'ChargeType'],
  ['收费标准', 'AgentCharges'],
  ['合同份数', 'ContractNumber']
]

/** What the approvers of a contract read. */
export const businessContractSummary: SummaryField<BusinessContract>[] = [
  ['合同名称', 'Name'],
  ...businessContractParties,
  ['联系电话', 'ContactInfo'],
  ['是否为补充合同', 'IsSupplemented'],
  ['项目类型', 'ContractCategory'],
  ['专业类型', 'Professional'],
  ['对外业务类型', 'ExternalBusiness'],
  ['合同类型', 'ContractType'],
  ['合同金额', 'ContractAmount'],
  ...businessContractTerms,
  ['合同范围', 'ContractRange'],
  ['合同送出', 'ContractSend'],
  ['合同收回', 'ContractRetake'],
  ['备注', 'Remark']
]

/** Matches the approved contracts that include cost consulting, whose code is "1". */
export const approvedCostContracts = where`AuditStatus=${approvalStates.agreed} And ContractCategory.Contains(${'1'})`
