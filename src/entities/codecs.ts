import { type Codec, codec, type Fields, isRecord, json, list, plain, readFields, same, type ValueOf, writeFields } from './codec'
import type { FileRecord } from './file'
import { toLine } from './markup'
import { grouped, toNumber } from './numbers'

export { type Codec, type Fields, idOf, nameOf, readFields, type ValueOf, writeFields } from './codec'
export * from './codecs-links'

export const text: Codec<string> = codec('text', plain, same, same)
/** A phone number. Details show it with a button that calls it. */
export const phone: Codec<string> = codec('phone', plain, same, same)
/** A mail address. Details show it with a button that writes to it. */
export const email: Codec<string> = codec('email', plain, same, same)
/** Rich text, stored as markup. Its form field is a `textArea` with `rich`. */
export const markup: Codec<string> = codec('markup', plain, same, toLine)
/** A text or an ID. An empty one is stored as `null`, which filters can query. */
export const optional: Codec<string> = codec('optional', plain, value => value || null, same)

/** A number that may be missing. */
const numeric = (name: string, show: (value: number) => string): Codec<number | undefined> =>
  codec(
    name,
    toNumber,
    value => value ?? null,
    value => (value === undefined ? '' : show(value))
  )
export const number = numeric('number', String)
/** A number that the form or the server calculates, such as that of a row. */
export const derived: Codec<number | undefined> = { ...number, isDerived: true }
/** An amount: "1,234.50". */
export const money = (decimals = 2) => numeric('money', value => grouped(value, decimals))
/** An amount for which some servers store 0 until it is entered. */
export const enteredMoney: Codec<number | undefined> = { ...money(), show: value => (value ? grouped(value, 2) : '') }
/** A unit price, with all its decimals: "0.125". */
export const price = numeric('price', value => grouped(value, Math.max(2, String(value).split('.')[1]?.length ?? 0)))
/** A measure or a rate with a fixed number of decimals. */
export const fixed = (decimals = 2) => numeric('fixed', value => grouped(value, decimals))
/** Stored in per cent: 12.5 is "12.5%". */
export const percent = numeric('percent', value => `${value}%`)
/** Stored as a part of one: 0.125 is "12.5%". */
export const share = (decimals = 2) => numeric('share', value => `${Number((value * 100).toFixed(decimals))}%`)
/** The same with two decimals, as "12.50%". The label may contain the sign instead. */
export const fixedShare = (sign = '%') => numeric('share', value => grouped(value * 100, 2) + sign)

export const flag: Codec<boolean> = codec(
  'flag',
  raw => raw === true || raw === 'true' || raw === 1,
  same,
  value => (value ? '是' : '否')
)

/** Returns the result of a formula for its readers: 是 or 否 for a condition, which may be stored as text. Other results stay unchanged. */
export const showResult = (value: unknown): unknown => (/^(true|false)$/.test(String(value)) ? flag.show(flag.read(value)) : value)

/** A date-time string, cut to the first `length` characters of "YYYY-MM-DD HH:mm". Text in any other format is kept unchanged. */
const moment = (name: string, length: number): Codec<string> =>
  codec(
    name,
    raw => plain(raw).replace(/^\d{4}\D\d\d\D\d\d[T ]\d+:.*$/, time => time.replace('T', ' ').slice(0, length)),
    optional.write,
    same
  )
export const day = moment('day', 10)
export const dateTime = moment('minute', 16)

/** Returns a period as text. If one of its days is missing, the text still tells which: "2027-01-05 起", or "至 2027-01-05". */
export function formatPeriod(from: string, to: string): string {
  if (!to) return from && `${from} 起`
  return `${from} 至 ${to}`.trim()
}

/** Returns lines of text with their numbers. */
export const numberLines = (lines: readonly string[]): string => lines.map((line, i) => `${i + 1}. ${line}`).join('\n')

/** A period of days. Its end is stored in a second field. */
export const days = (endField: string): Codec<{ from: string; to: string }> =>
  codec(
    'days',
    (raw, record) =>
      isRecord(raw) ? { from: day.read(raw.from), to: day.read(raw.to) } : { from: day.read(raw), to: day.read(record?.[endField]) },
    ({ from }) => day.write(from),
    ({ from, to }) => formatPeriod(from, to),
    ({ to }) => ({ [endField]: day.write(to) })
  )

export const files: Codec<FileRecord[]> = codec(
  'files',
  raw => list(raw).filter(isRecord) as unknown as FileRecord[],
  json,
  value => value.map(file => file.FileName).join('，')
)

/** An index into a list of texts. */
export const codes = (texts: readonly string[]): Codec<number | undefined> => numeric('codes', value => texts[value] ?? '')

/** Also stored as an index, but read as the text itself, for forms that offer the texts as choices. */
export const choice = (texts: readonly string[]): Codec<string> =>
  codec(
    'choice',
    raw => (typeof raw === 'string' && texts.includes(raw) ? raw : (texts[toNumber(raw) ?? -1] ?? '')),
    value => (texts.includes(value) ? texts.indexOf(value) : null),
    same
  )

/** A list of nested records. The server stores it as JSON text or as a list. */
export const rows = <F extends Fields>(fields: F, as: 'text' | 'list' = 'text'): Codec<{ [K in keyof F]: ValueOf<F[K]> }[]> => ({
  ...codec(
    'rows',
    raw =>
      list(raw)
        .filter(isRecord)
        .map(row => readFields(fields, row) as { [K in keyof F]: ValueOf<F[K]> }),
    value => {
      const written = value.map(row => writeFields(fields, row))
      return as === 'text' ? json(written) : written
    },
    value =>
      value
        .map(row =>
          Object.entries(fields)
            .map(([key, { show }]) => show(row[key]))
            .filter(Boolean)
            .join(' ')
        )
        .join('，')
  ),
  fields
})
