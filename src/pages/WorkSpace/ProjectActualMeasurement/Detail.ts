/*
 * Exposes the detail of the measurement area as a page.
 */
import { measurements } from './area'

export default measurements.detail
