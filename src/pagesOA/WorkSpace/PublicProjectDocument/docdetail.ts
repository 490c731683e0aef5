/*
 * Exports the document page of the shared `supervisionDocuments`.
 */
import { supervisionDocuments } from '../../parts/documents'

export default supervisionDocuments.document
