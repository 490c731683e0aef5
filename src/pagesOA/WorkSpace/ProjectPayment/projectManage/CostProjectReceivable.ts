/*
 * Exports the receipts page of the shared `costCollections`.
 */
import { costCollections } from '../../../parts/costCollections'

export default costCollections.receipts
