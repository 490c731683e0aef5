/*
 * Exposes the form of the report area as default export.
 */
import { reportApprovals } from './area'

export default reportApprovals.form
