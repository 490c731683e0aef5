import { type ShallowRef, shallowRef } from 'vue'
import { onChange } from '@/common/changes'
import { listSlot } from '@/store/slots'
import { guid, where } from '@/utils/where'
import type { AnyRow, Area } from './area'
import type { Place } from './place'

interface Current {
  record: ShallowRef<AnyRow | undefined>
  state: ShallowRef<'loading' | 'ready' | 'failed' | 'missing'>
  load(): Promise<void>
}

/** The record that a page is about: from the list below it, or from the server when it was opened from elsewhere. */
export function useCurrent({ slot, api, entity }: Area, id: string, { projectID }: Place): Current {
  const record = shallowRef(listSlot<AnyRow>(slot).rows.find(row => row.ID === id))
  const state = shallowRef<'loading' | 'ready' | 'failed' | 'missing'>(record.value ? 'ready' : 'loading')

  async function load() {
    try {
      const [held] = await api.list(projectID, { where: where`ID=${guid(id)}` })
      record.value = held && entity.read(held)
      state.value = held ? 'ready' : 'missing'
    } catch {
      if (!record.value) state.value = 'failed'
    }
  }
  if (!record.value) void load()

  onChange(change => {
    if (change.kind === 'stale' && change.id === id) void load()
    else if (change.kind === 'edited' && change.record.ID === id) record.value = change.record as AnyRow
  })
  return { record, state, load }
}
