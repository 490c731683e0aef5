/** What the records of all business lines say alike. */
import { AuditStatus } from '@/common/status'
import { states } from '@/entities/states'
import type { AnyOne, Block, Fact } from '@/shapes/blocks/blocks'

export const audit = states(AuditStatus)
/** The same of a record that somebody works on, where that is more than waiting for its approval. */
export const working = states(AuditStatus.with(1, '工作中'))

export const remark: Fact<AnyOne> = ['备注', 'Remark', 'rich']
export const attached: Block<AnyOne> = { title: '关联附件', files: 'AnnexFile' }

/** A list that only adds names to a page; without it the page shows what it has. */
export const orNone = <T>(list: Promise<T[]>): Promise<T[]> => list.catch(() => [])
