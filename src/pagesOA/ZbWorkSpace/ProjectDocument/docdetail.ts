/*
 * Exposes the document page that bidDocuments builds for bid projects.
 */
import { bidDocuments } from '../../parts/documents'

export default bidDocuments.document
