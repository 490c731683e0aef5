import { type Codec, day, flag, keys, labels, markup, money, named, number, phone, rows, text } from './codecs'
import { defineEntity, type RecordOf } from './entity'

/** Nothing is kept as nothing, not as an empty list. */
const orNone = <T>(codec: Codec<T[]>): Codec<T[]> => ({ ...codec, write: value => (value.length ? codec.write(value) : null) })

const names = orNone(labels)
/** The fields of a contract that its parent lists. */
const part = { ID: text, Name: text, ContractCode: text, ContractAmount: money(), HasChidren: flag }

/** A contract of the organisation with one of its customers. Others may belong to it, and have others again. */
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
  ContractCategory: orNone(keys),
  /** Its place among the states that the organisation has laid down. */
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
  /** Whether copies have gone out, and come back. */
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
