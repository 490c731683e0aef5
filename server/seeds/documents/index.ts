/** Documents, report files, drawings, models and dashboards of a project. */
import { customPanels } from './boards'
import { documents } from './documents'
import { buildingModels, changedDrawings, drawings } from './drawings'
import { reportFiles } from './reportFiles'

export const documentRecords = [documents, reportFiles, drawings, changedDrawings, buildingModels, customPanels]
