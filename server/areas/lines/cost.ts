/** Cost consulting. */
import { plainAreas } from '../../area'
import { projects } from '../../people'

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
  ...plainAreas('CostProjectInfo', {
    shape: 'record',
    relations: { ProjectInfo: projects },
    // Whoever plans a part of a larger project may rename it.
    beforeSave: ({ Name }, { scope }) => {
      if (Name) projects.update(scope, { Name: String(Name) })
      return undefined
    }
  })
]
