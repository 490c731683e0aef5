/*
 * Exposes the billing step, which the plans page opens by path.
 */
import { bidCollections } from '../../parts/bidCollections'

export default bidCollections.billings
