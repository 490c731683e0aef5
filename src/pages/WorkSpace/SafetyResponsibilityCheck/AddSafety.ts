/*
 * Exposes the form of the assessment area as default export.
 */
import { safetyChecks } from './area'

export default safetyChecks.form
