/**
 * Merges an edited record three ways: as the form opened it, as the user left it, and as the server stores it now.
 *
 * - What the user didn't change stays as another user has saved it meanwhile. Where both changed the same value, the user's counts.
 * - Lists are merged entry by entry, so that both users keep what they added. What one of them removed stays removed, unless the other one
 *   has edited it. If it was the user who removed it, the form shows the entry again, because the user hasn't seen that edit.
 * - Rows, and objects that contain lists, are merged field by field. Any other object is one value, such as a person or a place.
 * - Entries are matched by their ID. An entry without an ID is the one with which it shares most values, at least half of them. Only if it
 *   has a single value, its position counts.
 * - A new row has no ID until it is stored. It is recognised by the values that were sent, except for derived ones: the server calculates
 *   its own, or doesn't store them.
 * - Fields that `follow` another one, such as the instalments the payment type, are one value with it as soon as that one changes.
 */
import { type Codec, type Fields, isRecord, type RawRecord } from './codec'
import { parseList } from './json'
import { findEarlier, isEdited, isSame, isSameNew, isUnchanged } from './listVersions'

export { isSame }

type AnyCodec = Codec<unknown> | undefined

/** An entry of a list in the three versions. A version that doesn't contain the entry has no property here. */
interface Entry {
  opened?: unknown
  typed?: unknown
  stored?: unknown
}

/** The entries as they were opened, as the user sees them (`mine`), and as they are stored now (`theirs`). */
interface Entries {
  earlier: Entry[]
  mine: Entry[]
  theirs: Entry[]
}

/** Returns an entry as a new row. If another user has removed a row that this one has edited, the server has to add it again. */
function asNew(entry: unknown): unknown {
  if (!isRecord(entry)) return entry
  const { ID, Revision, ...row } = entry
  return row
}

function matchEntries(codec: AnyCodec, opened: unknown[], typed: unknown[], stored: unknown[]): Entries {
  const fields = codec?.fields
  const earlier: Entry[] = opened.map(entry => ({ opened: entry }))
  const typedPlaces = findEarlier(fields, opened, typed)
  const mine = typed.map((entry, index) => Object.assign(earlier[typedPlaces[index] ?? -1] ?? {}, { typed: entry }))
  const storedPlaces = findEarlier(fields, opened, stored)
  const found = new Set(storedPlaces.map(place => earlier[place ?? -1]))
  // An earlier attempt may have added these, whose response was lost.
  const added = mine.flatMap((entry: Entry) => {
    if (!('opened' in entry)) return { entry, versions: [entry.typed] }
    const isAddedAgain = !found.has(entry) && isEdited(fields, entry.opened, entry.typed)
    return isAddedAgain ? { entry, versions: [asNew(entry.typed), asNew(entry.opened)] } : []
  })
  const theirs = stored.map((row, index) => {
    const isRow = ({ entry, versions }: (typeof added)[number]) =>
      !('stored' in entry) && versions.some(version => isSameNew(fields, version, row))
    return Object.assign(earlier[storedPlaces[index] ?? -1] ?? added.find(isRow)?.entry ?? {}, { stored: row })
  })
  return { earlier, mine, theirs }
}

/** Whether the user has removed an entry that another user has edited meanwhile. */
const isRestored = (codec: AnyCodec, entry: Entry): boolean =>
  'opened' in entry && !('typed' in entry) && 'stored' in entry && isEdited(codec?.fields, entry.opened, entry.stored)

/** Whether the merged list contains the entry. */
function isKept(codec: AnyCodec, entry: Entry): boolean {
  if (!('opened' in entry)) return true
  if (!('typed' in entry)) return isRestored(codec, entry)
  return 'stored' in entry || isEdited(codec?.fields, entry.opened, entry.typed)
}

/** Inserts the entries that only the second list has into the first one, each before its successor, and returns the first one. */
function insertMissing(merged: Entry[], second: readonly Entry[]): Entry[] {
  // Starts at the end, so that the successor is already there.
  for (const [index, entry] of [...second.entries()].toReversed()) {
    if (merged.includes(entry)) continue
    const next = second[index + 1]
    merged.splice(next ? merged.indexOf(next) : merged.length, 0, entry)
  }
  return merged
}

/** Returns the kept entries in the user's order if the user has changed it, otherwise in the stored order. */
function mergeOrder(codec: AnyCodec, { earlier, ...lists }: Entries): Entry[] {
  const mine = lists.mine.filter(entry => isKept(codec, entry))
  const theirs = lists.theirs.filter(entry => isKept(codec, entry))
  const places = mine.flatMap(entry => ('opened' in entry ? earlier.indexOf(entry) : []))
  const hasUserReordered = places.some((place, i) => place < (places[i - 1] ?? 0))
  return hasUserReordered ? insertMissing(mine, theirs) : insertMissing(theirs, mine)
}

