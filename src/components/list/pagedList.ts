/**
 * A paginated list for infinite scroll. It sends one request at a time, ignores the responses to outdated requests, and neither
 * repeats nor skips rows when records are added or deleted meanwhile. Rows without an ID get their index as one.
 */
import { computed, shallowRef } from 'vue'
import { type Listed, rowsOf, totalOf } from '@/api/endpoint'
import { denialOf, isMissing } from '@/utils/request'
import { usePageData } from '../load'

export interface Row {
  ID: string
}

/**
 * loading: the first page is loading. more: there may be a next page. adding: it is loading. end: all rows are loaded. missing: the record
 * that the list belongs to was deleted.
 */
type State = 'loading' | 'more' | 'adding' | 'end' | 'failed' | 'addFailed' | 'missing'

export interface PagedList<T extends Row> {
  /** The rows of each loaded page. The next page doesn't change the earlier ones, so they don't render again. */
  readonly pages: readonly (readonly T[])[]
  readonly rows: readonly T[]
  readonly state: State
  /** The reason if the user has no right to the list. */
  readonly denial?: string | undefined
  /** The number of rows on the server, if it sends one. */
  readonly count: number | undefined
  /** Reloads from the first row. Resolves to `false` if that failed. With `keep`, the old rows stay until as many new ones are loaded. */
  reload(keep?: boolean): Promise<boolean>
  more(): Promise<void>
  /** Replaces the row with the same ID. */
  replace(row: T): void
  remove(id: string): void
  /**
   * Refetches the matching rows. Removes those that no longer match the list's filter, and reloads the list if the response contains
   * rows that it doesn't show yet.
   */
  refetch(matches: (row: T) => boolean, fetchRows: () => Promise<readonly T[]>): Promise<void>
}

/** What `<PagedList>` needs of a list. */
export type ShownList<T extends Row> = Pick<PagedList<T>, 'pages' | 'rows' | 'state' | 'denial' | 'reload' | 'more'> & {
  readonly count?: number | undefined
}

/** Splits a list that the server sends as a whole into pages, so that thousands of rows don't render at once. */
export function inPages<T>(loadAll: () => Promise<readonly T[]>) {
  let all: readonly T[] = []
  return async ({ take, skip }: { take: number; skip: number }): Promise<readonly T[]> => {
    if (!skip) all = await loadAll()
    return all.slice(skip, skip + take)
  }
}

/**
 * Splits reloaded rows where the old pages ended. An unchanged page stays the same object, so that it doesn't render again and keeps its
 * height: otherwise the scroll position would be lost.
 */
function splitAsBefore<T extends Row>(rows: readonly T[], before: readonly (readonly T[])[]): readonly (readonly T[])[] {
  const ends = new Map(before.map(page => [page.at(-1)?.ID, page]))
  const pages: (readonly T[])[] = []
  let start = 0
  for (const [i, { ID }] of rows.entries()) {
    const old = ends.get(ID)
    if (!old && i < rows.length - 1) continue
    const page = rows.slice(start, i + 1)
    pages.push(old && JSON.stringify(old) === JSON.stringify(page) ? old : page)
    start = i + 1
  }
  return pages
}

const withoutID = (row?: Row): string => JSON.stringify({ ...row, ID: '' })

/** The default number of rows in a page. */
export const pageSize = 12

