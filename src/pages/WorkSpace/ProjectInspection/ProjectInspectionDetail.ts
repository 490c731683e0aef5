/*
 * Hands the detail page the detail built from the inspection area.
 */
import { inspections } from './area'

export default inspections.detail
