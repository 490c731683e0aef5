/** A project's contracts, and what was added to them: each with its payments, planned or applied for. */
import { contract as entity } from '@/entities/contract'
import { parseList } from '@/entities/json'
import { type Area, area, type Fields, type RequestContext, type Rules } from '../../area'
import { newRecord } from '../../generic'
import { throwHttpError } from '../../httpError'
import { type Row, type Table, table } from '../../rows'
import { isFree, states } from '../../workflow/model'
import { notUnderApproval } from '../../workflow/records'
import { projectMenu } from '../core/menus'

export interface Contract extends Row {
  Name: string
  AuditStatus: number
  NavToken?: string
  PaidAmount?: number
  DataType?: number
  ProjectContractMaterial?: unknown
}
/** An amount that a step of the approval has come to. */
export interface Item {
  Name: string
  ProjectContractPayRecordItemAmounts: { Amount: number; PayRecordID: string }[]
}
export interface Payment extends Row {
  ProjectContract_ID: string
  Name: string
  /** Its number among the contract's payments. */
  Issue: number
  Sort: number
  PayType?: string
  PlanAmount?: number
  Ratio?: number
  DueDate?: string
  /** The amounts applied for and paid. */
  PaymentMoney?: number
  ActualPaymentAmount?: number
  ProjectContractPayRecordItems?: Item[]
  /** Given by the form that applied for it. */
  ClientKey?: unknown
  AuditStatus: number
}

export const payments = table<Payment>('ProjectContractPayRecord')
const contracts = table<Contract>('ProjectContract')
const changes = table<Contract>('ProjectAlteration')
const agreements = table<Contract>('ProjectContractAgreement')
const payable = [changes, agreements, contracts]

export const paymentsOf = (contract: string, project: string): Payment[] =>
  payments
    .all(project)
    .filter(({ ProjectContract_ID }) => ProjectContract_ID === contract)
    .toSorted((a, b) => a.Sort - b.Sort)

type Amount = 'PaymentMoney' | 'ActualPaymentAmount'

const sumOf = (contract: Row, project: string, field: Amount, counts: (state: number) => boolean): number =>
  paymentsOf(contract.ID, project).reduce((sum, payment) => sum + (counts(payment.AuditStatus) ? Number(payment[field] ?? 0) : 0), 0)

/** Some were paid before their payments were listed one by one. */
const paidFor = (contract: Contract, project: string): number =>
  sumOf(contract, project, 'ActualPaymentAmount', state => state === states.agreed) || (contract.PaidAmount ?? 0)

const amounts: Rules<Contract>['computed'] = {
  PaymentAmount: (contract, { scope }) => sumOf(contract, scope, 'PaymentMoney', state => !isFree(state)),
  PaidAmount: (contract, { scope }) => paidFor(contract, scope)
}

/** Whatever a payment is for, with what it has been paid so far. */
export function contractOf(id: unknown, project: string): Contract | undefined {
  const found = payable.map(rows => rows.find(String(id), project)).find(Boolean)
  return found && { ...found, PaidAmount: paidFor(found, project) }
}

/** Brings the planned payments to what the form says. What has been applied for stays, whatever it says. */
function plan({ ID, Name }: Contract, call: RequestContext): void {
  if (!call.body.ProjectContractPayRecord) return
  const planned = paymentsOf(ID, call.scope)
  const kept = parseList<Fields>(call.body.ProjectContractPayRecord).map((row, turn) => {
    const Issue = Number(row.Issue ?? turn + 1)
    const known = planned.find(payment => (row.ID ? payment.ID === row.ID : payment.Issue === Issue))
    const fields = {
      PlanAmount: row.PlanAmount,
      Ratio: row.Ratio,
      DueDate: row.DueDate,
      Issue,
      Sort: Issue,
      // Its name tells its number, which changes when one before it goes.
      ...(known?.Issue !== Issue && { Name: `${Name}（第${Issue}期）` })
    } as Partial<Payment>
    if (known) return known.PaymentMoney ? known : payments.update(known.ID, fields)
    return payments.insert(call.scope, { ...newRecord(call), ProjectContract_ID: ID, ...fields } as Payment)
  })
  for (const { ID, PaymentMoney } of planned) if (!PaymentMoney && !kept.some(payment => payment.ID === ID)) payments.remove(ID)
}

/** 0 is a contract, 1 a change and 2 an agreement; the address of the menu entry says which it registers. */
function kindOf({ NavToken }: Contract, project: string): number {
  const entry = projectMenu.all(project).find(({ Token }) => Token === NavToken)
  return Number(/"DataType":"?(\d)/.exec(entry?.Url ?? '')?.[1] ?? 0)
}

/** The name in approvals for the settlement of a change or an agreement. */
const settled = 'ProjectContractBalances'

const added = (rows: Table<Contract>, PaymentsField: string): Area =>
  area(rows, {
    readOnly: true,
    approval: { as: [settled], fixed: true },
    computed: { ...amounts, [PaymentsField]: ({ ID }, { scope }) => paymentsOf(ID, scope) },
    actions: { 'GET GroubyInContractor': ({ list }) => list() }
  })

export default [
  added(changes, 'ProjectAlterationPayRecord'),
  added(agreements, 'ProjectContractPayRecord'),
  area(contracts, {
    fields: entity.fields,
    approval: { as: ['ProjectContracts', settled], fixed: true },
    computed: { ...amounts, ProjectContractPayRecord: ({ ID }, { scope }) => paymentsOf(ID, scope) },
    beforeSave(contract, call, old) {
      plan(contract, call)
      const { ProjectContractMaterials } = call.body
      return {
        ...(ProjectContractMaterials !== undefined && { ProjectContractMaterial: ProjectContractMaterials }),
        DataType: old ? old.DataType : kindOf(contract, call.scope)
      }
    },
    actions: {
      /** Changes and agreements are deleted here too. */
      'DELETE {contract}': ({ contract, scope }) => {
        const rows = payable.find(table => table.find(contract, scope)) ?? throwHttpError('该合同不存在或已被删除', 404)
        const found = rows.find(contract) as Contract
        notUnderApproval(found)
        const own = paymentsOf(contract, scope)
        if (own.some(({ AuditStatus }) => !isFree(AuditStatus))) throwHttpError('该合同已有支付申请，不能删除')
        for (const { ID } of own) payments.remove(ID)
        rows.remove(contract)
        return found
      }
    }
  })
]
