/**
 * How a field of a record is read, written and shown. The server keeps people, files and lists as JSON text;
 * pages and forms work with the values themselves.
 */
import type { FileRecord } from './file'
import type { Person } from './user'

export interface Codec<T> {
  /** From what the server holds; nothing and broken text give an empty value. */
  read(held: unknown): T
  /** To what the server holds. */
  write(value: T): unknown
  /** As one line of text, for rows and summaries. */
  show(value: T): string
}

const codec = <T>(read: (held: unknown) => T, write: (value: T) => unknown, show: (value: T) => string): Codec<T> => ({ read, write, show })

const plain = (held: unknown): string => (held === null || held === undefined ? '' : String(held))
const same = <T>(value: T): T => value

export const text: Codec<string> = codec(plain, same, same)
/** A text or an ID that is `null` where there is none: so filters ask for it. */
export const optional: Codec<string> = codec(plain, value => value || null, same)

/** A number that may be missing. */
export const number: Codec<number | undefined> = codec(
  held => (held === null || held === undefined || held === '' || Number.isNaN(Number(held)) ? undefined : Number(held)),
  value => value ?? null,
  value => (value === undefined ? '' : String(value))
)

export const flag: Codec<boolean> = codec(
  held => held === true || held === 'true' || held === 1,
  same,
  value => (value ? '是' : '否')
)

/** A moment, of which the first characters of "YYYY-MM-DD HH:mm" matter. */
const moment = (length: number) => (held: unknown) => plain(held).replace('T', ' ').slice(0, length)
export const day: Codec<string> = codec(moment(10), value => value || null, same)
export const minute: Codec<string> = codec(moment(16), value => value || null, same)

function list(held: unknown): unknown[] {
  if (Array.isArray(held)) return held
  try {
    const parsed: unknown = typeof held === 'string' && held ? JSON.parse(held) : []
    return Array.isArray(parsed) ? parsed : [parsed]
  } catch {
    // A name that was typed before people were picked from a list.
    return [held]
  }
}
const json = (value: unknown): string => JSON.stringify(value)

/** People or units, picked or typed. */
export const people: Codec<Person[]> = codec(
  held =>
    list(held).flatMap(one => {
      const { UserID, UserName, ID, Name } = (typeof one === 'object' ? one : { UserID: one, UserName: one }) as Record<string, unknown>
      const name = plain(UserName) || plain(Name)
      return name ? [{ UserID: plain(UserID) || plain(ID), UserName: name }] : []
    }),
  value => json(value.map(({ UserID, UserName }) => ({ UserID, UserName }))),
  value => value.map(person => person.UserName).join('，')
)

/** One person, such as the creator of a record. */
export const person: Codec<Person> = codec(
  held => people.read(held)[0] ?? { UserID: '', UserName: '' },
  ({ UserID, UserName }) => json({ UserID, UserName }),
  value => value.UserName
)

export const files: Codec<FileRecord[]> = codec(
  held => list(held) as FileRecord[],
  json,
  value => value.map(file => file.FileName).join('，')
)

/** Lines of text: labels, or the steps of a record. */
export const lines: Codec<string[]> = codec(
  held => list(held).map(plain).filter(Boolean),
  json,
  value => value.join(',')
)

interface Label {
  valueCode: string
  valueName: string
}

/** Words chosen from a list or typed, as the picker that offers them names them. */
export const labels: Codec<Label[]> = codec(
  held =>
    lines
      .read(list(held).map(one => (one instanceof Object ? (one as Label).valueName : one)))
      .map(word => ({ valueCode: word, valueName: word })),
  value => json(value.map(({ valueName }) => valueName)),
  value => value.map(({ valueName }) => valueName).join(',')
)

/** A number that stands for one of some texts. */
export const codes = (texts: readonly string[]): Codec<number | undefined> =>
  codec(number.read, number.write, value => (value === undefined ? '' : (texts[value] ?? '')))

/** The same, as the text itself: for forms that offer the texts. */
export const choice = (texts: readonly string[]): Codec<string> =>
  codec(
    held => texts[number.read(held) ?? -1] ?? (texts.includes(plain(held)) ? plain(held) : ''),
    value => (texts.includes(value) ? texts.indexOf(value) : null),
    same
  )

/** Records that a record is linked to, as the picker that offers them names them. */
export const links: Codec<Label[]> = codec(
  held =>
    [held].flat().flatMap(one => {
      const { ID, Name, valueCode = ID, valueName = Name } = Object(one) as Record<string, unknown>
      return valueCode ? [{ valueCode: plain(valueCode), valueName: plain(valueName) }] : []
    }),
  value => value.map(({ valueCode: ID, valueName: Name }) => ({ ID, Name })),
  labels.show
)

/** Of such records one. */
export const link: Codec<Label[]> = codec(links.read, value => [links.write(value)].flat()[0] ?? null, links.show)
