/*
 * Exports the shared `putOnRecord` page with the wording 不需要备案 and 已备案.
 */
import { putOnRecord } from '../../parts/putOnRecord'

export default putOnRecord('不需要备案', '已备案')
