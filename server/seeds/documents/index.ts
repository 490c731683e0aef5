/** Documents, report files, drawings, models and dashboards of a project. */
import { customPanels } from './boards'
import { documents } from './documents'
import { buildingModels, changedDrawings, drawings } from './drawings'
import { reportFiles } from './reportFiles'
import { clashReports, elementCodes, elementProperties, modelNotes, savedViews } from './viewer'

/**
 * Grouped here and spread into the export below, so that documentRecords stays one flat list in
 * which each viewer record type stands beside the others, not a nested array.
 */
const viewerRecords = [savedViews, modelNotes, clashReports, elementCodes, elementProperties]
export const documentRecords = [documents, reportFiles, drawings, changedDrawings, buildingModels, customPanels, ...viewerRecords]
