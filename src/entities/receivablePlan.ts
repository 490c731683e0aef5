import { day, flag, money, person, text } from './codecs'
import { collected, collectedOf } from './collected'
import { defineEntity, type RecordOf } from './entity'
import type { SummaryField } from './summary'

/** An expected payment for a process cost project, with the amounts invoiced and received. */
export const receivablePlan = defineEntity('CostEditingProjectReceivablePlan', {
  Name: text,
  EstimatedAmount: money(),
  EstimatedCollectionDate: day,
  Payee: person,
  Remark: text,
  /** Copied from the project when the plan is created. */
  Department: text,
  CommissionedUnitID: text,
  SysUser_ID: text,
  /** Set by the server. */
  ContractCode: text,
  ContractName: text,
  ProjectName: text,
  UserName: text,
  CommissionedUnit: text,
  InvoiceAmount: money(),
  AuditedInvoiceAmount: money(),
  ReceivedAmount: money(),
  IsReceivable: flag
})
export type ReceivablePlan = RecordOf<typeof receivablePlan.fields>

/** The contract and the project of a plan, for its page and its approvers. */
export const planOrigin: SummaryField<ReceivablePlan>[] = [
  ['合同编号', 'ContractCode'],
  ['合同名称', 'ContractName'],
  ['项目名称', 'ProjectName'],
  ['所属部门', 'Department'],
  ['项目负责人', 'UserName'],
  ['委托单位', 'CommissionedUnit']
]
export const planDue: SummaryField<ReceivablePlan>[] = [
  ['预计收款时间', 'EstimatedCollectionDate'],
  ['收款人', 'Payee']
]

/** What the approvers of an expected payment read. */
export const receivablePlanSummary: SummaryField<ReceivablePlan>[] = [
  ['收款名称', 'Name'],
  ...planOrigin,
  ['预计应收金额', 'EstimatedAmount'],
  ['开票申请金额', 'InvoiceAmount'],
  ['已开票金额', 'AuditedInvoiceAmount'],
  ['实收金额', 'ReceivedAmount'],
  ['收款状态', collectedOf, collected],
  ...planDue,
  ['备注', 'Remark']
]
