/*
 * Exports the detail page of the shared `compilation`.
 */
import { compilation } from '../../../parts/compilation'

export default compilation.detail
