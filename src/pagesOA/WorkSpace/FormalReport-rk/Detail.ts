/*
 * Exports the detail half of the shared `plainReports`.
 */
import { plainReports } from '../../parts/reports'

export default plainReports.detail
