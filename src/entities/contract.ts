import { codes, day, money, named, number, rows, text } from './codecs'
import { defineEntity, type RecordOf } from './entity'

/** Names of the ways to pay a contract, by their codes. */
export const PaymentType = ['一次性支付', '固定期数支付', '不固定期数支付']

/** An instalment, planned or applied for. */
const payments = rows(
  {
    ID: text,
    /** Its number, and its place among the contract's payments. */
    Issue: number,
    Sort: number,
    Name: text,
    PayType: text,
    PlanAmount: number,
    Ratio: number,
    DueDate: day,
    AuditStatus: number
  },
  'list'
)
const materials = rows({ Name: text, Specification: text, SinglePrice: number, Unit: text }, 'list')

const fields = {
  /** 0 a contract, 1 a change, 2 an agreement; told by the menu entry. */
  DataType: number,
  NO: text,
  Name: text,
  ContractType: text,
  ContractCategory: text,
  Abbreviation: text,
  TenderCategory: text,
  PartyAName: named(),
  PartyAOperator: text,
  PartyBName: named(),
  PartyBOperator: text,
  ContractSignedMoney: money(),
  ContractSignedBigMoney: text,
  PayProportion: number,
  /** The amount of applications from which on approvers are warned, and its share of the contract's amount. */
  EarlyWarning: money(),
  EarlyWarningProportion: number,
  SignDate: day,
  UpdatedTime: day,
  PaymentDescription: text,
  PaymentType: codes(PaymentType),
  NavToken: text,
  ProjectContractPayRecord: payments,
  ProjectAlterationPayRecord: payments,
  /** Sent under the first name, read under the second. */
  ProjectContractMaterials: materials,
  ProjectContractMaterial: materials,
  /** The server works out the following amounts: paid, and applied for, so far. */
  PaidAmount: money(),
  PaymentAmount: money(),
  ChangeAmount: money(),
  AgreeAmount: money(),
  TotalAmount: money(),
  /** The amount of a change, and of an agreement. */
  ConfirmMoney: money(),
  AgreementAmount: money(),
  /** The contract's settlement with a change or an agreement: that one's own amount, the contract's, the adjustment and the result. */
  ChangeAmout: money(),
  AgreeAmout: money(),
  ContractTotalAmout: money(),
  AdjustBalanceAmout: money(),
  TotalBalanceAmout: money()
}

export const contract = defineEntity('ProjectContract', fields)
export const contractChange = defineEntity('ProjectAlteration', fields)
export const contractAgreement = defineEntity('ProjectContractAgreement', fields)
export type Contract = RecordOf<typeof fields>
export type Instalment = Contract['ProjectContractPayRecord'][number]
