/*
 * Takes the detail page of a tender from the shared tender definition.
 */
import { tenders } from '../parts/tenders'

export default tenders.detail
