/*
 * Exposes the folder page that bidDocuments builds for bid projects.
 */
import { bidDocuments } from '@/pagesOA/parts/documents'

export default bidDocuments.folder
