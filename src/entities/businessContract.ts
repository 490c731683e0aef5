import { type Codec, day, flag, keys, labels, markup, money, named, number, phone, rows, text } from './codecs'
import { defineEntity, type RecordOf } from './entity'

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
