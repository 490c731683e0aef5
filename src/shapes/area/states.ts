import type { Fact } from '../blocks/blocks'
import type { AnyRow } from './area'

/** Where a record stands in its approval and in the archive. */
export const states = [
  ['审批状态', 'AuditStatus'],
  ['归档状态', ({ IsArchive }: AnyRow) => (IsArchive ? '已归档' : '未归档')]
] satisfies Fact<AnyRow>[]
