/** The order of lists, and the page of them that is asked for. */
import { path, type Read, type Told } from './fields'
import { refuse } from './refusal'

type Compare<T> = (a: T, b: T) => number

const byName = new Intl.Collator('zh')
const plain = (value: unknown) => typeof value === 'number' || (typeof value === 'string' && !(value.charCodeAt(0) > 127))

function compareValues(a: unknown, b: unknown): number {
  if (a === b) return 0
  if (a == null) return b == null ? 0 : -1
  if (b == null) return 1
  return plain(a) && plain(b) ? ((a as string) < (b as string) ? -1 : 1) : byName.compare(String(a), String(b))
}

function by<T>(read: Read<T>, down: boolean): Compare<T> {
  return down ? (a, b) => compareValues(read(b), read(a)) : (a, b) => compareValues(read(a), read(b))
}

/** "Sort desc,CreatedTime desc" or "(SysUser.UserName) asc". Undefined where nothing is asked. */
export function ordering<T extends object>(source: string, told?: Told<T>): Compare<T> | undefined {
  const compares = source.split(',').flatMap((part): Compare<T>[] => {
    const asked = part.trim()
    // Some lists send the filter that selects everything here too.
    if (!asked || asked === '1=1') return []
    const [, names, direction] = /^\(?\s*([\p{L}_][\p{L}\p{N}_.]*)\s*\)?(?:\s+(asc|desc))?$/iu.exec(asked) ?? []
    if (!names) return refuse(`排序条件有误：${asked}`)
    return [by(path(names.split('.'), told), direction?.toLowerCase() === 'desc')]
  })
  return compares.reduceRight<Compare<T> | undefined>(
    (rest, compare) => (rest ? (a, b) => compare(a, b) || rest(a, b) : compare),
    undefined
  )
}

/** Up to here, finding the page's own rows costs less than sorting all of them. */
const fewRows = 200

/** The rows from `skip` on, in order; equal ones stay as they were, so that pages neither repeat nor miss one. */
export function page<T>(rows: readonly T[], compare: Compare<T> | undefined, skip: number, take = rows.length): T[] {
  const end = skip + take
  if (!compare) return rows.slice(skip, end)
  return (end > fewRows ? rows.toSorted(compare) : first(rows, compare, end)).slice(skip, end)
}

function first<T>(rows: readonly T[], compare: Compare<T>, amount: number): T[] {
  const [oldest, newest] = [rows[0], rows.at(-1)]
  // Most lists show the newest first, while rows lie as they were added: begin at the end that the page is likely to need.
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
