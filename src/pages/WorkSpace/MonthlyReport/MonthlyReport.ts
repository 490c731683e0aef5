/*
 * Exposes the list page of `allReports`.
 */
import { allReports } from './area'

export default allReports.list
