/** Supervision contracts. */
import { plain } from '../../area'

export default [
  ...plain('SuperPro/InfoExtend', { shape: 'record', readOnly: true }),
  ...plain(
    `SupervisionProjectArchive SupervisionProjectContractRelation SupervisionProjectDuration SupervisionProjectDurationVersion
    SupervisionProjectFile SupervisionProjectFileClass`,
    { readOnly: true }
  )
]
