/** The element whose properties are shown: the one that was selected last, or another one from the selection. */
import { computed, ref, shallowRef, watch } from 'vue'
import { getComponent, getRelationTables } from '@/api/ModelViewer'
import { online } from '@/runtime/device'
import type { SelectedElement } from '../scene/elements'
import type { Scene } from '../scene/scene'
import { componentTabs } from './componentTabs'

/** Names and tables are only fetched while the panel `isOpen`. */
export function useComponent({ project, selection: { ids } }: Scene, isOpen: () => boolean = () => true) {
  const picked = shallowRef<SelectedElement>()
  const element = computed(() => (picked.value && ids.value.includes(picked.value) ? picked.value : ids.value.at(-1)))

  const names = shallowRef<ReadonlyMap<string, string>>(new Map())
  /** Elements of different models may have the same ID. */
  const keyOf = ({ ModelID, ID }: SelectedElement): string => `${ModelID}/${ID}`
  /** Returns the element's name, or its ID until the name is loaded. */
  const nameOf = (one: SelectedElement): string => names.value.get(keyOf(one)) ?? one.ID
  async function learn(one: SelectedElement): Promise<void> {
    if (names.value.has(keyOf(one))) return
    const { name } = await getComponent({ ProjectID: project, modelID: one.ModelID, glid: one.ID }, { quiet: true })
    names.value = new Map([...names.value, [keyOf(one), name]])
  }
  // One by one, starting with the shown element: a rectangle may select thousands.
  watch(
    [() => (isOpen() ? ids.value : []), online],
    async ([list]) => {
      for (const one of list.toReversed()) {
        if (ids.value !== list || !isOpen()) return
        await learn(one).catch(() => {})
      }
    },
    { immediate: true }
  )

  /** The element that the panel shows or has shown last. */
  const shown = computed<SelectedElement | undefined>(last => (isOpen() ? element.value : last))
  /** Tables with records that are linked to the element. */
  const tables = ref<string[]>([])
  watch(
    [shown, online],
    async ([one], [before]) => {
      if (one !== before) tables.value = []
      if (!one) return
      const query = { ProjectID: project, glid: one.ID, modelID: one.ModelID }
      const found = await getRelationTables(query, { quiet: true }).catch(() => null)
      if (found && one === shown.value) tables.value = found.map(({ TableName }) => TableName)
    },
    { immediate: true }
  )

  return {
    element,
    keyOf,
    nameOf,
    tabs: computed(() => componentTabs.filter(({ table }) => !table || tables.value.includes(table))),
    show(one: SelectedElement | undefined): void {
      picked.value = one
    }
  }
}
