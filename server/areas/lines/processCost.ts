/** Process cost. */
import { plain } from '../../area'

export default [
  ...plain('CostEditingProjectNews CostEditingProjectStage'),
  ...plain('CostEditingProjectReceivablePlan', { approval: { as: ['CostEditingProjectReceivablePlans'], fixed: true } }),
  ...plain('CostEditingProjectBilling', { approval: { as: ['CostEditingProjectBillings'], fixed: true } }),
  ...plain('CostEditingProjectFile CostEditingProjectFileClass CostEditingProjectReceivable', { readOnly: true }),
  ...plain('CostEditingProject', { shape: 'record' })
]
