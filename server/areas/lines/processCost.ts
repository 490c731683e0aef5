/** Process cost projects: their registration, and the receivables from their clients. */
import { processProject } from '@/entities/processProject'
import { receivablePlan, receivablePlanSummary } from '@/entities/receivablePlan'
import { readSummary } from '@/entities/summary'
import { area, plainAreas } from '../../area'
import { throwHttpError } from '../../httpError'
import { fromProject, registrationRules } from '../../lineProjects/registration'
import { mustNotBeAgreed } from '../../workflow/records'
import { receivables } from './collections'

/**
 * The same table of plans serves the area below and the guard that protects a project from
 * deletion.
 */
const { plans, computed } = receivables.CostEditing

export default [
  ...plainAreas('CostEditingProjectNews'),
  area(plans, {
    fields: receivablePlan.fields,
    computed: { ...computed.plans, ...fromProject('ProjectName CommissionedUnit Department UserName ContractName ContractCode') },
    approval: {
      as: ['CostEditingProjectReceivablePlans'],
      summary: readSummary(receivablePlan, receivablePlanSummary)
    },
    guard: mustNotBeAgreed
  }),
  ...plainAreas('CostEditingProjectFile CostEditingProjectFileClass', { readOnly: true }),
  ...plainAreas('CostEditingProject', {
    shape: 'record',
    fields: processProject.fields,
    ...registrationRules,
    // Standing after registrationRules, this guard takes the place of one that they might contain.
    // It looks at deletions only: a single plan stored under the project is enough to refuse,
    // while edits pass without a check.
    guard: (_, { scope }, isDeletion) => {
      if (isDeletion && plans.all(scope).length) throwHttpError('该项目已有收款计划，不能删除')
    }
  })
]
