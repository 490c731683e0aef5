/** Sorting and pagination of lists. */
import { type FieldReaders, path, type Read, textOf } from './fields'
import { throwHttpError } from './httpError'

type Compare<T> = (a: T, b: T) => number

const byName = new Intl.Collator('zh')
/** Numbers, and text that doesn't begin with a Chinese character, don't need the slow collator. */
const isPlain = (value: unknown) => typeof value === 'number' || (typeof value === 'string' && !(value.charCodeAt(0) > 127))

/** Converts an entered time, "2026-03-05 08:30", to the format of the server's times. */
const toServerTime = (value: unknown): unknown =>
  typeof value === 'string' && value.charAt(10) === ' ' ? value.replace(/^(\d{4}-\d\d-\d\d) (?=\d)/, '$1T') : value

function compareValues(a: unknown, b: unknown): number {
  if (a === b) return 0
  if (a == null) return b == null ? 0 : -1
  if (b == null) return 1
  if (!isPlain(a) || !isPlain(b)) return byName.compare(textOf(a), textOf(b))
  const [one, other] = [toServerTime(a) as string, toServerTime(b) as string]
  if (one === other) return 0
  return one < other ? -1 : 1
}

function by<T>(read: Read<T>, down: boolean): Compare<T> {
  return down ? (a, b) => compareValues(read(b), read(a)) : (a, b) => compareValues(read(a), read(b))
}

/** Parses a sort order: "Sort desc,CreatedTime desc" or "(SysUser.UserName) asc". Returns `undefined` for an empty one. */
export function ordering<T extends object>(source: string, readers?: FieldReaders<T>): Compare<T> | undefined {
  const compares = source.split(',').flatMap((part): Compare<T>[] => {
    const asked = part.trim()
    // Some clients send the filter "1=1" as the sort order, too.
    if (!asked || asked === '1=1') return []
    const [, names, direction] = /^\(?\s*([\p{L}_][\p{L}\p{N}_.]*)\s*\)?(?:\s+(asc|desc))?$/iu.exec(asked) ?? []
    if (!names) return throwHttpError(`排序条件有误：${asked}`)
    return [by(path(names.split('.'), readers), direction?.toLowerCase() === 'desc')]
  })
  return compares.reduceRight<Compare<T> | undefined>(
    (rest, compare) => (rest ? (a, b) => compare(a, b) || rest(a, b) : compare),
    undefined
  )
}

/** Whether rows are already sorted, and in which direction. */
type Direction = 'ascending' | 'descending' | 'mixed'

function directionOf<T>(rows: readonly T[], compare: Compare<T>): Direction {
  let direction: Direction | undefined
  for (let i = 1; i < rows.length; i++) {
    const compared = compare(rows[i - 1] as T, rows[i] as T)
    if (!compared) continue
    const step = compared < 0 ? 'ascending' : 'descending'
    direction ??= step
    if (direction !== step) return 'mixed'
  }
  return direction ?? 'ascending'
}

/** Sorted rows. A page is read from the start, or from the end if they are descending. */
interface Arrangement<T> {
  rows: readonly T[]
  isDescending: boolean
}

/** Cache by list and sort order. A list object never changes, so each is sorted at most once. */
const arrangements = new WeakMap<readonly unknown[], Map<string, Arrangement<unknown>>>()
/** Cache size per list, since each entry may hold a sorted copy. */
const mostArrangements = 8

function arrange<T>(rows: readonly T[], compare: Compare<T>, name: string): Arrangement<T> {
  const known = (arrangements.get(rows) ?? new Map()) as Map<string, Arrangement<T>>
  arrangements.set(rows, known)
  const before = known.get(name)
  if (before) return before
  const direction = directionOf(rows, compare)
  const arrangement = { rows: direction === 'mixed' ? rows.toSorted(compare) : rows, isDescending: direction === 'descending' }
  const [oldest = ''] = known.keys()
  if (known.size >= mostArrangements) known.delete(oldest)
  known.set(name, arrangement)
  return arrangement
}

interface Question<T> {
  /** The filter; by default all rows match. */
  passes?: (row: T) => boolean
  compare?: Compare<T>
  /** Cache key of the sort order, if it depends on nothing but the rows. */
  name?: string
  skip?: number
  take?: number
}

/** Returns the requested page. The sort is stable, so that pages neither repeat nor skip a row. */
export function page<T>(rows: readonly T[], { passes = () => true, compare, name, skip = 0, take = rows.length }: Question<T>): T[] {
  const end = skip + take
  if (!compare) return fromStart(rows, passes, end).slice(skip, end)
  if (name === undefined) return sorted(rows.filter(passes), compare, end).slice(skip, end)
  const { rows: arranged, isDescending } = arrange(rows, compare, name)
  return (isDescending ? fromEnd(arranged, passes, compare, end) : fromStart(arranged, passes, end)).slice(skip, end)
}

function fromStart<T>(rows: readonly T[], passes: (row: T) => boolean, amount: number): T[] {
  const found: T[] = []
  for (const row of rows) {
    if (found.length >= amount) break
    if (passes(row)) found.push(row)
  }
  return found
}

/** Reads descending rows from the end. Rows that compare as equal keep their original order. */
function fromEnd<T>(rows: readonly T[], passes: (row: T) => boolean, compare: Compare<T>, amount: number): T[] {
  const found: T[] = []
  let equal: T[] = []
  for (let i = rows.length - 1; i >= 0; i--) {
    const row = rows[i] as T
    const [next] = equal
    if (next !== undefined && compare(row, next)) {
      found.push(...equal.reverse())
      if (found.length >= amount) return found
      equal = []
    }
    if (passes(row)) equal.push(row)
  }
  return [...found, ...equal.reverse()]
}

/** Up to this number of rows, selecting them is cheaper than sorting the whole list. */
const fewRows = 200

function sorted<T>(rows: T[], compare: Compare<T>, amount: number): T[] {
  if (amount > fewRows) return rows.toSorted(compare)
  const [oldest, newest] = [rows[0], rows.at(-1)]
  // Most lists show the newest rows first, but rows are stored oldest first: start at the end where the page probably is.
  const isNewestFirst = oldest !== undefined && newest !== undefined && compare(oldest, newest) > 0
  const isBefore = (row: T, other: T) => compare(row, other) < (isNewestFirst ? 1 : 0)

  const found: T[] = []
  for (const row of isNewestFirst ? rows.toReversed() : rows) {
    const last = found[amount - 1]
    if (last !== undefined && !isBefore(row, last)) continue
    const at = found.findIndex(other => isBefore(row, other))
    found.splice(at < 0 ? found.length : at, 0, row)
    found.length = Math.min(found.length, amount)
  }
  return found
}
