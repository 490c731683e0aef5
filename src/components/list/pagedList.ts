/**
 * A list that the server gives page by page. It loads once at a time, drops the late answers of an older question
 * and rows that came already, and skips none when rows have left it.
 */
import { computed, shallowRef } from 'vue'
import { type Listed, rowsOf } from '@/api/endpoint'

export interface Row {
  ID: string
}

/** loading: the first page is on its way. more: a further page may exist. end: all is there. */
type State = 'loading' | 'more' | 'adding' | 'end' | 'failed' | 'addFailed'

export interface PagedList<T extends Row> {
  /** One entry for each fetched page, so that a further page leaves the earlier ones alone. */
  readonly pages: readonly (readonly T[])[]
  readonly rows: readonly T[]
  readonly state: State
  /** How many rows there are at the server, where it tells. */
  readonly count: number | undefined
  /** Starts again, and answers whether that worked. With `keep` the old rows stay until as many new ones are there. */
  reload(keep?: boolean): Promise<boolean>
  more(): Promise<void>
  /** Puts a changed row in the place of the old one. */
  replace(row: T): void
  remove(id: string): void
  /** Asks for some rows anew. Those that no longer belong to the list leave it; when others do now, it starts again. */
  renew(isMeant: (row: T) => boolean, ask: () => Promise<readonly T[]>): Promise<void>
}

/** Gives a list that the server sends whole page by page, so that thousands of rows aren't drawn at once. */
export function inPages<T>(loadAll: () => Promise<readonly T[]>) {
  let all: readonly T[] = []
  return async ({ take, skip }: { take: number; skip: number }): Promise<readonly T[]> => {
    if (!skip) all = await loadAll()
    return all.slice(skip, skip + take)
  }
}

export function usePagedList<T extends Row>(fetch: (page: { take: number; skip: number }) => Promise<Listed<T>>, take = 12): PagedList<T> {
  const pages = shallowRef<readonly (readonly T[])[]>([])
  const state = shallowRef<State>('loading')
  const count = shallowRef<number>()
  const rows = computed(() => pages.value.flat())
  /** Counts the starts: what was asked before the last one no longer matters. */
  let latest = 0
  let isStarting = false

  /** The next page that has rows of its own. Records added elsewhere may have moved those that are here already onto it. */
  async function next(skip: number, size: number, known: Set<string>): Promise<{ answer: Listed<T>; added: T[]; isLast: boolean }> {
    for (let seen: string | undefined; ; skip += size) {
      const answer = await fetch({ take: size, skip })
      const came = rowsOf(answer)
      const added = came.filter(row => !known.has(row.ID) && known.add(row.ID))
      // A server that doesn't count pages gives the same rows for ever, or all of them at once. Others give no more than they like.
      const isLast = came.length < take || came.length > size || came[0]?.ID === seen
      if (added.length || isLast) return { answer, added, isLast }
      seen = came[0]?.ID
    }
  }

  async function load(fresh: boolean): Promise<boolean> {
    const request = latest
    try {
      const ids = rows.value.map(row => row.ID)
      const whole = take * Math.max(1, Math.ceil(ids.length / take))
      const { answer, added, isLast } = await (fresh ? next(0, whole, new Set()) : next(ids.length, take, new Set(ids)))
      if (request !== latest) return false
      pages.value = fresh ? [added] : [...pages.value, added]
      count.value = 'count' in answer ? answer.count : undefined
      state.value = isLast ? 'end' : 'more'
      return true
    } catch {
      // A whole list that couldn't be refreshed is still whole.
      if (request === latest && state.value !== 'end') state.value = rows.value.length ? 'addFailed' : 'failed'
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
    async renew(isMeant, ask) {
      const request = latest
      const now = await ask().catch(() => undefined)
      if (!now || request !== latest) return
      const listed = rows.value.filter(isMeant)
      for (const { ID } of listed) {
        const row = now.find(row => row.ID === ID)
        if (row) list.replace(row)
        else list.remove(ID)
      }
      if (now.some(row => !listed.some(({ ID }) => ID === row.ID))) await list.reload(true)
    }
  }
  return list
}
