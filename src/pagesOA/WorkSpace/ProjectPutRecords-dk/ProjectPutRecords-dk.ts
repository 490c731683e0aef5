/*
 * Exports the shared `putOnRecord` page with the wording 否 and 是.
 */
import { putOnRecord } from '../../parts/putOnRecord'

export default putOnRecord('否', '是')
