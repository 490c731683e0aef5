import { type ShallowRef, shallowRef } from 'vue'
import type { CallOptions } from '@/api/endpoint'
import { emitChange, onChange } from '@/common/changes'
import { onReturn } from '@/runtime/page'
import { ApiError, denialOf } from '@/utils/request'
import { guid, where } from '@/utils/where'
import type { PageContext } from '../pageContext'
import type { AnyRow } from './area'
import type { Listed } from './records'

interface Current<R> {
  record: ShallowRef<R | undefined>
  state: ShallowRef<'loading' | 'ready' | 'failed' | 'missing'>
  /** The reason if the user has no right to the record. */
  denial: ShallowRef<string | undefined>
  load(): Promise<void>
  /** As the server holds it now; nothing where it doesn't tell. */
  newest(): Promise<R | undefined>
}

/**
 * The record that a page is about: from the list below it, or from the server when it was opened from elsewhere.
 * An empty ID means the only one that there is; without one there is none yet.
 * `anew` is for who changes it: others may have done so since the list came. Without a line the list's has to do.
 */
export function useCurrentRecord<R extends AnyRow = AnyRow>(
  { sharedList, api, entity, list }: Listed,
  id: string | undefined,
  at: PageContext,
  anew = false
): Current<R> {
  const listed = api.find ? undefined : (sharedList.rows as readonly R[]).find(row => row.ID === id)
  const record: ShallowRef<R | undefined> = shallowRef(anew ? undefined : listed)
  const state = shallowRef<'loading' | 'ready' | 'failed' | 'missing'>(record.value || id === undefined ? 'ready' : 'loading')

  const denial = shallowRef<string>()

  async function ask(options?: CallOptions): Promise<{ ID: string } | null | undefined> {
    if (api.find) return api.find(at, id ?? '')
    // Some lists always come whole.
    const rows = await api.list?.(at, { ...list?.query?.(at), where: where`ID=${guid(id)}` }, options)
    return rows?.find(({ ID }) => ID.toLowerCase() === id?.toLowerCase())
  }
  async function load() {
    try {
      const answer = await ask()
      record.value = answer?.ID ? (entity.read(answer) as R) : undefined
      state.value = record.value ? 'ready' : 'missing'
    } catch (error) {
      const isGone = error instanceof ApiError && error.status === 404
      if (isGone) record.value = undefined
      denial.value = denialOf(error)
      if (!record.value) state.value = isGone ? 'missing' : 'failed'
    }
  }
  async function newest() {
    const answer = await ask({ quiet: true }).catch(() => undefined)
    return answer?.ID ? (entity.read(answer) as R) : undefined
  }
  /** The list may have been loaded an hour ago: others have changed, approved or paid since. */
  async function renew(shown: R) {
    const now = await newest()
    if (now && record.value === shown && JSON.stringify(now) !== JSON.stringify(shown))
      emitChange({ kind: 'edited', entity: entity.name, record: now })
  }
  async function begin() {
    await load()
    if (record.value || !listed) return
    record.value = listed
    state.value = 'ready'
  }
  if (state.value === 'loading') void begin()
  else if (record.value) void renew(record.value)
  if (!anew) onReturn(() => record.value && void renew(record.value))

  const isMeant = (changed: string) => changed === (id || record.value?.ID)
  onChange(change => {
    if (change.kind === 'stale' && isMeant(change.id)) void load()
    else if (change.kind === 'edited' && isMeant(change.record.ID)) record.value = change.record as R
    else if (change.kind === 'added' && id === '' && change.entity === entity.name) void load()
  })
  return { record, state, denial, load, newest }
}
