/**
 * Reads the display fields of a record as texts. What its approvers read is defined beside its entity, as a list of such fields: the app
 * makes the summary from it when the approval starts, and the local server from the stored record.
 *
 *   export const sideStationSummary: SummaryField<SideStation>[] = [['工程名称', 'Name'], ['监理人员', 'Supervisor']]
 */
import { type Codec, text } from './codecs'
import type { Entity, RecordOf } from './entity'
import { parseRecord } from './json'

/** A field, the path of a nested field such as "ProjectInfo.Name", or a function that computes the value. */
export type From<R> = Path<R> | ((record: R) => unknown)
/** Records of an entity have known fields, so a misspelt one doesn't compile. Other records can have any field. */
type Path<R> = R extends RecordOf<object> ? (keyof R & string) | `${keyof R & string}.${string}` : string

/** A label, the source of its value, and the codec that formats it: by default that of the field. */
export type SummaryField<R> = [label: string, from: From<R>, as?: Codec<unknown>, more?: { hideIfEmpty?: boolean }]

/** The codecs of a record's fields, for display fields that name none. */
export type Codecs = Record<string, Codec<unknown>>

const isCodec = (as: unknown): as is Codec<unknown> => typeof as === 'object' && as !== null && 'read' in as && 'show' in as

/** False on the server, which has no such variable unless Vite runs it. */
const isDevelopment = import.meta.env?.DEV

const warned = new Set<string>()
/** Logs each mistake in a page's description once. */
function warn(fault: string): void {
  if (!warned.has(fault)) console.warn(fault)
  warned.add(fault)
}

/** Returns the value at a path of a record. Parses JSON strings on the path. */
export function valueAt<R>(record: R, from: From<R>): unknown {
  if (typeof from === 'function') return from(record)
  let at: unknown = record
  for (const key of from.split('.')) {
    const one = parseRecord(at)
    if (isDevelopment && one?.ID && !(key in one)) warn(`No record has "${from}"`)
    at = one?.[key]
  }
  return at
}

/** Returns a value as one line of text, with the codec that reads it. Anything else than a codec in `as` is ignored. */
export function display<R>(
  record: R,
  from: From<R>,
  as?: unknown,
  codecs: Codecs = {}
): { text: string; value: unknown; codec: Codec<unknown> } {
  const raw = valueAt(record, from)
  const codec = ((isCodec(as) ? as : typeof from === 'string' && codecs[from]) || text) as Codec<unknown>
  const value = codec.read(raw, parseRecord(record))
  const line = codec.show(value)
  if (isDevelopment && typeof from === 'string' && line.includes('[object')) warn(`"${from}" is no text: it needs a codec that reads it`)
  return { text: line, value, codec }
}

const isFilled = (value: unknown) => (Array.isArray(value) ? value.length > 0 : ![undefined, null, '', '[]'].includes(value as string))
/** Whether a display field is shown for this record. */
export const isVisible = <R>(
  record: R,
  [, from, , more]: readonly [string, From<R>, as?: unknown, more?: { hideIfEmpty?: boolean }]
): boolean => !more?.hideIfEmpty || isFilled(valueAt(record, from))

/** Returns the summary that approvers read: texts by their labels. */
export const summarize = <F>(
  { fields }: Entity<F>,
  record: RecordOf<F>,
  summary: readonly SummaryField<RecordOf<F>>[]
): Record<string, string> =>
  Object.fromEntries(
    summary.filter(field => isVisible(record, field)).map(([label, from, as]) => [label, display(record, from, as, fields as Codecs).text])
  )

/** Returns the function that reads the summary of a record as the server stores and sends it. */
export const readSummary =
  <F>(entity: Entity<F>, summary: readonly SummaryField<RecordOf<F>>[]) =>
  (raw: object): Record<string, string> =>
    summarize(entity, entity.read(raw), summary)

/** Whether the record is filed in the project's documents. */
export const archiveState = ['归档状态', ({ IsArchive }: RecordOf<object>) => (IsArchive ? '已归档' : '未归档')] satisfies SummaryField<
  RecordOf<object>
>
