import { day } from '@/entities/codecs'
import type { Block, UntypedRecord } from '@/shapes/blocks/blocks'
import { richRemark } from './blocks'

/** The archive of a finished project's documents. The record doesn't contain the project's name. */
export const archived: Block<UntypedRecord> = {
  subject: 'projectName',
  rows: [
    ['归档编号', 'Code'],
    ['归档日期', 'ArchiveDate', day],
    ['归档人员', 'ArchiveUserName'],
    ['归档管理员', 'ArchiveAdminName'],
    richRemark
  ]
}
