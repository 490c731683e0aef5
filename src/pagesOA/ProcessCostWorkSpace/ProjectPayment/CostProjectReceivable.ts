/*
 * Exports the detail page of a billing's receipt.
 */
import { receipt } from './billings'

export default receipt.detail
