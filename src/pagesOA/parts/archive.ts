import { day } from '@/entities/codecs'
import type { AnyOne, Block } from '@/shapes/blocks/blocks'
import { remark } from './blocks'

/** Where a finished project's papers lie. The record itself doesn't know the project's name. */
export const archived: Block<AnyOne> = {
  subject: 'projectName',
  rows: [
    ['归档编号', 'Code'],
    ['归档日期', 'ArchiveDate', day],
    ['归档人员', 'ArchiveUserName'],
    ['归档管理员', 'ArchiveAdminName'],
    remark
  ]
}
