/*
 * Exports the top level of the shared `supervisionDocuments`.
 */
import { supervisionDocuments } from '@/pagesOA/parts/documents'

export default supervisionDocuments.top
