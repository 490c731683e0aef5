/** The rows that all records of a tender share. The list passes the whole record to its page. */
import type { AnyRecord } from '@/api/endpoint'
import { person } from '@/entities/codecs'
import { auditStates } from '@/entities/entity'
import { parseRecord } from '@/entities/json'
import { states } from '@/entities/states'
import { archiveState } from '@/entities/summary'
import type { Block, DisplayField, UntypedRecord } from '@/shapes/blocks/blocks'
import type { PageContext } from '@/shapes/pageContext'

export const recordOf = ({ query }: PageContext): AnyRecord | undefined => parseRecord<AnyRecord>(query.item)

const author = ({ CreatedUserInfo }: AnyRecord): string => person.read(CreatedUserInfo).UserName

export const madeBy: DisplayField<UntypedRecord> = ['创建人', author]
export const progress: DisplayField<UntypedRecord>[] = [['审批状态', 'AuditStatus', states(auditStates)], archiveState]
export const attached: Block<UntypedRecord> = { title: '关联附件', files: 'AnnexFile' }
/** Missing values show as dashes. */
export const orDash = (value: unknown): unknown => value || '--'
