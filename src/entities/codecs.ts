/**
 * How a field of a record is read, written and shown. The server keeps people, files and lists as JSON text;
 * pages and forms work with the values themselves. What was read can be read again: a form gives back what it was given.
 */
import type { FileRecord } from './file'
import { grouped, toNumber } from './numbers'
import type { Person } from './user'

type Held = Record<string, unknown>

export interface Codec<T> {
  /** What its author is told of it. */
  name?: string
  /** From what the server holds; nothing and broken text give an empty value. `record` is all that the field stands in. */
  read(held: unknown, record?: Held): T
  /** To what the server holds. */
  write(value: T): unknown
  /** What the server holds of the value in other fields. */
  beside?(value: T): Held
  /** As one line of text, for rows and summaries. */
  show(value: T): string
}
export type Fields = Record<string, Codec<unknown>>
export type ValueOf<C> = C extends { read(held: unknown): infer T } ? T : never

const codec = <T>(
  name: string,
  read: Codec<T>['read'],
  write: (value: T) => unknown,
  show: (value: T) => string,
  beside?: (value: T) => Held
): Codec<T> => ({ name, read, write, show, ...(beside && { beside }) })

const same = <T>(value: T): T => value
const json = (value: unknown): string => JSON.stringify(value)
const isRecord = (value: unknown): value is Held => typeof value === 'object' && value !== null && !Array.isArray(value)

/** What a person, a record or an option is called, whoever names it. */
export const nameOf = ({ UserName, Name, valueName }: Held): unknown => UserName || Name || valueName
export const idOf = ({ UserID, ID, valueCode }: Held): unknown => UserID || ID || valueCode

/** Where a text is wanted, a thing stands for its name. */
function plain(held: unknown): string {
  if (Array.isArray(held)) return held.map(plain).join(',')
  return String((isRecord(held) ? nameOf(held) : held) ?? '')
}

export const text: Codec<string> = codec('text', plain, same, same)
/** A text or an ID that is `null` where there is none: so filters ask for it. */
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
/** An amount: "1,234.50". */
export const money = (decimals = 2) => numeric('money', value => grouped(value, decimals))
/** What one piece costs, with all its decimals: "0.125". */
export const price = numeric('money', value => grouped(value, Math.max(2, String(value).split('.')[1]?.length ?? 0)))
/** A measure or a rate, with as many decimals. */
export const fixed = (decimals = 2) => numeric('fixed', value => grouped(value, decimals))
/** Stored in per cent: 12.5 is "12.5%". */
export const percent = numeric('percent', value => `${value}%`)
/** Stored as a part of one: 0.125 is "12.5%". */
export const share = (decimals = 2) => numeric('share', value => `${Number((value * 100).toFixed(decimals))}%`)

export const flag: Codec<boolean> = codec(
  'flag',
  held => held === true || held === 'true' || held === 1,
  same,
  value => (value ? '是' : '否')
)

/** A moment, of which the first characters of "YYYY-MM-DD HH:mm" matter. What else was typed for it stays whole. */
const moment = (name: string, length: number): Codec<string> =>
  codec(
    name,
    held => plain(held).replace(/^\d{4}\D\d\d\D\d\d[T ]\d+:.*$/, time => time.replace('T', ' ').slice(0, length)),
    optional.write,
    same
  )
export const day = moment('day', 10)
export const minute = moment('minute', 16)

/** From one day to another, which stands in a field of its own. */
export const days = (endField: string): Codec<{ from: string; to: string }> =>
  codec(
    'days',
    (held, record) =>
      isRecord(held) ? { from: day.read(held.from), to: day.read(held.to) } : { from: day.read(held), to: day.read(record?.[endField]) },
    ({ from }) => day.write(from),
    ({ from, to }) => (from || to ? `${from} 至 ${to}`.trim() : ''),
    ({ to }) => ({ [endField]: day.write(to) })
  )

function list(held: unknown): unknown[] {
  if (typeof held !== 'string') return [held ?? []].flat()
  try {
    return [(held && JSON.parse(held)) || []].flat()
  } catch {
    // A name that was typed before people were picked from a list.
    return [held]
  }
}

/** People or units, picked or typed. */
export const people: Codec<Person[]> = codec(
  'people',
  held =>
    list(held).flatMap(one => {
      const UserName = plain(one)
      return UserName ? [{ UserID: plain(isRecord(one) ? idOf(one) : one), UserName }] : []
    }),
  value => json(value.map(({ UserID, UserName }) => ({ UserID, UserName }))),
  value => value.map(person => person.UserName).join('，')
)

const nobody: Person = { UserID: '', UserName: '' }
const firstOf = (held: unknown): Person => people.read(held)[0] ?? { ...nobody }
const ownName = ({ UserName }: Person) => UserName

