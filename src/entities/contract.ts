import { codes, day, derived, money, named, number, related, rows, text } from './codecs'
import { defineEntity, type RecordOf } from './entity'
import { roundToCents } from './numbers'
import type { SummaryField } from './summary'

/** The ways to pay a contract. */
export const paymentTypes = { atOnce: 0, fixed: 1, variable: 2 } as const
/** Names of the ways to pay a contract, by their codes. */
export const PaymentType = ['一次性支付', '固定期数支付', '不固定期数支付']

/** The planned instalments, or the payments that were applied for. */
const payments = rows(
  {
    ID: text,
    /** The number of the instalment, and its position in the list of payments. */
    Issue: derived,
    Sort: derived,
    /** Begins with the contract's name. */
    Name: { ...text, isDerived: true },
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
  /** By how much approved changes and agreements have made the contract cheaper. The others are paid themselves. */
  DeductionAmount: money(),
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

/** Returns the part of an amount in per cent. */
export const ratioOf = (amount: number, whole: number): number => (whole ? roundToCents((100 * amount) / whole) : 0)

/** The field with the amount of a contract, of a change or of an agreement. */
export type Amount = 'ContractSignedMoney' | 'ConfirmMoney' | 'AgreementAmount'

type Amounts = Partial<Pick<Contract, Amount | 'DeductionAmount' | 'PaidAmount'>>

/** Returns the amount that is paid for a contract in the end. */
export const payableOf = (contract: Amounts, amount: Amount = 'ContractSignedMoney'): number =>
  roundToCents((contract[amount] ?? 0) - (contract.DeductionAmount ?? 0))
/** Nothing is to be paid for a change that makes its contract cheaper. */
export const unpaidOf = (contract: Amounts, amount?: Amount): number => {
  const payable = payableOf(contract, amount)
  return payable < 0 ? 0 : roundToCents(payable - (contract.PaidAmount ?? 0))
}
/** Returns the part that was paid, in per cent. */
export const paidShareOf = (contract: Amounts, amount?: Amount): number => ratioOf(contract.PaidAmount ?? 0, payableOf(contract, amount))

const parent: SummaryField<Contract> = ['关联合同', 'ProjectContract.UserName', undefined, { hideIfEmpty: true }]
const amount = (label: string, field: keyof Contract & string): SummaryField<Contract> => [label, field, undefined, { hideIfEmpty: true }]

/** What the approvers of a contract read. */
export const contractSummary: SummaryField<Contract>[] = [
  ['合同金额', 'ContractSignedMoney'],
  ['合同编号', 'NO'],
  ['合同名称', 'Name'],
  parent,
  ['招标类别', 'TenderCategory'],
  ['合同类别', 'ContractCategory'],
  ['甲方单位', 'PartyAName'],
  ['甲方经纪人', 'PartyAOperator'],
  ['乙方单位', 'PartyBName'],
  ['乙方经纪人', 'PartyBOperator'],
  ['合同类型', 'ContractType'],
  ['已支付比例(%)', contract => paidShareOf(contract)],
  ['未支付金额', contract => unpaidOf(contract)],
  ['支付方式', 'PaymentType'],
  ['已支付金额', 'PaidAmount'],
  ['签订日期', 'SignDate'],
  ['更新日期', 'UpdatedTime']
]
/** Changes and agreements are decided on as part of the contract's settlement. Their own amount comes first. */
export const settlementSummary: SummaryField<Contract>[] = [
  amount('变更金额', 'ChangeAmout'),
  amount('协议金额', 'AgreeAmout'),
  ['合同编号', 'NO'],
  ['合同名称', 'Name'],
  parent,
  amount('合同金额', 'ContractTotalAmout'),
  amount('结算调整金额', 'AdjustBalanceAmout'),
  amount('结算金额', 'TotalBalanceAmout')
]
