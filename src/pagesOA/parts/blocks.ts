/** Blocks that the records of all business lines share. */
import { money, text } from '@/entities/codecs'
import { auditStates } from '@/entities/entity'
import { trimBinaryError } from '@/entities/numbers'
import { states } from '@/entities/states'
import type { Block, DisplayField, UntypedRecord } from '@/shapes/blocks/blocks'

export const audit = states(auditStates)

/** Markup, or a plain note. */
export const richRemark: DisplayField<UntypedRecord> = ['备注', 'Remark', 'rich', { hideIfEmpty: true }]
export const plainRemark: DisplayField<UntypedRecord> = ['备注', 'Remark', text, { hideIfEmpty: true }]
export const dueReminder: DisplayField<UntypedRecord> = [
  '到期提醒',
  ({ ExpirationReminderDay: days }) => (days == null || days === '' ? '' : `${days}天`)
]
export const attachmentsBlock: Block<UntypedRecord> = { title: '关联附件', files: 'AnnexFile' }

/** What customers owe for a project, have paid, and still owe. */
export const collectionTotals: Block<UntypedRecord> = {
  figures: [['应收金额(元)', 'EstimatedAmount', money()]],
  cells: [
    ['累计收款金额(元)', 'ReceivedAmount', money()],
    ['未收款金额(元)', 'UncollectedAmount', money()]
  ]
}

/** Display fields that only some clients use. */
export const only = (isShown: boolean, ...facts: DisplayField<UntypedRecord>[]): DisplayField<UntypedRecord>[] => (isShown ? facts : [])

/** A stored amount in tens of thousands, or a ratio in per cent, without rounding errors. */
export const scaled = (field: string, factor: number) => (record: UntypedRecord) =>
  record[field] == null ? '' : String(trimBinaryError(record[field] * factor))

/** For lists that only provide names for a page. If loading one fails, it counts as empty. */
export const orNone = <T>(list: Promise<T[]>): Promise<T[]> => list.catch(() => [])
