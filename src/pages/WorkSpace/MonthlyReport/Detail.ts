/*
 * Exposes the detail page of `allReports`.
 */
import { allReports } from './area'

export default allReports.detail
