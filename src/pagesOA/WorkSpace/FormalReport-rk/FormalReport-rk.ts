/*
 * Exports the list half of the shared `plainReports`.
 */
import { plainReports } from '../../parts/reports'

export default plainReports.list
