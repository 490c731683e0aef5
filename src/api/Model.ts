/** Models. */
import { get, named, rows } from './endpoint'

export const getProjectModelClass = get('/api/Pro/{ProjectInfo_ID}/ProjectModelClass', named)
/**
 * Models are a separate resource from the classes above.
 */
export const getProjectModel = get('/api/Pro/{ProjectInfo_ID}/ProjectModel', rows)
