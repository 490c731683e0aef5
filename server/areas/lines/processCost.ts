/** Process cost. */
import { receivablePlan } from '@/entities/receivablePlan'
import { area, plain } from '../../area'
import { type AnyRow, table } from '../../rows'

const projects = table<AnyRow>('CostEditingProject')
const plans = table<AnyRow>('CostEditingProjectReceivablePlan')

/** Whose plan it is comes from the project, and how far its money has come from the billings: neither is typed. */
function known(scope: string, old?: AnyRow) {
  const { ContractCode, ContractName, Name: ProjectName, UserName, CommissionedUnit } = projects.all(scope)[0] ?? ({} as Partial<AnyRow>)
  const { InvoiceAmount = 0, AuditedInvoiceAmount = 0, ReceivedAmount = 0, IsReceivable = false } = old ?? ({} as Partial<AnyRow>)
  return {
    ContractCode,
    ContractName,
    ProjectName,
    UserName,
    CommissionedUnit,
    InvoiceAmount,
    AuditedInvoiceAmount,
    ReceivedAmount,
    IsReceivable
  }
}

export default [
  ...plain('CostEditingProjectNews'),
  area(plans, {
    fields: receivablePlan.fields,
    approval: { as: ['CostEditingProjectReceivablePlans'], fixed: true },
    beforeSave: (_, { scope }, old) => known(scope, old)
  }),
  ...plain('CostEditingProjectFile CostEditingProjectFileClass', { readOnly: true }),
  ...plain('CostEditingProject', { shape: 'record' })
]
