/*
 * Hands the form page the form built from the inspection area.
 */
import { inspections } from './area'

export default inspections.form
