import { briefingDocuments } from '@/pagesOA/parts/documents'

export default briefingDocuments.top
