/*
 * Exports the detail page of the invoice area.
 */
import { invoice } from './invoice'

export default invoice.detail
