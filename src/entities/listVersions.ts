/** Compares the versions of a list: which entries are the same, and which has a user changed? merge.ts explains the rules. */
import { noGuid } from '@/utils/where'
import { type Codec, type Fields, isRecord, type RawRecord } from './codec'

const isEmpty = (value: unknown) => value === undefined || value === null || value === '' || value === noGuid

/** Returns the same text for equal values, regardless of the order of their keys. A missing field equals an empty one. */
const textOf = (value: unknown): string =>
  JSON.stringify(value, (_, part) => {
    if (!isRecord(part)) return isEmpty(part) ? null : part
    return Object.fromEntries(
      Object.entries(part)
        .filter(([, field]) => !isEmpty(field))
        .toSorted(([a], [b]) => (a < b ? -1 : 1))
    )
  }) ?? 'null'
export const isSame = (a: unknown, b: unknown) => a === b || textOf(a) === textOf(b)

/** Returns the ID of an entry. Rows, files, people and options have it in different fields. New rows have none. */
const idOf = (entry: unknown) =>
  isRecord(entry) ? [entry.ID, entry.FileID, entry.UserID, entry.valueCode].find(id => !isEmpty(id)) : undefined

const isBlank = (value: unknown): boolean => isEmpty(value) || (typeof value === 'object' && Object.values(value ?? {}).every(isBlank))

/** Returns the values of an entry that a user has entered. A text counts as an entry with a single value. */
const enteredIn = (entry: unknown, fields: Fields = {}): RawRecord =>
  Object.fromEntries(
    Object.entries(isRecord(entry) ? entry : { entry }).filter(([key, value]) => !isBlank(value) && !fields[key]?.isDerived)
  )

/** Whether a user has entered the same in both versions of a value. */
export function isUnchanged(codec: Pick<Codec<unknown>, 'fields'> | undefined, a: unknown, b: unknown): boolean {
  const fields = codec?.fields
  const entered = (value: unknown) => (Array.isArray(value) ? value.map(entry => enteredIn(entry, fields)) : value)
  return isSame(a, b) || Boolean(fields && isSame(entered(a), entered(b)))
}

/**
 * Whether a user has edited an entry. Fields that it didn't have before don't count: pickers return more of a person than is stored. Nor do
 * empty ones that the server has filled in when it stored a new row.
 */
export function isEdited(fields: Fields | undefined, before: unknown, now: unknown): boolean {
  if (!isRecord(before) || !isRecord(now)) return !isSame(before, now)
  const wasNew = isEmpty(before.ID) && !isEmpty(now.ID)
  const compared = Object.keys(fields ?? before).filter(key => key !== 'ID' && !fields?.[key]?.isDerived)
  return compared.some(key => !isSame(before[key], now[key]) && !(wasNew && isBlank(before[key])))
}

/** Returns the part of the values that the other entry has, too: from 0 to 1. */
function likeness(values: RawRecord, other: RawRecord): number {
  const keys = Object.keys(values)
  return keys.filter(key => isSame(values[key], other[key])).length / Math.max(keys.length, 1)
}

/** Whether both versions contain the same new entry: `stored` is what the server has made of it. */
export function isSameNew(fields: Fields | undefined, typed: unknown, stored: unknown): boolean {
  const id = idOf(typed)
  return id ? id === idOf(stored) : likeness(enteredIn(typed, fields), enteredIn(stored, fields)) === 1
}

/** Returns the index of each entry of `later` in `earlier`; `undefined` for new entries. */
export function findEarlier(fields: Fields | undefined, earlier: readonly unknown[], later: readonly unknown[]): (number | undefined)[] {
  const found: (number | undefined)[] = later.map(() => undefined)
  const free = new Set(earlier.keys())
  function assign(index: number, place: number | undefined): void {
    if (place !== undefined && found[index] === undefined && free.delete(place)) found[index] = place
  }

  const places = new Map(earlier.map((entry, place) => [idOf(entry), place]))
  for (const [index, entry] of later.entries()) if (idOf(entry)) assign(index, places.get(idOf(entry)))

  const anonymous = earlier.flatMap((entry, place) => (idOf(entry) ? [] : [{ place, entered: enteredIn(entry, fields) }]))
  if (!anonymous.length) return found
  const pairs = later.flatMap((entry, index) => {
    const entered = enteredIn(entry, fields)
    return anonymous.map(one => {
      // Many entries have a zero, so it doesn't distinguish them.
      const values = Object.fromEntries(Object.entries(one.entered).filter(([, value]) => value))
      return { index, place: one.place, alike: likeness(values, entered), distance: Math.abs(index - one.place) }
    })
  })
  const alike = pairs.filter(pair => pair.alike >= 0.5).toSorted((a, b) => b.alike - a.alike || a.distance - b.distance)
  for (const { index, place } of alike) assign(index, place)

  for (const { place } of anonymous.filter(({ entered }) => Object.keys(entered).length < 2)) {
    // Behind the same entry as before. The first one stays the first.
    const previous = place ? found.indexOf(place - 1) : -1
    const index = previous + 1
    if ((previous >= 0 || !place) && index < later.length && !idOf(later[index])) assign(index, place)
  }
  return found
}
