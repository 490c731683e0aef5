/*
 * Exports the folder level of the shared `costDocuments`.
 */
import { costDocuments } from '@/pagesOA/parts/documents'

export default costDocuments.folder
