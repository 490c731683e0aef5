/*
 * Exports the detail half of the shared `pricedReports`.
 */
import { pricedReports } from '../../parts/reports'

export default pricedReports.detail
