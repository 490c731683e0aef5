/** Projects of process costs: what is registered of them, and what their clients are to pay. */
import { processProject } from '@/entities/processProject'
import { receivablePlan } from '@/entities/receivablePlan'
import { area, plainAreas, type RequestContext } from '../../area'
import { throwHttpError } from '../../httpError'
import { fromProject } from '../../lineProjects'
import { projects } from '../../people'
import type { AnyRow } from '../../rows'
import { notAgreed } from '../../workflow/records'
import { receivables } from './collections'

const { plans, computed } = receivables.CostEditing

/** The name of a project is its own, not its registration's. */
function rename({ ProjectName }: AnyRow, { scope }: RequestContext) {
  const Name = (ProjectName as string | undefined)?.trim() || throwHttpError('项目名称没有填写')
  projects.update(scope, { Name })
  return { Name, ProjectName: Name }
}

export default [
  ...plainAreas('CostEditingProjectNews'),
  area(plans, {
    fields: receivablePlan.fields,
    computed: { ...computed.plans, ...fromProject('ProjectName CommissionedUnit Department UserName ContractName ContractCode') },
    approval: { as: ['CostEditingProjectReceivablePlans'], fixed: true },
    guard: notAgreed
  }),
  ...plainAreas('CostEditingProjectFile CostEditingProjectFileClass', { readOnly: true }),
  ...plainAreas('CostEditingProject', {
    shape: 'record',
    fields: processProject.fields,
    computed: fromProject('ContractCode'),
    beforeSave: rename
  })
]
