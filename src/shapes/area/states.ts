import { archiveState } from '@/entities/summary'
import { where } from '@/utils/where'
import type { DisplayField } from '../blocks/blocks'
import type { AnyRow, Tab } from './area'

/** The state of a record's approval and archiving. */
export const states = [['审批状态', 'AuditStatus'], archiveState] satisfies DisplayField<AnyRow>[]

/** Tabs for the states of an approval. */
export const auditTabs: Tab[] = [
  { text: '全部' },
  { text: '未提交', where: where`AuditStatus=${0}` },
  { text: '审核中', where: where`AuditStatus=${2}` },
  { text: '已审核', where: where`AuditStatus=${3}` }
]
