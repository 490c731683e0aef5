/*
 * Serves the detail page of the visits area.
 */
import { visits } from './parts/visits'

export default visits.detail
