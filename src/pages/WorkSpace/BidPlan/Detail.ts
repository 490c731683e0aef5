/*
 * Takes the detail page of tender plans from their shared definition.
 */
import { tenderPlans } from '../parts/tenders'

export default tenderPlans.detail
