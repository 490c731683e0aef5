/*
 * Exports the top member of briefingDocuments as this page.
 */
import { briefingDocuments } from '../../parts/documents'

export default briefingDocuments.top
