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
import { type Codec, text } from '@/entities/codecs'
import type { RecordOf } from '@/entities/entity'
import { parseList, parseRecord } from '@/entities/json'
import type { PageContext } from '../pageContext'

/** A field, the path of a nested field such as "ProjectInfo.Name", or a function that computes the value. */
export type From<R> = Path<R> | ((record: R) => unknown)
/** Records of an entity have known fields, so a misspelt one doesn't compile. Other records can have any field. */
type Path<R> = R extends RecordOf<object> ? (keyof R & string) | `${keyof R & string}.${string}` : string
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

/** The codecs of a record's fields, for display fields that name none. */
export type Kinds = Record<string, Codec<unknown>>

const isKind = (as: unknown): as is Codec<unknown> => typeof as === 'object' && as !== null && 'read' in as && 'show' in as

/** Returns the value at a path of a record. Parses JSON strings on the path. */
export function valueAt<R>(record: R, from: From<R>): unknown {
  if (typeof from === 'function') return from(record)
  let at: unknown = record
  for (const key of from.split('.')) {
    const one = parseRecord(at)
    if (import.meta.env.DEV && one?.ID && !(key in one)) warn(`No record has "${from}"`)
    at = one?.[key]
  }
  return at
}

const warned = new Set<string>()
/** Logs each mistake in a page's description once. */
function warn(fault: string): void {
  if (!warned.has(fault)) console.warn(fault)
  warned.add(fault)
}

/** Returns a value as one line of text, with the codec that reads it. */
export function display<R>(
  record: R,
  from: From<R>,
  as: As<R> | undefined,
  kinds: Kinds = {}
): { text: string; value: unknown; kind: Codec<unknown> } {
  const raw = valueAt(record, from)
  const kind = ((isKind(as) ? as : typeof from === 'string' && kinds[from]) || text) as Codec<unknown>
  const value = kind.read(raw, parseRecord(record))
  const line = kind.show(value)
  if (import.meta.env.DEV && typeof from === 'string' && line.includes('[object'))
    warn(`"${from}" is no text: it needs a kind that reads it`)
  return { text: line, value, kind }
}

const isFilled = (value: unknown) => (Array.isArray(value) ? value.length > 0 : ![undefined, null, '', '[]'].includes(value as string))
/** Whether a display field is shown for this record. */
export const isVisible = <R>(record: R, [, from, , more]: DisplayField<R>): boolean => !more?.hideIfEmpty || isFilled(valueAt(record, from))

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

/** Returns display fields as labels and texts, for the summary that approvers read. */
export const summary = <R>(record: R, facts: readonly DisplayField<R>[], kinds?: Kinds): Record<string, string> =>
  Object.fromEntries(
    facts.filter(fact => isVisible(record, fact)).map(([label, from, as]) => [label, display(record, from, as, kinds).text])
  )
