/**
 * Merges an edited record three ways: as the form opened it, as the user left it, and as the server stores it now.
 * What the user didn't change stays as another user has saved it meanwhile. Lists are merged entry by entry, so that
 * both users keep what they added, and what either of them removed stays removed.
 */
import { noGuid } from '@/utils/where'
import { type Codec, type Fields, isRecord, type RawRecord } from './codec'

const isEmpty = (value: unknown) => value === undefined || value === null || value === '' || value === noGuid

/** The same text for equal values, whatever the order of their keys. A missing field equals an empty one. */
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

/** One entry of a list in the three versions; a version that lacks it has no value. */
interface Entry {
  opened?: unknown
  typed?: unknown
  stored?: unknown
}

/** Rows and records, files, people and options each have their ID in another field. New rows have none. */
const idOf = (entry: unknown) => isRecord(entry) && [entry.ID, entry.FileID, entry.UserID, entry.valueCode].find(id => !isEmpty(id))

const isBlank = (value: unknown): boolean => isEmpty(value) || (isRecord(value) && Object.values(value).every(isBlank))

/** Whether `stored` is what the server made of a new entry. It may have filled in further fields. */
const isMadeOf = (stored: unknown, sent: unknown) => {
  if (!isRecord(stored) || !isRecord(sent)) return isSame(stored, sent)
  const filled = Object.entries(sent).filter(([, value]) => !isBlank(value))
  return !idOf(sent) && filled.length > 0 && filled.every(([key, value]) => isSame(value, stored[key]))
}

function mergeLists(opened: unknown[], typed: unknown[], stored: unknown[]): unknown[] {
  const known: Entry[] = opened.map(entry => ({ opened: entry }))

  /** Finds the entries of one version among the known ones, and adds the others. Returns them in the order of the version. */
  function place(version: 'typed' | 'stored', list: unknown[]): Entry[] {
    const found = new Map<number, Entry>()
    const isFree = (entry: Entry) => !(version in entry)
    const match = (matches: (entry: Entry, value: unknown, at: number) => unknown) => {
      for (const [at, value] of list.entries()) {
        const entry = found.has(at) ? undefined : known.find(one => isFree(one) && matches(one, value, at))
        if (entry) found.set(at, Object.assign(entry, { [version]: value }))
      }
    }
    const versionsOf = ({ opened, typed }: Entry) => [opened, typed].filter(one => one !== undefined)
    match((entry, value) => idOf(value) && versionsOf(entry).some(one => idOf(one) === idOf(value)))
    match((entry, value) => versionsOf(entry).some(one => isMadeOf(value, one)))
    // An entry without an ID that was changed is still in its place.
    match((entry, value, at) => !idOf(value) && entry === known[at] && at < opened.length && !idOf(entry.opened))
    return list.map((value, at) => {
      const entry = found.get(at) ?? { [version]: value }
      if (!found.has(at)) known.push(entry)
      return entry
    })
  }
  const mine = place('typed', typed)
  const theirs = place('stored', stored)

  const isLeft = (entry: Entry) => !('opened' in entry) || ('typed' in entry && 'stored' in entry)
  const orderIn = (list: Entry[]) => list.filter(entry => 'opened' in entry && isLeft(entry)).map(entry => known.indexOf(entry))
  const moved = orderIn(mine).some((at, place, order) => at < (order[place - 1] ?? 0))
  const [first, second] = moved ? [mine, theirs] : [theirs, mine]
  const merged = first.filter(isLeft)
  // From the end, so that each new entry finds the one that follows it.
  for (const [at, entry] of [...second.entries()].toReversed()) {
    if (!isLeft(entry) || merged.includes(entry)) continue
    const next = second.slice(at + 1).find(other => merged.includes(other))
    merged.splice(next ? merged.indexOf(next) : merged.length, 0, entry)
  }
  return merged.map(entry => {
    if (!('stored' in entry)) return entry.typed
    if (!('typed' in entry)) return entry.stored
    const { opened = {}, typed, stored } = entry
    return isRecord(opened) && isRecord(typed) && isRecord(stored)
      ? { ...stored, ...merge({}, opened, typed, stored) }
      : mergeValue(undefined, opened, typed, stored)
  })
}

function mergeValue(codec: Codec<unknown> | undefined, opened: unknown, typed: unknown, stored: unknown): unknown {
  if (isSame(typed, opened)) return stored
  if (isSame(stored, opened) || codec?.isSingle || !Array.isArray(typed) || !Array.isArray(stored)) return typed
  return mergeLists(Array.isArray(opened) ? opened : [], typed, stored)
}

/** Returns the fields of `typed`, each as it is stored now, with the changes that lead from `opened` to `typed`. */
export function merge(fields: Fields, opened: RawRecord, typed: RawRecord, stored: RawRecord): RawRecord {
  return Object.fromEntries(Object.entries(typed).map(([key, value]) => [key, mergeValue(fields[key], opened[key], value, stored[key])]))
}

/**
 * The merges of one form, which may need several attempts. After a lost response the server may have stored the last
 * attempt: then the user's further changes count from there, and new rows aren't added twice.
 */
export function createMerge(fields: Fields, opened: RawRecord): (typed: RawRecord, stored: RawRecord) => RawRecord {
  let base = opened
  let attempt: RawRecord = {}
  return (typed, stored) => {
    // Merging an attempt again changes nothing once it is stored.
    const landed = Object.entries(attempt).filter(([key, value]) =>
      isSame(mergeValue(fields[key], base[key], value, stored[key]), stored[key])
    )
    base = { ...base, ...Object.fromEntries(landed) }
    attempt = typed
    return merge(fields, base, typed, stored)
  }
}
