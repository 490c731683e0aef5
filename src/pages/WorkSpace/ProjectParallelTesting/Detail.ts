/*
 * Hands the detail page the detail built from the testing area.
 */
import { parallelTestings } from './area'

export default parallelTestings.detail
