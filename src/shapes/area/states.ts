import { approvalStates } from '@/entities/approvalStates'
import { archiveState } from '@/entities/summary'
import { where } from '@/utils/where'
import type { DisplayField } from '../blocks/blocks'
import type { AnyRow, Tab } from './area'

/** The state of a record's approval and archiving. */
export const states = [['审批状态', 'AuditStatus'], archiveState] satisfies DisplayField<AnyRow>[]

/** Tabs for the states of an approval. */
export const auditTabs: Tab[] = [
  { text: '全部' },
  { text: '未提交', where: where`AuditStatus=${approvalStates.unsent}` },
  { text: '审核中', where: where`AuditStatus=${approvalStates.running}` },
  { text: '已审核', where: where`AuditStatus=${approvalStates.agreed}` }
]
