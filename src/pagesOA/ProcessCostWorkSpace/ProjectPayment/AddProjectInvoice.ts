/*
 * Exports the form of the invoice area.
 */
import { invoice } from './parts/invoice'

export default invoice.form
