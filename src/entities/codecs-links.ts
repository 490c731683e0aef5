import { type Codec, codec, idOf, isRecord, json, list, nameOf, plain, type RawRecord } from './codec'
import type { Person } from './user'

/** People or units, selected or typed. */
export const people: Codec<Person[]> = codec(
  'people',
  raw =>
    list(raw).flatMap(one => {
      const UserName = plain(one)
      return UserName ? [{ UserID: plain(isRecord(one) ? idOf(one) : one), UserName }] : []
    }),
  value => json(value.map(({ UserID, UserName }) => ({ UserID, UserName }))),
  value => value.map(person => person.UserName).join('，')
)

const nobody: Person = { UserID: '', UserName: '' }
const firstOf = (raw: unknown): Person => people.read(raw)[0] ?? { ...nobody }
const ownName = ({ UserName }: Person) => UserName

/** One person, unit or record, such as the creator of a record. */
export const person: Codec<Person> = codec(
  'person',
  firstOf,
  ({ UserID, UserName }) => (UserName ? json({ UserID, UserName }) : null),
  ownName
)

/** One person, unit or record, stored as its name. With `idField`, its ID is stored in that field. */
export const named = (idField?: string): Codec<Person> =>
  codec(
    'named',
    (raw, record) =>
      typeof raw === 'object' && raw ? firstOf(raw) : { UserID: plain(idField && record?.[idField]), UserName: plain(raw) },
    ({ UserName }) => UserName || null,
    ownName,
    ({ UserID }) => (idField ? { [idField]: UserID || null } : {})
  )

/** One person, unit or record, stored as an object with ID and name. With `idField`, its ID is also stored in that field. */
export const related = (idField?: string): Codec<Person> =>
  codec(
    'related',
    (raw, record) => {
      const [one] = list(raw)
      if (isRecord(one)) return { UserID: plain(idOf(one)), UserName: plain(nameOf(one)) }
      return raw || !idField ? firstOf(raw) : { ...nobody, UserID: plain(record?.[idField]) }
    },
    ({ UserID: ID, UserName: Name }) => (ID ? { ID, Name } : null),
    ownName,
    ({ UserID }) => (idField ? { [idField]: UserID || null } : {})
  )

/** Lines of text: labels, or the steps of a record. */
export const lines: Codec<string[]> = codec(
  'lines',
  raw => list(raw).map(plain).filter(Boolean),
  json,
  value => value.join('，')
)

export interface Label {
  valueCode: string
  valueName: string
}

/** Texts that are selected from a list or typed, in the format of the pickers. Stored as a list of texts. */
export const labels: Codec<Label[]> = codec(
  'labels',
  raw => lines.read(raw).map(word => ({ valueCode: word, valueName: word })),
  value => json(value.map(({ valueName }) => valueName)),
  value => value.map(({ valueName }) => valueName).join('，')
)

/** Options of which the record stores only the codes. Their names come from the picker's list. */
export const keys: Codec<Label[]> = codec(
  'keys',
  raw =>
    list(raw)
      .map(one => (isRecord(one) ? { valueCode: plain(idOf(one)), valueName: plain(one) } : { valueCode: plain(one), valueName: '' }))
      .filter(({ valueCode }) => valueCode),
  value => json(value.map(({ valueCode }) => valueCode)),
  labels.show
)

/** Linked records, in the format of the pickers. Stored as objects with ID and name. */
export const links: Codec<Label[]> = codec(
  'links',
  raw =>
    [raw].flat().flatMap(one => {
      const { ID, Name, valueCode = ID, valueName = Name } = Object(one) as RawRecord
      return valueCode ? [{ valueCode: plain(valueCode), valueName: plain(valueName) }] : []
    }),
  value => value.map(({ valueCode: ID, valueName: Name }) => ({ ID, Name })),
  labels.show
)

/** A single linked record, read as a list with at most one entry. */
export const link: Codec<Label[]> = {
  ...codec('link', links.read, value => [links.write(value)].flat()[0] ?? null, links.show),
  isSingle: true
}
