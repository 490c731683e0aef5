import { day, flag, money, person, text } from './codecs'
import { defineEntity, type RecordOf } from './entity'

/** An expected payment for a project of process costs, with the amounts invoiced and received. */
export const receivablePlan = defineEntity('CostEditingProjectReceivablePlan', {
  Name: text,
  EstimatedAmount: money(),
  EstimatedCollectionDate: day,
  Payee: person,
  Remark: text,
  /** Taken from the project when the plan is made. */
  Department: text,
  CommissionedUnitID: text,
  SysUser_ID: text,
  /** Kept by the server. */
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
