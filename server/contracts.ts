/**
 * What a project's contracts come to. Every page takes its totals from here, and they are worked out from the records: contracts,
 * the changes and supplementary agreements that belong to them, and the payments of all three.
 */
import { sumOf } from '@/entities/numbers'
import { isPaid, isTaken, type PayItem } from '@/entities/payment'
import { type Row, table } from './rows'
import { states } from './workflow/model'

/** `DataType` of a contract. */
export const contractTypes = { contract: 0, change: 1, agreement: 2 } as const

export interface Contract extends Row {
  Name: string
  Abbreviation?: string
  AuditStatus: number
  NavToken?: string
  DataType?: number
  ContractCategory?: string
  ContractSignedMoney?: number | null
  /** The contract that a change or an agreement belongs to. */
  ProjectContract_ID?: string | null
  ProjectContractMaterial?: unknown
}

export interface Payment extends Row {
  ProjectContract_ID: string
  Name: string
  /** Its number among the contract's instalments, or among the payments of its stage. */
  Issue: number
  Sort: number
  PayType?: string
  PlanAmount?: number | null
  DueDate?: string | null
  /** The amounts applied for and paid. */
  PaymentMoney?: number
  ActualPaymentAmount?: number | null
  ProjectContractPayRecordItems?: PayItem[]
  AuditStatus: number
}

/** A planned purchase, with the tender and the contract that came of it. */
export interface ContractPlan extends Row {
  Name?: string
  ContractRange?: string
  ContractType?: string
  TargetCost?: number
  ProjectBidStart_ID?: string | null
  ProjectContract_ID?: string | null
}

/** Contracts, changes and agreements: several menu entries and addresses lead to the same records. */
export const contracts = table<Contract>('ProjectContract')
export const payments = table<Payment>('ProjectContractPayRecord')
export const contractPlans = table<ContractPlan>('ProjectContractPlan')

export const isOfType =
  (type: number) =>
  ({ DataType }: Contract): boolean =>
    (DataType ?? contractTypes.contract) === type
export const isContract = isOfType(contractTypes.contract)

const neighbours = ({ ID }: Row): Contract[] => contracts.all(contracts.scopeOf(ID) ?? '')

export const paymentsOf = ({ ID }: Row): Payment[] =>
  payments
    .all(contracts.scopeOf(ID) ?? '')
    .filter(({ ProjectContract_ID }) => ProjectContract_ID === ID)
    .toSorted((a, b) => a.Sort - b.Sort)

/** The changes or agreements of a contract. */
export const additionsOf = (contract: Row, type: number): Contract[] =>
  neighbours(contract).filter(other => isOfType(type)(other) && other.ProjectContract_ID === contract.ID)

export const signedSum = (signed: readonly Contract[]): number => sumOf(signed.map(({ ContractSignedMoney }) => ContractSignedMoney))

/** What a record adds to the project's contract amounts: changes and agreements count once they are approved. */
export const countedAmount = (contract: Contract): number =>
  isContract(contract) || contract.AuditStatus === states.agreed ? (contract.ContractSignedMoney ?? 0) : 0

const agreedSum = (contract: Row, type: number): number => sumOf(additionsOf(contract, type).map(countedAmount))

/** What a payment has come to so far: the settled amount, or else that of its last audit, or else the one applied for. */
export const dueAmount = ({ ActualPaymentAmount, ProjectContractPayRecordItems: items, PaymentMoney }: Payment): number | undefined =>
  ActualPaymentAmount ?? items?.at(-1)?.ProjectContractPayRecordItemAmounts.at(-1)?.Amount ?? PaymentMoney

/** An approval without a step that settles the payment agrees to the amount that it has come to. */
const paidAmount = (payment: Payment): number => (isPaid(payment) ? (dueAmount(payment) ?? 0) : 0)

/** The totals of a contract, by the fields in which the app reads them. */
export const totals = {
  ChangeAmount: (contract: Contract): number => agreedSum(contract, contractTypes.change),
  AgreeAmount: (contract: Contract): number => agreedSum(contract, contractTypes.agreement),
  TotalAmount: (contract: Contract): number =>
    sumOf([contract.ContractSignedMoney, totals.ChangeAmount(contract), totals.AgreeAmount(contract)]),
  /** Applied for, and neither rejected nor revoked. */
  PaymentAmount: (contract: Contract): number =>
    sumOf(
      paymentsOf(contract)
        .filter(isTaken)
        .map(({ PaymentMoney }) => PaymentMoney)
    ),
  PaidAmount: (contract: Contract): number => sumOf(paymentsOf(contract).map(paidAmount))
}

/** Whatever a payment is for, with the amount paid so far. */
export function contractOf(id: unknown, project: string): (Contract & { PaidAmount: number }) | undefined {
  const contract = contracts.find(String(id), project)
  return contract && { ...contract, PaidAmount: totals.PaidAmount(contract) }
}

export const parentOf = ({ ProjectContract_ID }: Contract): Contract | undefined => contracts.find(ProjectContract_ID ?? '')
const ownAmount =
  (type: number) =>
  (addition: Contract): number | null | undefined =>
    isOfType(type)(addition) ? addition.ContractSignedMoney : undefined

/**
 * The settlement of a contract as it is with a change or an agreement, for the approvers of that one: the contract's own amount, and
 * the adjustment by all that is approved. Fields are spelt as the app reads them.
 */
export const settlement = {
  ChangeAmout: ownAmount(contractTypes.change),
  AgreeAmout: ownAmount(contractTypes.agreement),
  ContractTotalAmout: (addition: Contract) => parentOf(addition)?.ContractSignedMoney,
  AdjustBalanceAmout(addition: Contract): number | undefined {
    const parent = parentOf(addition)
    const isPending = addition.AuditStatus !== states.agreed
    return parent && sumOf([totals.ChangeAmount(parent), totals.AgreeAmount(parent), isPending ? addition.ContractSignedMoney : 0])
  },
  TotalBalanceAmout(addition: Contract): number | undefined {
    const adjustment = settlement.AdjustBalanceAmout(addition)
    return adjustment === undefined ? undefined : sumOf([parentOf(addition)?.ContractSignedMoney, adjustment])
  }
}

/** The contracts that came of a tender. */
export const contractsOfTender = (tender: string, project: string): Contract[] =>
  contractPlans
    .all(project)
    .filter(plan => plan.ProjectBidStart_ID === tender)
    .flatMap(plan => contracts.find(plan.ProjectContract_ID ?? '', project) ?? [])

export const targetCost = (project: string): number => sumOf(contractPlans.all(project).map(({ TargetCost }) => TargetCost))
