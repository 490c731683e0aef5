/** Cost consulting. */
import { plain } from '../../area'

export default [
  ...plain(
    `CostOwnersOpinion CostProjectBilling CostProjectCheckAmount CostProjectDraft CostProjectFeedback CostProjectFile
    CostProjectFileClass CostProjectInvoice CostProjectIssueReport CostProjectLackDocument CostProjectPerformanceImport
    CostProjectQuantityWorkTask CostProjectQuantityWorkTaskPer CostProjectReceivable CostProjectReceivablePlan
    CostProjectSupplyDocument CostProjectWorkTask`,
    { readOnly: true }
  ),
  ...plain('CostProjectInfo', { shape: 'record' })
]
