/** Cost consulting. */
import { plainAreas } from '../../area'

export default [
  ...plainAreas(
    `CostProjectBilling CostProjectFile CostProjectFileClass CostProjectInvoice CostProjectIssueReport
    CostProjectPerformanceImport CostProjectQuantityWorkTask CostProjectQuantityWorkTaskPer CostProjectReceivable
    CostProjectReceivablePlan CostProjectWorkTask`,
    { readOnly: true }
  ),
  ...plainAreas(
    `CostOwnersOpinion CostProjectCheckAmount CostProjectDraft CostProjectFeedback CostProjectLackDocument
    CostProjectSupplyDocument`,
    { readOnly: true, order: 'CreatedTime desc' }
  ),
  ...plainAreas('CostProjectInfo', { shape: 'record' })
]
