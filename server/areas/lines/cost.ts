/** Cost consulting. */
import { plainAreas } from '../../area'
import { registrationRules } from '../../lineProjects/registration'

/**
 * The second group is listed with the latest created first. `CostProjectInfo`, the registration,
 * is the only one without an explicit `readOnly`, and holds a single record for each project.
 */
export default [
  ...plainAreas(
    `CostProjectFile CostProjectFileClass CostProjectIssueReport CostProjectPerformanceImport CostProjectQuantityWorkTask
    CostProjectQuantityWorkTaskPer CostProjectWorkTask`,
    { readOnly: true }
  ),
  ...plainAreas(
    `CostOwnersOpinion CostProjectCheckAmount CostProjectDraft CostProjectFeedback CostProjectLackDocument
    CostProjectSupplyDocument`,
    { readOnly: true, order: 'CreatedTime desc' }
  ),
  ...plainAreas('CostProjectInfo', { shape: 'record', ...registrationRules })
]
