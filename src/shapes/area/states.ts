import type { AnyOne, Fact } from '../blocks/blocks'

/** Where a record stands in its approval and in the archive. */
export const states: Fact<AnyOne>[] = [
  ['审批状态', 'AuditStatus'],
  ['归档状态', ({ IsArchive }) => (IsArchive ? '已归档' : '未归档')]
]
