import { codes, day, derived, money, named, number, related, rows, text } from './codecs'
import { defineEntity, type RecordOf } from './entity'

/** Names of the ways to pay a contract, by their codes. */
export const PaymentType = ['一次性支付', '固定期数支付', '不固定期数支付']

/** The planned instalments, or the payments that were applied for. */
const payments = rows(
  {
    ID: text,
    /** The number of the instalment, and its position in the list of payments. */
    Issue: derived,
    Sort: derived,
    Name: text,
    PayType: text,
    PlanAmount: number,
    Ratio: derived,
    DueDate: day,
    /** The amount applied for. */
    PaymentMoney: number,
    AuditStatus: number
  },
  'list'
)
const materials = rows({ Name: text, Specification: text, SinglePrice: number, Unit: text }, 'list')

const fields = {
  /** 0 for a contract, 1 for a change, 2 for a supplementary agreement. Determined by the menu entry. */
  DataType: number,
  /** The contract to which a change or an agreement belongs. */
  ProjectContract: related('ProjectContract_ID'),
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
  /** Applicants see a warning when the payments applied for reach this amount. Also stored as its share of the contract's amount. */
  EarlyWarning: money(),
  EarlyWarningProportion: number,
  SignDate: day,
  UpdatedTime: day,
  PaymentDescription: text,
  PaymentType: codes(PaymentType),
  NavToken: text,
  ProjectContractPayRecord: { ...payments, follows: 'PaymentType' },
  ProjectAlterationPayRecord: payments,
  /** Sent in the first field, returned in the second. */
  ProjectContractMaterials: materials,
  ProjectContractMaterial: materials,
  /** The server computes all further amounts. These are paid and applied for so far. */
  PaidAmount: money(),
  PaymentAmount: money(),
  ChangeAmount: money(),
  AgreeAmount: money(),
  TotalAmount: money(),
  /** The amount of a change, and of an agreement. */
  ConfirmMoney: money(),
  AgreementAmount: money(),
  /** The settlement of a contract with a change or an agreement: its amount, the contract's amount, the adjustment and the total. */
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
