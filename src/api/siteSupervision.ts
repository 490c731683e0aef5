/** Records of site supervision, and cost by stage. */
import { as, del, get, post, put, rows } from './endpoint'

/**
 * The project's placeholder is spelled `projectID` for the list and the delete, but
 * `ProjectInfo_ID` for adding and editing. The record is `{ID}` when edited and `{id}` when
 * deleted. The three groups below follow the same pattern, so check the spelling in each path
 * before reusing one call's parameters for another.
 */
export const getSideStationList = get('/api/Pro/{projectID}/ProjectSideStation', rows)
export const addSideStation = post('/api/Pro/{ProjectInfo_ID}/ProjectSideStation/')
export const editSideStation = put('/api/Pro/{ProjectInfo_ID}/ProjectSideStation/{ID}')
export const deleteSideStation = del('/api/Pro/{projectID}/ProjectSideStation/{id}')
/** A list or its JSON text. */
export const getLabels = get.bare('/api/Pro/{projectID}/ProjectSideStation/GetLabels/', as<string[] | string>())

export const getParallelTestingList = get('/api/Pro/{projectID}/ProjectParallelTesting', rows)
export const addParallelTesting = post('/api/Pro/{ProjectInfo_ID}/ProjectParallelTesting/')
export const editParallelTesting = put('/api/Pro/{ProjectInfo_ID}/ProjectParallelTesting/{ID}')
export const deleteParallelTesting = del('/api/Pro/{projectID}/ProjectParallelTesting/{id}')

export const getAcceptanceList = get('/api/Pro/{projectID}/ProjectAcceptance', rows)
export const addAcceptance = post('/api/Pro/{ProjectInfo_ID}/ProjectAcceptance/')
export const editAcceptance = put('/api/Pro/{ProjectInfo_ID}/ProjectAcceptance/{ID}')
export const deleteAcceptance = del('/api/Pro/{projectID}/ProjectAcceptance/{id}')

export const getExitWitnessList = get('/api/Pro/{projectID}/ProjectExitWitness', rows)
/**
 * This name and `editExitWitnes` end in a single "s", unlike the list and the delete. Imports must
 * use the spelling as it stands.
 */
export const addExitWitnes = post('/api/Pro/{ProjectInfo_ID}/ProjectExitWitness/')
export const editExitWitnes = put('/api/Pro/{ProjectInfo_ID}/ProjectExitWitness/{ID}')
export const deleteExitWitness = del('/api/Pro/{projectID}/ProjectExitWitness/{id}')

export const getProjectInspectionPoint = get('/api/Pro/{projectID}/ProjectInspectionPoint', rows)
export const addInspectionPoint = post('/api/Pro/{ProjectInfo_ID}/ProjectInspectionPoint')
/**
 * The record's placeholder is the dotted name `ProjectInspectionPoint.ID`, while the delete below
 * takes a plain `ID`.
 */
export const editInspectionPoint = put('/api/Pro/{ProjectInfo_ID}/ProjectInspectionPoint/{ProjectInspectionPoint.ID}')
export const deleteInspectionPoint = del('/api/Pro/{projectID}/ProjectInspectionPoint/{ID}')

export const getProjectInspection = get('/api/Pro/{projectID}/ProjectInspectionPointRecord', rows)
export const addProjectInspectionPointRecord = post('/api/Pro/{ProjectInfo_ID}/ProjectInspectionPointRecord')
export const editProjectInspectionPointRecord = put('/api/Pro/{ProjectInfo_ID}/ProjectInspectionPointRecord/{ID}')
/**
 * Names the project `ProjectInfo_ID`, as adding and editing do, where the deletes above use
 * `projectID`.
 */
export const delProjectInspectionPointRecord = del('/api/Pro/{ProjectInfo_ID}/ProjectInspectionPointRecord/{ID}')

export const getProjectQS = get('/api/Pro/{projectID}/ProjectQS', rows)
export const getStageCost = get('/api/Pro/{ProjectID}/StageCost', rows)

/** `ID` is the stage's. */
export const getStageCostDetail = get('/api/Pro/{ProjectID}/StageCostDetail/{ID}', rows)
/**
 * `ProjectStageCost_ID` is the stage, in the place where `getStageCostDetail` has `ID`.
 */
export const addCost = post.anyState('/api/Pro/{ProjectInfo_ID}/StageCostDetail/{ProjectStageCost_ID}')
/**
 * Here `ID` is the single cost and `ProjectStageCost_ID` its stage, so the `ID` that was used to
 * read the list must not be passed on unchanged.
 */
export const editCost = put('/api/Pro/{ProjectInfo_ID}/StageCostDetail/{ProjectStageCost_ID}/{ID}')
export const deleteCost = del('/api/Pro/{ProjectInfo_ID}/StageCostDetail/{ProjectStageCost_ID}/{ID}')
