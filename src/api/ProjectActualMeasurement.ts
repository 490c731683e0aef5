/** Measurements on the site. */
import { as, delWithBody, done, get, named, post, put, rows } from './endpoint'

/**
 * List and creation share one path; change and deletion add the record's `ID`.
 */
export const getProjectActualMeasurement = get('/api/Pro/{ProjectInfo_ID}/ProjectActualMeasurement', rows)
export const PostProjectActualMeasurement = post('/api/Pro/{ProjectInfo_ID}/ProjectActualMeasurement')
export const PutProjectActualMeasurement = put('/api/Pro/{ProjectInfo_ID}/ProjectActualMeasurement/{ID}')
export const DeleteProjectActualMeasurement = delWithBody('/api/Pro/{ProjectInfo_ID}/ProjectActualMeasurement/{ID}')
/**
 * `ID` is that of the measurement, which must exist before items can be added to it.
 */
export const AddCheckItems = post.anyState('/api/Pro/{ProjectInfo_ID}/ProjectActualMeasurement/{ID}/AddCheckItems', done)
/**
 * The values are typed as unknown, so callers have to narrow each one before use.
 */
export const GetGroupReport = get('/api/Pro/{ProjectInfo_ID}/ProjectActualMeasurement/GetGroupReport', as<Record<string, unknown>>())

/**
 * This list and the next belong to the organisation, not to a project, and take its ID as
 * `OrganizationsID`.
 */
export const getMeasurementVersion = get('/api/Orz/{OrganizationsID}/OrzActualMeasurementVersion', named)
export const getOrzActualMeasurement = get('/api/Orz/{OrganizationsID}/OrzActualMeasurement', named)
