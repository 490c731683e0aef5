/*
 * Exports the detail page of the shared `quantities`.
 */
import { quantities } from '../../parts/quantities'

export default quantities.detail
