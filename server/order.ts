/** The order of lists, and the page of them that is asked for. */
import { path, type Read, type Told } from './fields'
import { FilterError } from './filter'

type Compare<T> = (a: T, b: T) => number

interface Key<T> {
  read: Read<T>
  down: boolean
}

const byName = new Intl.Collator('zh')
const plain = (value: unknown) => typeof value === 'number' || (typeof value === 'string' && !(value.charCodeAt(0) > 127))

function compareValues(a: unknown, b: unknown): number {
  if (a === b) return 0
  if (a == null) return b == null ? 0 : -1
  if (b == null) return 1
  return plain(a) && plain(b) ? ((a as string) < (b as string) ? -1 : 1) : byName.compare(String(a), String(b))
}

/** "Sort desc,CreatedTime desc" or "(SysUser.UserName) asc". Undefined where nothing is asked. */
export function ordering<T extends object>(source: string, told?: Told<T>): Compare<T> | undefined {
  const keys = source.split(',').flatMap((part): Key<T>[] => {
    const asked = part.trim()
    // Some lists send the filter that selects everything here too.
    if (!asked || asked === '1=1') return []
    const match = /^\(?\s*([\p{L}_][\p{L}\p{N}_.]*)\s*\)?(?:\s+(asc|desc))?$/iu.exec(asked)
    if (!match?.[1]) throw new FilterError(`排序条件有误：${asked}`)
    return [{ read: path(match[1].split('.'), told), down: match[2]?.toLowerCase() === 'desc' }]
  })
  if (!keys.length) return undefined
  return (a, b) => {
    for (const { read, down } of keys) {
      const standing = compareValues(read(a), read(b))
      if (standing) return down ? -standing : standing
    }
    return 0
  }
}

/** Sorting all rows for one page of them costs more than finding the page's own. */
const fewRows = 200

/** The rows from `skip` on, in order; equal ones stay as they were, so that pages neither repeat nor miss one. */
export function page<T>(rows: T[], compare: Compare<T> | undefined, skip: number, take = rows.length): T[] {
  const end = skip + take
  if (!compare) return rows.slice(skip, end)
  if (end > fewRows) return rows.toSorted(compare).slice(skip, end)
  const best: T[] = []
  for (const row of rows) {
    let at = best.length
    while (at > 0 && compare(row, best[at - 1] as T) < 0) at--
    if (at === end) continue
    best.splice(at, 0, row)
    if (best.length > end) best.pop()
  }
  return best.slice(skip)
}
