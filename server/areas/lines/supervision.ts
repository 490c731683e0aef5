/** Supervision contracts. */
import { plainAreas } from '../../area'

export default [
  ...plainAreas('SuperPro/InfoExtend', { shape: 'record', readOnly: true }),
  ...plainAreas(
    `SupervisionProjectArchive SupervisionProjectContractRelation SupervisionProjectDuration SupervisionProjectDurationVersion
    SupervisionProjectFile SupervisionProjectFileClass`,
    { readOnly: true }
  )
]
