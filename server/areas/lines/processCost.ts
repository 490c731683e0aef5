/** Projects of process costs: what is entered of them, and what their clients are to pay. */
import { processProject } from '@/entities/processProject'
import { receivablePlan } from '@/entities/receivablePlan'
import { area, plainAreas, type RequestContext } from '../../area'
import { throwHttpError } from '../../httpError'
import { type AnyRow, table } from '../../rows'
import { notAgreed } from '../../workflow/records'

const listed = table<AnyRow>('ProjectInfo')
const entered = table<AnyRow>('CostEditingProject')
const plans = table<AnyRow>('CostEditingProjectReceivablePlan')

/** The fields of a plan that aren't typed: some come from its project, the amounts from its billings. */
function fromProject(scope: string, old?: AnyRow) {
  const { ContractCode, ContractName, Name: ProjectName, UserName, CommissionedUnit } = entered.all(scope)[0] ?? ({} as Partial<AnyRow>)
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

/** The fields that the office's list of projects repeats. */
const sharedFields = `ProjectCode CommissionedUnit UserName SysUser_ID ResidentUserInfo EstimatedConsultingFees
  ReceiptTime PlanBeginDate PlanEndDate ActualBeginDate ActualEndDate`.split(/\s+/)

function updateListed(project: AnyRow, { scope }: RequestContext) {
  const Name = (project.ProjectName as string | undefined)?.trim() || throwHttpError('项目名称没有填写')
  listed.update(scope, { ...Object.fromEntries(sharedFields.map(field => [field, project[field]])), Name })
  return { Name }
}

export default [
  ...plainAreas('CostEditingProjectNews'),
  area(plans, {
    fields: receivablePlan.fields,
    approval: { as: ['CostEditingProjectReceivablePlans'], fixed: true },
    beforeSave: (_, { scope }, old) => fromProject(scope, old),
    guard: notAgreed
  }),
  ...plainAreas('CostEditingProjectFile CostEditingProjectFileClass', { readOnly: true }),
  ...plainAreas('CostEditingProject', { shape: 'record', fields: processProject.fields, beforeSave: updateListed })
]
