import { type ShallowRef, shallowRef } from 'vue'
import type { CallOptions } from '@/api/endpoint'
import { emitChange, onChange } from '@/common/changes'
import { usePageData } from '@/components/load'
import { onReturn } from '@/runtime/page'
import { denialOf, isMissing } from '@/utils/request'
import { guid, where } from '@/utils/where'
import type { PageContext } from '../pageContext'
import type { AnyRow } from './area'
import type { Listed } from './records'

type State = 'loading' | 'ready' | 'failed' | 'missing'
interface Current<R> {
  record: ShallowRef<R | undefined>
  state: ShallowRef<State>
  /** The reason if the user has no right to the record. */
  denial: ShallowRef<string | undefined>
  load(): Promise<unknown>
  /**
   * Returns a function that fetches what belongs to the record, such as replies, after the record itself. So a decision, which names the
   * revision of the record, is never about parts that the page doesn't show.
   */
  afterRecord<T>(fetch: () => Promise<T>): () => Promise<T>
  /** Fetches the record without showing it. Resolves to `undefined` if it doesn't exist. */
  newest(): Promise<R | undefined>
}

/**
 * Loads the record of a page: from the list that opened it, otherwise from the server. An empty `id` loads the only record of its type;
 * without an `id` there is no record yet. Forms set `refetch` to skip the cached list row and fetch the latest version. Offline, the list
 * row is used.
 */
export function useCurrentRecord<R extends AnyRow = AnyRow>(
  { sharedList, api, entity, list }: Listed,
  id: string | undefined,
  at: PageContext,
  refetch = false
): Current<R> {
  const listed = api.find ? undefined : (sharedList.rows as readonly R[]).find(row => row.ID === id)
  const record: ShallowRef<R | undefined> = shallowRef(refetch ? undefined : listed)
  const state = shallowRef<State>(record.value || id === undefined ? 'ready' : 'loading')
  const denial = shallowRef<string>()

  async function fetchInList(options?: CallOptions) {
    const rows = await api.list?.(at, { ...(await list?.query?.(at)), where: where`ID=${guid(id)}` }, options)
    // Some endpoints ignore the filter and return the whole list.
    return rows?.find(({ ID }) => ID.toLowerCase() === id?.toLowerCase())
  }
  async function fetchRecord(options?: CallOptions): Promise<R | undefined> {
    const row = await (api.find ? api.find(at, id ?? '', options) : fetchInList(options))
    return row?.ID ? (entity.read(row) as R) : undefined
  }
  const newest = () => fetchRecord({ quiet: true })
  let loading: Promise<boolean> | undefined
  const load = (): Promise<boolean> => {
    loading = show()
    return loading
  }
  async function show(): Promise<boolean> {
    try {
      record.value = await fetchRecord()
      state.value = record.value ? 'ready' : 'missing'
      return true
    } catch (error) {
      const isGone = isMissing(error)
      if (isGone) record.value = undefined
      denial.value = denialOf(error)
      if (!record.value) state.value = isGone ? 'missing' : 'failed'
      return isGone
    }
  }
  /** Updates a record from the list, which may have been loaded an hour ago: others may have changed or approved the record since. */
  async function renew(shown: R) {
    const now = await newest().catch(() => undefined)
    if (now && record.value === shown && JSON.stringify(now) !== JSON.stringify(shown))
      emitChange({ kind: 'edited', entity: entity.name, record: now })
  }
  async function loadFirst() {
    await load()
    if (record.value || !listed) return
    record.value = listed
    state.value = 'ready'
  }
  if (state.value === 'loading') void loadFirst()
  else if (record.value) void renew(record.value)
  if (!refetch) {
    onReturn(() => record.value && void renew(record.value))
    usePageData(async () => id === undefined || load())
  }

  const matches = (changed: string) => changed === (id || record.value?.ID)
  onChange(change => {
    if (change.kind === 'stale' && matches(change.id)) void load()
    else if (change.kind === 'edited' && matches(change.record.ID)) record.value = change.record as R
    else if (change.kind === 'added' && id === '' && change.entity === entity.name) void load()
  })
  const afterRecord =
    <T>(fetch: () => Promise<T>) =>
    async () => {
      await loading
      return fetch()
    }
  return { record, state, denial, load, newest, afterRecord }
}
