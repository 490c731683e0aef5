/** Supervision contracts. */
import { plainAreas } from '../../area'
import { registrationRules } from '../../lineProjects/registration'

/**
 * SuperPro/InfoExtend is the only one read as a single record, and the only one that takes the
 * registration rules.
 */
export default [
  ...plainAreas('SuperPro/InfoExtend', { shape: 'record', readOnly: true, ...registrationRules }),
  ...plainAreas(
    `SupervisionProjectArchive SupervisionProjectContractRelation SupervisionProjectDuration SupervisionProjectDurationVersion
    SupervisionProjectFile SupervisionProjectFileClass`,
    { readOnly: true }
  )
]
