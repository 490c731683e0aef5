/** Check items of a measurement, and their readings. */
import { del, get, post, put, rows } from './endpoint'

/**
 * Lists by project alone; changing or deleting also needs the `ID` of a single item.
 */
export const ProjectActualMeasurementItem = get('/api/Pro/{ProjectInfo_ID}/ProjectActualMeasurementItem', rows)
export const PutProjectActualMeasurementItem = put('/api/Pro/{ProjectInfo_ID}/ProjectActualMeasurementItem/{ID}')
export const DelProjectActualMeasurementItem = del('/api/Pro/{ProjectInfo_ID}/ProjectActualMeasurementItem/{ID}')

/**
 * `Recored` is spelled like this in the address too, so correcting it here alone would call a
 * different address.
 */
export const AddProjectActualMeasurementRecored = post('/api/Pro/{ProjectInfo_ID}/ProjectActualMeasurementRecored')
export const EditProjectActualMeasurementRecored = put('/api/Pro/{ProjectInfo_ID}/ProjectActualMeasurementRecored/{ID}')
export const DelProjectActualMeasurementRecored = del('/api/Pro/{ProjectInfo_ID}/ProjectActualMeasurementRecored/{ID}')
