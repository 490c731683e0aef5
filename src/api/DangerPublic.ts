/** Hazard sources. */
import { del, get, post, put, rows } from './endpoint'

export const getHazardSource = get('/api/Pro/{ProjectInfo_ID}/HazardSource', rows)
export const addHazardSource = post('/api/Pro/{ProjectInfo_ID}/HazardSource')
/**
 * The dotted placeholder points to the ID inside a ProjectHazardSource object, so a flat record
 * with its own ID does not fit. Deleting takes a plain id.
 */
export const setHazardSource = put('/api/Pro/{ProjectInfo_ID}/HazardSource/{ProjectHazardSource.ID}')
export const deleteHazardSource = del('/api/Pro/{ProjectInfo_ID}/HazardSource/{id}')

export const GetInspectionPoint = get.bare('/api/Pro/{ProjectInfo_ID}/ProjectInspectionPoint', rows)
