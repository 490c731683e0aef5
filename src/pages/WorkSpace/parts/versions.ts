import { computed, type Ref, ref, watch } from 'vue'
import type { AnyRecord } from '@/api/endpoint'
import { choose } from '@/runtime/dialogs'

/** Selects one of the versions by its ID: the first, until the user chooses another. */
export function useVersion(versions: Readonly<Ref<readonly AnyRecord[] | undefined>>, selected = ref<string>()) {
  const version = computed(() => versions.value?.find(({ ID }) => ID === selected.value))
  watch(versions, (list = []) => {
    if (!version.value) selected.value = list[0]?.ID
  })
  async function change() {
    const list = versions.value ?? []
    const index = await choose(list.map(({ Name }) => ({ name: String(Name || '--') })))
    selected.value = list[index ?? -1]?.ID ?? selected.value
  }
  return { version, change }
}
