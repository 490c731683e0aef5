/**
 * Merges an edited record three ways: as the form opened it, as the user left it, and as the server stores it now.
 * What the user didn't change stays as another user has saved it meanwhile. Lists are merged entry by entry, so that
 * both users keep what they added, and what either of them removed stays removed.
 */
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

/** An entry of a list in the three versions. A version that doesn't contain the entry has no property here. */
interface Entry {
  opened?: unknown
  typed?: unknown
  stored?: unknown
}

/** Returns the ID of an entry. Rows, files, people and options have it in different fields. New rows have none. */
const idOf = (entry: unknown) => isRecord(entry) && [entry.ID, entry.FileID, entry.UserID, entry.valueCode].find(id => !isEmpty(id))

const isBlank = (value: unknown): boolean => isEmpty(value) || (isRecord(value) && Object.values(value).every(isBlank))

/** Whether `stored` is what the server made of a new entry. It may have filled in further fields. */
const isMadeOf = (stored: unknown, sent: unknown) => {
  if (!isRecord(stored) || !isRecord(sent)) return isSame(stored, sent)
  const filled = Object.entries(sent).filter(([, value]) => !isBlank(value))
  return !idOf(sent) && filled.length > 0 && filled.every(([key, value]) => isSame(value, stored[key]))
}

/** Matches the entries of the three versions. Returns those that the user sees (`mine`), and those that are stored now (`theirs`). */
function matchEntries(opened: unknown[], typed: unknown[], stored: unknown[]): { all: Entry[]; mine: Entry[]; theirs: Entry[] } {
  const all: Entry[] = opened.map(entry => ({ opened: entry }))

  /** Assigns the values of one version to the entries that they belong to, and adds entries for new values. Keeps the version's order. */
  function addVersion(version: 'typed' | 'stored', list: unknown[]): Entry[] {
    const found = new Map<number, Entry>()
    const isFree = (entry: Entry) => !(version in entry)
    const assignWhere = (matches: (entry: Entry, value: unknown, index: number) => unknown) => {
      for (const [index, value] of list.entries()) {
        const entry = found.has(index) ? undefined : all.find(one => isFree(one) && matches(one, value, index))
        if (entry) found.set(index, Object.assign(entry, { [version]: value }))
      }
    }
    const versionsOf = ({ opened, typed }: Entry) => [opened, typed].filter(one => one !== undefined)
    assignWhere((entry, value) => idOf(value) && versionsOf(entry).some(one => idOf(one) === idOf(value)))
    assignWhere((entry, value) => versionsOf(entry).some(one => isMadeOf(value, one)))
    // An edited entry without an ID is matched by its position.
    assignWhere((entry, value, index) => !idOf(value) && entry === all[index] && index < opened.length && !idOf(entry.opened))
    return list.map((value, index) => {
      const entry = found.get(index) ?? { [version]: value }
      if (!found.has(index)) all.push(entry)
      return entry
    })
  }
  const mine = addVersion('typed', typed)
  const theirs = addVersion('stored', stored)
  return { all, mine, theirs }
}

/** Whether neither user has removed the entry. */
const isKept = (entry: Entry) => !('opened' in entry) || ('typed' in entry && 'stored' in entry)

/** Returns the kept entries in the user's order if the user has changed it, otherwise in the stored order. */
function mergeOrder({ all, mine, theirs }: ReturnType<typeof matchEntries>): Entry[] {
  const earlier = mine.filter(entry => 'opened' in entry && isKept(entry)).map(entry => all.indexOf(entry))
  const hasUserReordered = earlier.some((index, i) => index < (earlier[i - 1] ?? 0))
  const [first, second] = hasUserReordered ? [mine, theirs] : [theirs, mine]
  const merged = first.filter(isKept)
  // Inserts the entries that only the other list has, each before its successor. Starts at the end, so that the successor is already there.
  for (const [index, entry] of [...second.entries()].toReversed()) {
    if (!isKept(entry) || merged.includes(entry)) continue
    const next = second.slice(index + 1).find(other => merged.includes(other))
    merged.splice(next ? merged.indexOf(next) : merged.length, 0, entry)
  }
  return merged
}

function mergeEntry(entry: Entry): unknown {
  if (!('stored' in entry)) return entry.typed
  if (!('typed' in entry)) return entry.stored
  const { opened = {}, typed, stored } = entry
  return isRecord(opened) && isRecord(typed) && isRecord(stored)
    ? { ...stored, ...merge({}, opened, typed, stored) }
    : mergeValue(undefined, opened, typed, stored)
}

const mergeLists = (opened: unknown[], typed: unknown[], stored: unknown[]): unknown[] =>
  mergeOrder(matchEntries(opened, typed, stored)).map(mergeEntry)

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
