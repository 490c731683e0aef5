/**
 * A list that the server gives page by page. It loads once at a time, drops the late answers of an older question
 * and rows that came already, and skips none after a deletion.
 */
import { computed, shallowRef } from 'vue'

export interface Row {
  ID: string
}
/** The shapes in which the server gives a page. */
type Answer<T> = T[] | { data: T[]; count?: number } | { List: T[] }

/** loading: the first page is on its way. more: a further page may exist. end: all is there. */
type State = 'loading' | 'more' | 'adding' | 'end' | 'failed' | 'addFailed'

export interface PagedList<T extends Row> {
  /** One entry for each fetched page, so that a further page leaves the earlier ones alone. */
  readonly pages: readonly (readonly T[])[]
  readonly rows: readonly T[]
  readonly state: State
  /** How many rows there are at the server, where it tells. */
  readonly count: number | undefined
  /** Starts again. With `keep` the old rows stay until the new ones are there. */
  reload(keep?: boolean): Promise<void>
  more(): Promise<void>
  /** Puts a changed row in the place of the old one. */
  replace(row: T): void
  remove(id: string): void
}

const rowsOf = <T>(answer: Answer<T>) => (Array.isArray(answer) ? answer : 'List' in answer ? answer.List : answer.data) ?? []

export function usePagedList<T extends Row>(fetch: (page: { take: number; skip: number }) => Promise<Answer<T>>, take = 12): PagedList<T> {
  const pages = shallowRef<readonly (readonly T[])[]>([])
  const state = shallowRef<State>('loading')
  const count = shallowRef<number>()
  const rows = computed(() => pages.value.flat())
  let question = 0

  async function load(fresh: boolean) {
    const asked = ++question
    try {
      const answer = await fetch({ take, skip: fresh ? 0 : rows.value.length })
      if (asked !== question) return
      const came = rowsOf(answer)
      const known = new Set(fresh ? [] : rows.value.map(row => row.ID))
      const added = came.filter(row => !known.has(row.ID) && known.add(row.ID))
      pages.value = fresh ? [added] : [...pages.value, added]
      count.value = Array.isArray(answer) || 'List' in answer ? undefined : answer.count
      state.value = came.length < take || !added.length ? 'end' : 'more'
    } catch {
      if (asked === question) state.value = rows.value.length ? 'addFailed' : 'failed'
    }
  }

  const change = (edit: (page: readonly T[]) => readonly T[]) => {
    pages.value = pages.value.map(edit)
  }

  return {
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
      return load(true)
    },
    async more() {
      if (state.value !== 'more' && state.value !== 'addFailed') return
      state.value = 'adding'
      await load(false)
    },
    replace: (row: T) => change(page => (page.some(old => old.ID === row.ID) ? page.map(old => (old.ID === row.ID ? row : old)) : page)),
    remove: (id: string) => change(page => (page.some(row => row.ID === id) ? page.filter(row => row.ID !== id) : page))
  }
}