const mergeRecords = (fields: Fields | undefined, opened: unknown, typed: RawRecord, stored: RawRecord): RawRecord => ({
  ...stored,
  ...merge(fields ?? {}, isRecord(opened) ? opened : {}, typed, stored)
})

function mergeEntry(codec: AnyCodec, entry: Entry): unknown {
  const { opened, typed, stored } = entry
  if (!('typed' in entry)) return stored
  if ('stored' in entry)
    return isRecord(typed) && isRecord(stored)
      ? mergeRecords(codec?.fields, opened, typed, stored)
      : mergeValue(undefined, opened, typed, stored)
  return 'opened' in entry ? asNew(typed) : typed
}

const hasList = (value: unknown): value is RawRecord => isRecord(value) && Object.values(value).some(Array.isArray)
const asList = (value: unknown): unknown[] => (Array.isArray(value) ? value : [])

function mergeValue(codec: AnyCodec, opened: unknown, entered: unknown, stored: unknown): unknown {
  // Some form fields submit their list as text.
  const isListAsText = typeof entered === 'string' && entered.startsWith('[') && [opened, stored].some(Array.isArray)
  const typed = isListAsText ? parseList(entered) : entered
  if (isUnchanged(codec, typed, opened)) return stored
  if (isSame(stored, opened) || codec?.isSingle) return typed
  if (hasList(typed) && hasList(stored)) return mergeRecords(undefined, opened, typed, stored)
  if (!Array.isArray(typed) || !Array.isArray(stored)) return typed
  const entries = matchEntries(codec, asList(opened), typed, stored)
  return mergeOrder(codec, entries).map(entry => mergeEntry(codec, entry))
}

/** Returns the fields of `typed`, each as it is stored now, with the changes that lead from `opened` to `typed`. */
export function merge(fields: Fields, opened: RawRecord, typed: RawRecord, stored: RawRecord): RawRecord {
  const merged = Object.fromEntries(
    Object.entries(typed).map(([key, value]) => [key, mergeValue(fields[key], opened[key], value, stored[key])])
  )
  for (const leader of new Set(Object.keys(typed).map(key => fields[key]?.follows))) {
    if (!leader || (isSame(opened[leader], typed[leader]) && isSame(opened[leader], stored[leader]))) continue
    const group = Object.keys(typed).filter(key => key === leader || fields[key]?.follows === leader)
    const isTyped = group.some(key => !isUnchanged(fields[key], opened[key], typed[key]))
    for (const key of group) merged[key] = (isTyped ? typed : stored)[key]
  }
  return merged
}

/** Whether a list contains entries that the user has removed, but that stay because another user has edited them. */
function hasRestored(codec: AnyCodec, opened: unknown, typed: unknown, stored: unknown): boolean {
  if (codec?.isSingle || !Array.isArray(opened) || !Array.isArray(stored) || isSame(opened, stored)) return false
  return matchEntries(codec, opened, parseList(typed), stored).theirs.some(entry => isRestored(codec, entry))
}

/**
 * Returns the opened list with what an attempt has stored: its new entries, at the places that it gave them, and its edits of entries
 * that are only recognised with them, because another user has changed the rest.
 */
function withStored(codec: AnyCodec, opened: unknown, attempt: unknown, stored: unknown): unknown {
  if (!Array.isArray(attempt) || !Array.isArray(stored)) return opened
  const { earlier, mine } = matchEntries(codec, asList(opened), attempt, stored)
  const reached = mine.filter(entry => 'opened' in entry || 'stored' in entry)
  const places = findEarlier(codec?.fields, attempt, stored)
  const edited = mine.filter((entry, place) => !('stored' in entry) && places.includes(place))
  return insertMissing([...earlier], reached).map(entry => ('opened' in entry && !edited.includes(entry) ? entry.opened : entry.typed))
}

interface Merged {
  values: RawRecord
  /** The lists in which an entry stays that the user has removed. */
  restored: string[]
}

/**
 * The merges of one form, which may need several attempts. After a lost response the server may have stored the last
 * attempt: then the user's further changes count from there, and new rows aren't added twice.
 */
export function createMerge(fields: Fields, opened: RawRecord): (typed: RawRecord, stored: RawRecord) => Merged {
  let base = opened
  let attempt: RawRecord = {}
  return (typed, stored) => {
    const reached = Object.entries(attempt).map(([key, value]) => {
      const codec = fields[key]
      const now = stored[key]
      const before = withStored(codec, base[key], value, now)
      // Merging an attempt again changes nothing once it is stored.
      const isStored = isUnchanged(codec, mergeValue(codec, before, value, now), now) && !hasRestored(codec, before, value, now)
      return [key, isStored ? value : before]
    })
    base = { ...base, ...Object.fromEntries(reached) }
    attempt = typed
    const restored = Object.keys(typed).filter(key => hasRestored(fields[key], base[key], typed[key], stored[key]))
    return { values: merge(fields, base, typed, stored), restored }
  }
}
