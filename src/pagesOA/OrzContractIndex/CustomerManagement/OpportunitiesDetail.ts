/*
 * Serves the detail page of the opportunities area.
 */
import { opportunities } from './parts/opportunities'

export default opportunities.detail
