/*
 * Exports the form of the receipt area.
 */
import { receipt } from './parts/receipt'

export default receipt.form
