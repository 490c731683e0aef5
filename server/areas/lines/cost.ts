/** Cost consulting. */
import { plain } from '../../area'

export default [
  ...plain(
    `CostProjectBilling CostProjectFile CostProjectFileClass CostProjectInvoice CostProjectIssueReport
    CostProjectPerformanceImport CostProjectQuantityWorkTask CostProjectQuantityWorkTaskPer CostProjectReceivable
    CostProjectReceivablePlan CostProjectWorkTask`,
    { readOnly: true }
  ),
  ...plain(
    `CostOwnersOpinion CostProjectCheckAmount CostProjectDraft CostProjectFeedback CostProjectLackDocument
    CostProjectSupplyDocument`,
    { readOnly: true, order: 'CreatedTime desc' }
  ),
  ...plain('CostProjectInfo', { shape: 'record' })
]
