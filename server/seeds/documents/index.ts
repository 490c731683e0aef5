/** Documents, report files, drawings and models of a project. */
import { documents } from './documents'
import { buildingModels, changedDrawings, drawings } from './drawings'
import { reportFiles } from './reportFiles'

export const documentRecords = [documents, reportFiles, drawings, changedDrawings, buildingModels]
