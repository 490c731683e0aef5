import { day, flag, money, person, text } from './codecs'
import { defineEntity, type RecordOf } from './entity'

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
