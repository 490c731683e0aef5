/*
 * Exports the list page of a plan's billings.
 */
import { billings } from './parts/billings'

export default billings.list
