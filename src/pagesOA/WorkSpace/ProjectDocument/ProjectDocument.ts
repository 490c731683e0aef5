/*
 * Exports the top level of the shared `costDocuments`.
 */
import { costDocuments } from '../../parts/documents'

export default costDocuments.top