/** One person, unit or record, such as the creator of a record. */
export const person: Codec<Person> = codec(
  'person',
  firstOf,
  ({ UserID, UserName }) => (UserName ? json({ UserID, UserName }) : null),
  ownName
)

/** The same, kept as a name, and perhaps as an ID in a field of its own. */
export const named = (idField?: string): Codec<Person> =>
  codec(
    'named',
    (held, record) =>
      typeof held === 'object' && held ? firstOf(held) : { UserID: plain(idField && record?.[idField]), UserName: plain(held) },
    ({ UserName }) => UserName || null,
    ownName,
    ({ UserID }) => (idField ? { [idField]: UserID || null } : {})
  )

/** The same, kept as the record itself, and perhaps as its ID in a field of its own. */
export const related = (idField?: string): Codec<Person> =>
  codec(
    'related',
    (held, record) => {
      const [one] = list(held)
      if (isRecord(one)) return { UserID: plain(idOf(one)), UserName: plain(nameOf(one)) }
      return held || !idField ? firstOf(held) : { ...nobody, UserID: plain(record?.[idField]) }
    },
    ({ UserID: ID, UserName: Name }) => (ID ? { ID, Name } : null),
    ownName,
    ({ UserID }) => (idField ? { [idField]: UserID || null } : {})
  )

export const files: Codec<FileRecord[]> = codec(
  'files',
  held => list(held).filter(isRecord) as unknown as FileRecord[],
  json,
  value => value.map(file => file.FileName).join('，')
)

/** Lines of text: labels, or the steps of a record. */
export const lines: Codec<string[]> = codec(
  'lines',
  held => list(held).map(plain).filter(Boolean),
  json,
  value => value.join('，')
)

interface Label {
  valueCode: string
  valueName: string
}

/** Words chosen from a list or typed, as the picker that offers them names them. */
export const labels: Codec<Label[]> = codec(
  'labels',
  held => lines.read(held).map(word => ({ valueCode: word, valueName: word })),
  value => json(value.map(({ valueName }) => valueName)),
  value => value.map(({ valueName }) => valueName).join('，')
)

/** Options of which the record keeps the codes alone; the picker that offers them knows their names. */
export const keys: Codec<Label[]> = codec(
  'keys',
  held =>
    list(held)
      .map(one => (isRecord(one) ? { valueCode: plain(idOf(one)), valueName: plain(one) } : { valueCode: plain(one), valueName: '' }))
      .filter(({ valueCode }) => valueCode),
  value => json(value.map(({ valueCode }) => valueCode)),
  labels.show
)

/** A number that stands for one of some texts. */
export const codes = (texts: readonly string[]): Codec<number | undefined> => numeric('codes', value => texts[value] ?? '')

/** The same, as the text itself: for forms that offer the texts. */
export const choice = (texts: readonly string[]): Codec<string> =>
  codec(
    'choice',
    held => (typeof held === 'string' && texts.includes(held) ? held : (texts[toNumber(held) ?? -1] ?? '')),
    value => (texts.includes(value) ? texts.indexOf(value) : null),
    same
  )

/** Records that a record is linked to, as the picker that offers them names them. */
export const links: Codec<Label[]> = codec(
  'links',
  held =>
    [held].flat().flatMap(one => {
      const { ID, Name, valueCode = ID, valueName = Name } = Object(one) as Held
      return valueCode ? [{ valueCode: plain(valueCode), valueName: plain(valueName) }] : []
    }),
  value => value.map(({ valueCode: ID, valueName: Name }) => ({ ID, Name })),
  labels.show
)

/** Of such records one. */
export const link: Codec<Label[]> = codec('link', links.read, value => [links.write(value)].flat()[0] ?? null, links.show)

/** The fields of a record that have a codec, all of them; the others stay as they are. */
export function readFields(fields: Fields, held: unknown): Held {
  const raw = { ...(held as Held) }
  return { ...raw, ...Object.fromEntries(Object.entries(fields).map(([key, { read }]) => [key, read(raw[key], raw)])) }
}

/** What the server holds of those fields that are there. */
export function writeFields(fields: Fields, record: Held): Held {
  const written = { ...record }
  for (const [key, { read, write, beside }] of Object.entries(fields)) {
    if (!(key in record)) continue
    const value = read(record[key], record)
    Object.assign(written, beside?.(value), { [key]: write(value) })
  }
  return written
}

/** Records within a record, each with fields of its own. They travel as JSON text, or as the list itself. */
export const rows = <F extends Fields>(fields: F, as: 'text' | 'list' = 'text'): Codec<{ [K in keyof F]: ValueOf<F[K]> }[]> =>
  codec(
    'rows',
    held =>
      list(held)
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
  )
