/**
 * The content of a record as blocks, in the order in which it is read: the one way for details, cards of lists, cards in cards and
 * the summaries that approvers read.
 *
 *   [
 *     { subject: 'Name', state: ['AuditStatus', states(AuditStatus)], figures: [['送审金额(元)', 'SentAmount', money()]] },
 *     { title: '业务信息', rows: [['项目名称', 'ProjectInfo.Name'], ['是否中标', 'IsWinningBid', flag], ['备注', 'Remark', 'rich']] },
 *     { title: '关联附件', files: 'AnnexFile' }
 *   ]
 *
 * A part of a block that the record has nothing for is left out; a row keeps its label.
 */
import type { Component } from 'vue'
import { formatRelativeTime } from '@/common/dates'
import { type Codec, text } from '@/entities/codecs'
import type { RecordOf } from '@/entities/entity'
import { parseList, parseRecord } from '@/entities/json'
import type { PageContext } from '../pageContext'

/** A field, "ProjectInfo.Name" for one inside another, or what is made of the record. */
export type From<R> = Path<R> | ((record: R) => unknown)
/** An entity tells all fields of its records, so that a misspelt one doesn't compile; an answer of the server may hold others. */
type Path<R> = R extends RecordOf<object> ? (keyof R & string) | `${keyof R & string}.${string}` : string
/** How a value is shown: by its kind, as cleaned markup, as files, or by a component that takes the `record`. */
export type As<R> = Codec<unknown> | 'rich' | 'files' | Component<{ record: R }>

export type DisplayField<R> = [label: string, from: From<R>, as?: As<R>, more?: More<R>]
interface More<R> {
  /** The value is long, and stands under its label. */
  below?: boolean
  /** A note under the row. */
  tip?: string
  /** The label goes too where there is no value. */
  hideIfEmpty?: boolean
  /** The value leads further. */
  go?(record: R, at: PageContext): unknown
}

/** A fact whose value is long, and stands under its label. */
export const longField = <R>(label: string, from: From<R>, as?: As<R>): DisplayField<R> => [label, from, as, { below: true }]

/** The record's remark, where there is one. */
export const remark = <R>(from: From<R>): DisplayField<R> => ['备注', from, undefined, { below: true, hideIfEmpty: true }]

/** A fact whose label goes too where there is no value. */
export const hideIfEmpty = <R>(label: string, from: From<R>, as?: As<R>): DisplayField<R> => [label, from, as, { hideIfEmpty: true }]

/** The creator of a record, with the time: "今天09:30". */
export const addedBy: [name: 'CreatedUserInfo', role: (record: UntypedRecord) => string] = [
  'CreatedUserInfo',
  ({ CreatedTime }) => formatRelativeTime(CreatedTime)
]

/** Everything in one block stands in one card, in this order. */
export interface Block<R> {
  title?: string | ((record: R) => string)
  when?(record: R): unknown
  /** Stands also where it has no files and no markup, and says so. */
  always?: boolean
  /** The record's name, large, with its state beside it. First in the first block. */
  subject?: From<R>
  state?: [from: From<R>, as?: Codec<unknown>]
  /** Texts by which the user decides whether to open a card, in two lines at most: "¥23,860,000.00 · 启辰舞台设备有限公司". */
  gist?: From<R>[]
  /** A person's name and role; the figures stand at the right. On a card, the creator of its record comes last. */
  who?: [name: From<R>, role?: From<R>]
  /** Numbers to read at a glance, each under its name. */
  figures?: DisplayField<R>[]
  /** Amounts, each with a bar, the largest a full one: where the bars get shorter, something waits. */
  shares?: DisplayField<R>[]
  /** Short values, two in a row, each under its name. */
  cells?: DisplayField<R>[]
  /** Labels with their values. */
  rows?: DisplayField<R>[]
  /** Markup, cleaned. */
  rich?: From<R>
  files?: From<R>
  /** A list of documents or the like: names at the left, with what is `below` quiet under them, short values at the right. */
  table?: From<R>
  /** Of the table. A tap on a line shows all of them. */
  columns?: DisplayField<UntypedRecord>[]
  /** Lines with others under them are closed at first. */
  closed?: boolean
  /** A quiet card for each of the records that the record holds. */
  each?: From<R>
  blocks?: Block<UntypedRecord>[]
  /** A component for anything else; takes `record`. */
  part?: Component<{ record: R }>
}

/** A record inside another one, of which no type is known. */
// biome-ignore lint/suspicious/noExplicitAny: its fields are named by the blocks, which tell how each is read
export type UntypedRecord = any

/** The kinds of a record's own fields, for facts that name none. */
export type Kinds = Record<string, Codec<unknown>>

const isKind = (as: unknown): as is Codec<unknown> => typeof as === 'object' && as !== null && 'read' in as && 'show' in as

/** The value of a record at a path. JSON text on the way is parsed. */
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
/** Tells the author, once for each fault. */
function warn(fault: string): void {
  if (!warned.has(fault)) console.warn(fault)
  warned.add(fault)
}

/** A value as one line of text, with the kind that reads it. */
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
/** Some facts are only told where there is a value. */
export const isVisible = <R>(record: R, [, from, , more]: DisplayField<R>): boolean => !more?.hideIfEmpty || isFilled(valueAt(record, from))

/** Records inside a record, or nothing. */
export const recordsAt = <R>(record: R, from: From<R>): UntypedRecord[] => parseList(valueAt(record, from))

/** Whether a block has anything to say of the record. */
export function hasContent<R>(
  record: R,
  { when, files, rich, subject, gist, who, figures, shares, cells, rows, table, each, part, always }: Block<R>
): boolean {
  if (when && !when(record)) return false
  if (always || subject || gist || who || figures || shares || cells || table || each || part) return true
  if (rows?.some(fact => isVisible(record, fact))) return true
  return Boolean((files && parseList(valueAt(record, files)).length) || (rich && valueAt(record, rich)))
}

/** The rows of blocks as labels and texts, as approvers read them first. */
export const summary = <R>(record: R, facts: readonly DisplayField<R>[], kinds?: Kinds): Record<string, string> =>
  Object.fromEntries(
    facts.filter(fact => isVisible(record, fact)).map(([label, from, as]) => [label, display(record, from, as, kinds).text])
  )
