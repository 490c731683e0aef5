/**
 * The totals of a project's contracts, for all pages. They are computed from the records: contracts, their changes and supplementary
 * agreements, and the payments of all three.
 */
import { sumOf } from '@/entities/numbers'
import { dueAmount, isPaid, isTaken, type PayItem } from '@/entities/payment'
import { createIndex } from './groupBy'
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
  PartyAName?: string | null
  PartyBName?: string | null
  /** For a change or an agreement: the ID of its contract. */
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

/** A planned purchase, with the IDs of the tender and the contract that resulted from it. */
export interface ContractPlan extends Row {
  Name?: string
  ContractRange?: string
  ContractType?: string
  TargetCost?: number
  ProjectBidStart_ID?: string | null
  ProjectContract_ID?: string | null
}

/** Contracts, changes and agreements. Several menu entries and URLs share this table. */
export const contracts = table<Contract>('ProjectContract')
export const payments = table<Payment>('ProjectContractPayRecord')
export const contractPlans = table<ContractPlan>('ProjectContractPlan')

export const isOfType =
  (type: number) =>
  ({ DataType }: Contract): boolean =>
    (DataType ?? contractTypes.contract) === type
export const isContract = isOfType(contractTypes.contract)

const neighbours = ({ ID }: Row): Contract[] => contracts.all(contracts.scopeOf(ID) ?? '')

const paymentsByContract = createIndex<Payment>(({ ProjectContract_ID }) => ProjectContract_ID)
export const paymentsOf = ({ ID }: Row): Payment[] =>
  paymentsByContract(payments.all(contracts.scopeOf(ID) ?? ''), ID).toSorted((a, b) => a.Sort - b.Sort)

/** Returns the name for charts. Forms store an empty text if there is no short one. */
export const shortName = ({ Abbreviation, Name }: Contract): string => Abbreviation || Name

export const instalmentName = ({ Name }: Contract, issue: number): string => `${Name}（第${issue}期）`

const additionsByContract = createIndex<Contract>(({ ProjectContract_ID }) => ProjectContract_ID)
/** Returns the changes or the agreements of a contract. */
export const additionsOf = (contract: Row, type: number): Contract[] =>
  additionsByContract(neighbours(contract), contract.ID).filter(isOfType(type))

export const signedSum = (signed: readonly Contract[]): number => sumOf(signed.map(({ ContractSignedMoney }) => ContractSignedMoney))

/** Returns the amount by which a record increases the project's total. Changes and agreements only count after their approval. */
export const countedAmount = (contract: Contract): number =>
  isContract(contract) || contract.AuditStatus === states.agreed ? (contract.ContractSignedMoney ?? 0) : 0

const agreedSum = (contract: Row, type: number): number => sumOf(additionsOf(contract, type).map(countedAmount))

/** Returns the amount paid. If no approval step has determined a final amount, the current one was approved. */
export const paidAmount = (payment: Payment): number => (isPaid(payment) ? (dueAmount(payment) ?? 0) : 0)

/** Returns the approved changes and agreements that make a contract cheaper. */
export const deductionsOf = (contract: Row): Contract[] =>
  [contractTypes.change, contractTypes.agreement]
    .flatMap(type => additionsOf(contract, type))
    .filter(addition => countedAmount(addition) < 0)

/** The totals of a contract, by the fields in which the app reads them. */
export const totals = {
  ChangeAmount: (contract: Contract): number => agreedSum(contract, contractTypes.change),
  AgreeAmount: (contract: Contract): number => agreedSum(contract, contractTypes.agreement),
  TotalAmount: (contract: Contract): number =>
    sumOf([contract.ContractSignedMoney, totals.ChangeAmount(contract), totals.AgreeAmount(contract)]),
  /** What approved deductions take off the amount that is paid for the contract. Other changes and agreements are paid themselves. */
  DeductionAmount: (contract: Contract): number => -signedSum(deductionsOf(contract)),
  /** The sum of all applications that were neither rejected nor revoked. */
  PaymentAmount: (contract: Contract): number =>
    sumOf(
      paymentsOf(contract)
        .filter(isTaken)
        .map(({ PaymentMoney }) => PaymentMoney)
    ),
  PaidAmount: (contract: Contract): number => sumOf(paymentsOf(contract).map(paidAmount))
}

/** Returns the contract, change or agreement of a payment, with what was paid and deducted so far. */
export function contractOf(id: unknown, project: string): (Contract & { PaidAmount: number; DeductionAmount: number }) | undefined {
  const contract = contracts.find(String(id), project)
  return contract && { ...contract, PaidAmount: totals.PaidAmount(contract), DeductionAmount: totals.DeductionAmount(contract) }
}

export const parentOf = ({ ID, ProjectContract_ID }: Contract): Contract | undefined =>
  contracts.find(ProjectContract_ID ?? '', contracts.scopeOf(ID))
/** Whether a contract can be paid: it is approved. For a change or an agreement, its contract is, too. */
export const isPayable = (contract: Contract): boolean =>
  contract.AuditStatus === states.agreed && (parentOf(contract)?.AuditStatus ?? states.agreed) === states.agreed

const ownAmount =
  (type: number) =>
  (addition: Contract): number | null | undefined =>
    isOfType(type)(addition) ? addition.ContractSignedMoney : undefined

/**
 * The settlement of a contract, for the approvers of a change or an agreement (`addition`). The adjustment contains all approved additions,
 * and this one. The misspelt field names are part of the API.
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

/** Returns the contracts that resulted from a tender. */
export const contractsOfTender = (tender: string, project: string): Contract[] =>
  contractPlans
    .all(project)
    .filter(plan => plan.ProjectBidStart_ID === tender)
    .flatMap(plan => contracts.find(plan.ProjectContract_ID ?? '', project) ?? [])

export const targetCost = (project: string): number => sumOf(contractPlans.all(project).map(({ TargetCost }) => TargetCost))
