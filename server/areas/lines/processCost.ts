/** Process cost. */
import { plain } from '../../area'

export default [
  ...plain('CostEditingProjectNews CostEditingProjectStage'),
  ...plain('CostEditingProjectFile CostEditingProjectFileClass CostEditingProjectReceivable', { readOnly: true }),
  ...plain('CostEditingProject', { shape: 'record' })
]
