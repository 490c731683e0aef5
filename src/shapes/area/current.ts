import { type ShallowRef, shallowRef } from 'vue'
import { onChange } from '@/common/changes'
import { ApiError } from '@/utils/request'
import { guid, where } from '@/utils/where'
import type { AnyRow, Area } from './area'
import type { Place } from './place'

interface Current<R> {
  record: ShallowRef<R | undefined>
  state: ShallowRef<'loading' | 'ready' | 'failed' | 'missing'>
  load(): Promise<void>
}

/** The record that a page is about: from the list below it, or from the server when it was opened from elsewhere. */
export function useCurrent<R extends AnyRow = AnyRow>({ slot, api, entity }: Area, id: string, { projectID }: Place): Current<R> {
  const record: ShallowRef<R | undefined> = shallowRef(api.one ? undefined : (slot.rows as readonly R[]).find(row => row.ID === id))
  const state = shallowRef<'loading' | 'ready' | 'failed' | 'missing'>(record.value ? 'ready' : 'loading')

  async function load() {
    try {
      const answer = api.one ? [await api.one(projectID, id)] : await api.list(projectID, { where: where`ID=${guid(id)}` })
      // Some lists always come whole.
      const held = answer.find(({ ID }) => ID.toLowerCase() === id.toLowerCase())
      record.value = held && (entity.read(held) as R)
      state.value = held ? 'ready' : 'missing'
    } catch (error) {
      if (!record.value) state.value = error instanceof ApiError && error.status === 404 ? 'missing' : 'failed'
    }
  }
  if (!record.value) void load()

  onChange(change => {
    if (change.kind === 'stale' && change.id === id) void load()
    else if (change.kind === 'edited' && change.record.ID === id) record.value = change.record as R
  })
  return { record, state, load }
}
