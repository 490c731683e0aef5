/*
 * Exposes the detail page of the patrol area as default export.
 */
import { visits } from './area'

export default visits.detail
