/**
 * Describes the content of a record as blocks, in reading order. Details, cards of lists, nested cards and the summaries for
 * approvers all use this format.
 *
 *   [
 *     { subject: 'Name', state: ['AuditStatus', states(AuditStatus)], figures: [['送审金额(元)', 'SentAmount', money()]] },
 *     { title: '业务信息', rows: [['项目名称', 'ProjectInfo.Name'], ['是否中标', 'IsWinningBid', flag], ['备注', 'Remark', 'rich']] },
 *     { title: '关联附件', files: 'AnnexFile' }
 *   ]
 *
 * Parts of a block without a value are hidden, but a row keeps its label.
 */
import type { Component } from 'vue'
import { formatRelativeTime } from '@/common/dates'
import type { Codec } from '@/entities/codecs'
import { parseList } from '@/entities/json'
import { type From, isVisible, valueAt } from '@/entities/summary'
import type { PageContext } from '../pageContext'

export { type Codecs, display, type From, isVisible, valueAt } from '@/entities/summary'

/** How a value is displayed: by a codec, as sanitised markup, as files, or by a component that takes the `record`. */
export type As<R> = Codec<unknown> | 'rich' | 'files' | Component<{ record: R }>

export type DisplayField<R> = [label: string, from: From<R>, as?: As<R>, more?: More<R>]
interface More<R> {
  /** Shows a long value below its label. */
  below?: boolean
  /** A note under the row. */
  tip?: string
  /** Hides the label if there is no value. */
  hideIfEmpty?: boolean
  /** Runs when the value is tapped. */
  go?(record: R, at: PageContext): unknown
}

/** A display field with a long value below its label. */
export const longField = <R>(label: string, from: From<R>, as?: As<R>): DisplayField<R> => [label, from, as, { below: true }]

/** The record's remark. Hidden if there is none. */
export const remark = <R>(from: From<R>): DisplayField<R> => ['备注', from, undefined, { below: true, hideIfEmpty: true }]

/** A display field that is hidden if it has no value. */
export const hideIfEmpty = <R>(label: string, from: From<R>, as?: As<R>): DisplayField<R> => [label, from, as, { hideIfEmpty: true }]

/** The creator of a record, with the time: "今天09:30". */
export const addedBy: [name: 'CreatedUserInfo', role: (record: UntypedRecord) => string] = [
  'CreatedUserInfo',
  ({ CreatedTime }) => formatRelativeTime(CreatedTime)
]

/** The parts of a block, in the order in which the card shows them. */
export interface Block<R> {
  title?: string | ((record: R) => string)
  when?(record: R): unknown
  /** Shows the block with "暂无" if it has no files and no markup, instead of hiding it. */
  always?: boolean
  /** The record's name, large, with its state beside it. Belongs into the first block. */
  subject?: From<R>
  state?: [from: From<R>, as?: Codec<unknown>]
  /** Texts by which the user decides whether to open a card, in two lines at most: "¥23,860,000.00 · 启辰舞台设备有限公司". */
  gist?: From<R>[]
  /** A person's name and role; the figures are on the right. On a card, the creator of its record comes last. */
  who?: [name: From<R>, role?: From<R>]
  /** Large numbers, each below its label. */
  figures?: DisplayField<R>[]
  /** Amounts with bars, relative to the largest of them. */
  shares?: DisplayField<R>[]
  /** Short values in two columns, each below its label. */
  cells?: DisplayField<R>[]
  /** Labels with their values. */
  rows?: DisplayField<R>[]
  /** Sanitised markup. */
  rich?: From<R>
  files?: From<R>
  /** A list of records as a table. Columns marked as `below` are shown under the first one. */
  table?: From<R>
  /** The columns of the table. A tap on a line shows the values of all columns. */
  columns?: DisplayField<UntypedRecord>[]
  /** Lines with children start collapsed. */
  closed?: boolean
  /** The text for a table without lines, instead of "暂无数据". */
  empty?: string
  /** Nested records. Each is shown as a card within the card. */
  each?: From<R>
  blocks?: Block<UntypedRecord>[]
  /** Runs when a nested record is tapped. */
  opens?(record: UntypedRecord): unknown
  /** A component for any other content. Takes `record`. */
  part?: Component<{ record: R }>
}

/** A record without a known type, such as a nested one. */
// biome-ignore lint/suspicious/noExplicitAny: its fields are named by the blocks, which tell how each is read
export type UntypedRecord = any

/** Returns nested records, or an empty list. */
export const recordsAt = <R>(record: R, from: From<R>): UntypedRecord[] => parseList(valueAt(record, from))

/** Whether a block has any content for the record. */
export function hasContent<R>(
  record: R,
  { when, files, rich, subject, gist, who, figures, shares, cells, rows, table, each, part, always }: Block<R>
): boolean {
  if (when && !when(record)) return false
  if (always || subject || gist || who || figures || shares || cells || table || each || part) return true
  if (rows?.some(fact => isVisible(record, fact))) return true
  return Boolean((files && parseList(valueAt(record, files)).length) || (rich && valueAt(record, rich)))
}