export function usePagedList<T extends Row>(
  fetch: (page: { take: number; skip: number }) => Promise<Listed<T>>,
  take = pageSize
): PagedList<T> {
  const pages = shallowRef<readonly (readonly T[])[]>([])
  const state = shallowRef<State>('loading')
  const count = shallowRef<number>()
  const denial = shallowRef<string>()
  const rows = computed(() => pages.value.flat())
  /** The number of the latest reload. Responses to requests from before it are ignored. */
  let latest = 0
  let isStarting = false

  /** Whether the list has been reloaded because the next page didn't fit. Once is enough: some servers paginate in their own way. */
  let isRepaired = false

  /** Whether an endpoint that ignores `skip` has sent rows without an ID again, which can't be known by their ID. */
  const isRepetition = ([first, ...others]: readonly T[]): boolean =>
    !!first && !first.ID && [first, ...others].every((row, i) => withoutID(row) === withoutID(rows.value[i]))

  /**
   * Returns the next page with new rows. Records added meanwhile may have moved rows that are already loaded onto the next page. If
   * `fits` is false, records before it have left the list, so that others may be missing between the loaded rows and this page.
   */
  async function next(skip: number, size: number, known: Set<string>) {
    let fits: boolean | undefined
    for (let seen: string | undefined; ; skip += size) {
      const answer = await fetch({ take: size, skip })
      if (known.size && isRepetition(rowsOf(answer))) return { answer, added: [], isLast: true, fits: true }
      const received = rowsOf(answer).map((row, i) => (row.ID ? row : { ...row, ID: `${skip + i}` }))
      const lastKnown = received.findLastIndex(({ ID }) => known.has(ID))
      fits ??= !known.size || lastKnown >= 0
      const added: T[] = []
      for (const row of received.slice(lastKnown + 1)) {
        if (known.has(row.ID)) continue
        known.add(row.ID)
        added.push(row)
      }
      // Some endpoints ignore `take` and `skip` and return the same rows, or all of them, every time. Others cap the page size.
      const total = totalOf(answer)
      const isEnd = total ? skip + received.length >= total : received.length < take
      const isLast = isEnd || !received.length || received.length > size || received[0]?.ID === seen
      if (added.length || isLast) return { answer, added, isLast, fits }
      seen = received[0]?.ID
    }
  }

  async function load(fresh: boolean): Promise<boolean> {
    const request = latest
    try {
      const ids = rows.value.map(row => row.ID)
      const whole = take * Math.max(1, Math.ceil(ids.length / take))
      // The next page begins with the last loaded row, which shows whether it follows.
      const { answer, added, isLast, fits } = await (fresh
        ? next(0, whole, new Set())
        : next(Math.max(0, ids.length - 1), take + 1, new Set(ids)))
      if (request !== latest) return false
      if (!fits && !isRepaired) {
        isRepaired = true
        return list.reload(true)
      }
      if (!fresh) isRepaired = false
      pages.value = fresh ? splitAsBefore(added, pages.value) : [...pages.value, added]
      count.value = totalOf(answer)
      state.value = isLast ? 'end' : 'more'
      return true
    } catch (error) {
      if (request !== latest) return false
      denial.value = denialOf(error)
      if (fresh && isMissing(error)) {
        pages.value = []
        state.value = 'missing'
      }
      // If a refresh fails, a completely loaded list stays complete.
      else if (state.value !== 'end') state.value = rows.value.length ? 'addFailed' : 'failed'
      return false
    } finally {
      if (request === latest) isStarting = false
    }
  }

  const change = (edit: (page: readonly T[]) => readonly T[]) => {
    pages.value = pages.value.map(edit)
  }

  const list: PagedList<T> = {
    get pages() {
      return pages.value
    },
    get rows() {
      return rows.value
    },
    get state() {
      return state.value
    },
    get denial() {
      return denial.value
    },
    get count() {
      return count.value
    },
    reload(keep = false) {
      if (!keep || !rows.value.length) {
        pages.value = []
        state.value = 'loading'
      }
      latest++
      isStarting = true
      return load(true)
    },
    async more() {
      if (isStarting || (state.value !== 'more' && state.value !== 'addFailed')) return
      state.value = 'adding'
      await load(false)
    },
    replace: (row: T) => change(page => (page.some(old => old.ID === row.ID) ? page.map(old => (old.ID === row.ID ? row : old)) : page)),
    remove: (id: string) => change(page => (page.some(row => row.ID === id) ? page.filter(row => row.ID !== id) : page)),
    async refetch(matches, fetchRows) {
      const request = latest
      const now = await fetchRows().catch(() => undefined)
      if (!now || request !== latest) return
      const listed = rows.value.filter(matches)
      for (const { ID } of listed) {
        const row = now.find(row => row.ID === ID)
        if (row) list.replace(row)
        else list.remove(ID)
      }
      if (now.some(row => !listed.some(({ ID }) => ID === row.ID))) await list.reload(true)
    }
  }
  usePageData(() => list.reload(true))
  return list
}
